/*
 * Turns a referral and its place in the list into an avatar. The badge table must name each
 * `ReferralStatus`, or it does not compile.
 */
import { ReferralStatus, type Referral } from '@/api'

export enum ReferralProgramStatusKind {
  DONE = 'done',
  WAITING = 'waiting',
  BONUS = 'bonus',
}

export interface FriendAvatar {
  /** From 1 to 10. */
  colorId?: number | undefined
  name?: string | undefined
  initials?: string | undefined
  /** What the inviting customer got for this friend. */
  amount?: number | undefined
  status?: ReferralProgramStatusKind | undefined
}

const badges: Record<ReferralStatus, ReferralProgramStatusKind> = {
  [ReferralStatus.PENDING]: ReferralProgramStatusKind.WAITING,
  [ReferralStatus.AVAILABLE]: ReferralProgramStatusKind.BONUS,
  [ReferralStatus.COMPLETED]: ReferralProgramStatusKind.DONE,
}

/**
 * A null, empty or blank name has no first code point, and the default '-' takes its place.
 */
function getInitialLetter(name: string | null): string {
  // By code point: an emoji is two characters of a string.
  const [letter = '-'] = name?.trim() ?? ''
  return letter
}

/**
 * Colours repeat after ten places: place 9 gives 10, place 10 gives 1. An amount of zero is left
 * out like a missing reward.
 */
export function toFriendAvatar({ firstName, lastName, playerReward, status }: Referral, place: number): FriendAvatar {
  return {
    colorId: (place % 10) + 1,
    name: firstName?.trim() ? firstName : undefined,
    initials: getInitialLetter(firstName) + getInitialLetter(lastName),
    amount: playerReward?.amount || undefined,
    status: badges[status],
  }
}
