import type { GetCustomerBonusesData, GetNotificationsData } from './generated'

type Notice = GetNotificationsData['items'][number]

/** Notices that are pushed also name the promotion. */
export type BonusActivationNotification = Extract<Notice, { type: 'CBC_BONUS_ACTIVATED' }> & {
  promoName?: string | null
}
export type AlcrNotification = Extract<Notice, { type: 'ALCR_NOTIFICATION' }>
export type VideoVerificationNotification = Extract<Notice, { type: 'VIDEO_VERIFICATION' }>
export type FrontNotification = BonusActivationNotification | AlcrNotification | VideoVerificationNotification

/** Of sport or of the casino, whose free spins say more. */
export type CustomerBonus = NonNullable<GetCustomerBonusesData['sport' | 'egs']>[number]
