/*
 * Runs the friend programme, from a followed link to the rewards for both sides. inviterFor ties a
 * new customer to an inviter, and the friend's later deposits and bets decide how far the
 * invitation has got. payRewards writes the paid level to paidLevels and referralOf reads it
 * there, so a registered friend shows as COMPLETED only after payment. friendsOf joins made-up
 * past friends with the registered ones, and describe gives both the same shape.
 */
import type { Referral, ReferralRequirementType, ReferralReward, ReferralRewardLevel, ReferralStatus } from '@/api'
import { keptFor, type Call } from '../area.ts'
import { grantFreespins } from '../bonuses/campaigns.ts'
import type { Customer } from '../customers.ts'
import { paymentsOf } from '../payments/book.ts'
import type { World } from '../world.ts'

/** What a friend's first deposit brings. The friend gets the free spins; the inviter gets those or the freebets. */
interface Level {
  depositAmount: number
  freespins: number
  freebets: number
}

interface Programme {
  code: string
  /** The lowest first, as "How it works" tells them. */
  levels: [Level, ...Level[]]
  requirements: ReferralRequirementType[]
  statuses: Record<ReferralStatus, number>
}

const programmeOf = (world: World) => world.demo.file<{ friends: Programme }>('customers').friends
/**
 * Keyed by the customer object, not by the login. An entry means that the reward has been paid,
 * and holds the level it was paid by.
 */
const paidLevels = keptFor((_world: World) => new Map<Customer, Level>())

/**
 * The programme has a single code, so the inviter is simply the first customer whose
 * invitedFriends is neither missing nor 0.
 */
export const inviterFor = (world: World, code: string | undefined): Customer | undefined =>
  code === programmeOf(world).code ? world.customers.all.find(({ invitedFriends }) => invitedFriends) : undefined

/**
 * Takes the first executed deposit in the order that paymentsOf gives, passing over other
 * payments. 0 stands for none, which creditRegistration relies on.
 */
export const firstDepositOf = (customer: Customer): number =>
  paymentsOf(customer).find(({ direction, status }) => direction === 'DEPOSIT' && status === 'PAY_EXECUTED')?.amount ??
  0

const freebetAmount = 500

const rewardOf = (rewardType: string, count: number, nominalValue: number): ReferralReward => ({
  rewardType,
  count,
  nominalValue,
  amount: count * nominalValue,
})
const friendsReward = ({ freespins }: Level) => rewardOf('FREESPIN', freespins, 10)
/** Nobody can choose here, so freebets it is. */
const invitersReward = ({ freebets }: Level) => rewardOf('FREEBET', freebets, freebetAmount)

export const rewardLevels = (world: World): ReferralRewardLevel[] =>
  programmeOf(world).levels.map((level) => ({
    depositAmount: level.depositAmount,
    rewardAmount: {
      playerReward: [friendsReward(level), invitersReward(level)],
      referralReward: [friendsReward(level)],
    },
  }))

function describe(world: World, status: ReferralStatus, isMet: (type: string) => boolean, paid: Level | undefined) {
  const { requirements, levels } = programmeOf(world)
  return {
    status,
    registrationDate: null,
    requirements: requirements.map((type) => ({
      type,
      satisfied: isMet(type),
      requiredValue: type === 'DEPOSIT' ? levels[0].depositAmount : null,
      currency: type === 'DEPOSIT' ? 'RUB' : null,
    })),
    referralReward: paid ? friendsReward(paid) : null,
    playerReward: paid ? invitersReward(paid) : null,
    playerRewardOptions: levels.flatMap((level) => [friendsReward(level), invitersReward(level)]),
  }
}

/**
 * Relies on the levels rising: with levels of 500, 1000 and 5000, a deposit of 1200 leaves the
 * first two, and the last of those, 1000, is taken. Below the lowest the result is undefined.
 */
const levelReached = (world: World, friend: Customer) =>
  programmeOf(world)
    .levels.filter(({ depositAmount }) => firstDepositOf(friend) >= depositAmount)
    .at(-1)

/** An invited customer, whose steps follow from what they have really done. */
export function referralOf({ world, say, language }: Call, friend: Customer): Referral {
  const steps: Record<string, boolean> = {
    REGISTRATION: true,
    IDENTIFICATION: friend.identification.canGamble === true,
    DEPOSIT: levelReached(world, friend) !== undefined,
    BET: world.bets.of(friend).length > 0,
  }
  const paid = paidLevels(world).get(friend)
  // Payment is asked about first, because payRewards may also pay a friend who has not done every
  // step.
  const status = paid ? 'COMPLETED' : Object.values(steps).every(Boolean) ? 'AVAILABLE' : 'PENDING'
  // Only the first two words count, so a third one is dropped; the filter removes the gaps that
  // double spaces leave.
  const names = say<string>(friend.data['fullName']).split(' ').filter(Boolean).slice(0, 2)
  // A Russian full name begins with the surname.
  const [firstName = null, lastName = null] = language === 'ru' ? names.reverse() : names
  const details = describe(world, status, (type) => steps[type] ?? false, paid)
  return { ...details, customerId: Number(friend.login), firstName, lastName }
}

/** The newest first. */
export function friendsOf(call: Call): Referral[] {
  const { world, customer, demo } = call
  const { levels, statuses } = programmeOf(world)
  const { names } = demo<{ friends: { names: string[] } }>('customers').friends
  const pastStatuses = (['COMPLETED', 'AVAILABLE', 'PENDING'] as const).flatMap((status) =>
    Array.from({ length: statuses[status] }, () => status),
  )
  // The statuses lie in blocks and are cut to the number of invited friends: with counts of 2, 1
  // and 3, four friends get COMPLETED twice, then AVAILABLE and PENDING.
  const past = pastStatuses.slice(0, customer.invitedFriends ?? 0).map((status, index): Referral => {
    const [firstName = null, lastName = null] = names[index]?.split(' ') ?? []
    const paid = status === 'COMPLETED' ? levels[index % levels.length] : undefined
    const details = describe(world, status, (type) => status !== 'PENDING' || type === 'REGISTRATION', paid)
    return { ...details, customerId: 800_001 + index, firstName, lastName }
  })
  const invited = world.customers.all.filter(({ invitedBy }) => invitedBy === customer.login)
  return [...past, ...invited.map((friend) => referralOf(call, friend))].reverse()
}

/** Gives both what they were promised, once; by the lowest level when the friend has reached none. */
export function payRewards(world: World, friend: Customer): void {
  const inviter = world.customers.find(friend.invitedBy ?? '')
  const level = levelReached(world, friend) ?? programmeOf(world).levels[0]
  if (!inviter || paidLevels(world).has(friend)) return
  // Noted before anything is given, so a second call gives nothing more, even if a grant has
  // thrown in between.
  paidLevels(world).set(friend, level)
  grantFreespins(world, friend, 'friend-rounds', level.freespins)
  for (let given = 0; given < level.freebets; given += 1) world.bets.giveFreebet(inviter, { amount: freebetAmount })
}
