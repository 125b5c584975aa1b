/*
 * Turns the consents of a customer into the rows of switches. One fixed list of channels sets the
 * order of the rows and also decides when a set of consents is complete, so a channel added there
 * counts for both.
 */
import type { Consents } from '@/api'
import { IconName } from '@/ui-kit/enums'

/**
 * The values double as property names of `Consents`, by which the rows look up each consent; a
 * value that differs from its property would find nothing.
 */
export enum NotificationConsentKey {
  PUSH_NOTIFICATION = 'pushNotification',
  EMAIL = 'email',
  SMS = 'sms',
  TELEPHONE = 'telephone',
  SITE_NOTIFICATION = 'siteNotification',
}

export interface ConsentRow {
  id: NotificationConsentKey
  /** A translation key. */
  title: string
  iconName: IconName
  isEnabled: boolean
}

const { PUSH_NOTIFICATION, EMAIL, SMS, TELEPHONE, SITE_NOTIFICATION } = NotificationConsentKey

const channels = [
  { id: PUSH_NOTIFICATION, title: 'DUV2_SUBSCRIPTION_PUSHNOTIFICATION', iconName: IconName.NOTIFICATION_PUSH },
  { id: EMAIL, title: 'DUV2_SUBSCRIPTION_EMAIL', iconName: IconName.MAIL },
  { id: SMS, title: 'DUV2_SUBSCRIPTION_SMS', iconName: IconName.CHAT_PROCESSING },
  { id: TELEPHONE, title: 'DUV2_SUBSCRIPTION_TELEPHONE', iconName: IconName.PHONE },
  { id: SITE_NOTIFICATION, title: 'DUV2_SUBSCRIPTION_SITENOTIFICATION', iconName: IconName.INFO },
]

/**
 * Looks for the keys and not their values: a refused consent is present as `false` and counts,
 * whereas `{ sms: true }` alone is not whole.
 */
export const isWhole = (consents: Partial<Consents>): consents is Consents => channels.every(({ id }) => id in consents)

/** A row for each consent that is known. The push row needs a phone with pushes, and is on only with its permission. */
export function getConsentRows(
  consents: Partial<Consents>,
  push: { isPushesEnabled: boolean; isAllowed: boolean },
): ConsentRow[] {
  return channels.flatMap((channel) => {
    const isGiven = consents[channel.id]
    // Compared with `undefined`, as `false` is a known answer and needs its row, switched off.
    if (isGiven === undefined) return []
    if (channel.id !== PUSH_NOTIFICATION) return [{ ...channel, isEnabled: isGiven }]
    return push.isPushesEnabled ? [{ ...channel, isEnabled: isGiven && push.isAllowed }] : []
  })
}
