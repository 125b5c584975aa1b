/*
 * Describes a message as the CRM sends it, checks unknown values against that shape, and turns a
 * checked message into the form that the inbox shares with its other sources. The same guard
 * serves loaded lists and pushed payloads, so fromCrmMessage can rely on the required fields being
 * there.
 */
import { isBoolean, isNumber, isOptionalString, isRecordOf, isString, isUndefined, isValidObject } from '@/core/guards'
import {
  CustomerNotificationSource,
  keyOf,
  toButton,
  toTime,
  type CustomerNotificationMessage,
} from '../notifications/CustomerNotificationMessage'

/** The kinds of message, which are also the names of the channel's events. */
export const crmEvents = ['message', 'shoutout', 'inbox'] as const
const displayTypes = ['push', 'silent', ''] as const

export interface CrmMessage {
  readonly MessageId: number
  readonly UserId: number
  readonly Event: (typeof crmEvents)[number]
  readonly Title: string
  readonly Message: string
  readonly PreviewText?: string
  readonly FooterText?: string
  readonly Data?: Readonly<Record<string, string>>
  readonly CTAButtonLink?: string
  readonly CTAButtonText?: string
  readonly CTAButton2Link?: string
  readonly CTAButton2Text?: string
  readonly ImageUrl?: string
  readonly IsRead: boolean
  readonly DisplayType: (typeof displayTypes)[number]
  /** In UTC, without saying so: "2024-03-05 10:20:00". */
  readonly Date: string
  readonly Expires?: string
}

/**
 * The comparison is strict: 'push' fits, while 'Push' or a missing value does not.
 */
const isOneOf = (known: readonly unknown[]) => (value: unknown) => known.includes(value)

const guards = {
  MessageId: isNumber,
  UserId: isNumber,
  Event: isOneOf(crmEvents),
  Title: isString,
  Message: isString,
  PreviewText: isOptionalString,
  FooterText: isOptionalString,
  Data: [isUndefined, (value: unknown) => isRecordOf([isString], value)],
  CTAButtonLink: isOptionalString,
  CTAButtonText: isOptionalString,
  CTAButton2Link: isOptionalString,
  CTAButton2Text: isOptionalString,
  ImageUrl: isOptionalString,
  IsRead: isBoolean,
  DisplayType: isOneOf(displayTypes),
  Date: isString,
  Expires: isOptionalString,
}

/** Silent, since the guard would print the customer's message. */
export const isCrmMessage = (value: unknown): value is CrmMessage => isValidObject(value, guards, { silent: true })

/**
 * The id alone is not unique across sources, so the key is made from id and source. "2024-03-05
 * 10:20:00" becomes "2024/03/05 10:20:00 GMT"; without the zone it would be read as local time.
 * The guard asks only for a string, so toTime may also be given "soon GMT". Both 'push' and ''
 * make a modal message. A second button needs a text; with a text but no link, its link is ''.
 */
export function fromCrmMessage(message: CrmMessage): CustomerNotificationMessage {
  const ref = { id: message.MessageId, source: CustomerNotificationSource.FAST_TRACK }
  return {
    ...ref,
    key: keyOf(ref),
    title: message.Title,
    message: message.Message,
    createdAt: toTime(`${message.Date.replaceAll('-', '/')} GMT`),
    isRead: message.IsRead,
    isModal: message.DisplayType !== 'silent',
    image: message.ImageUrl,
    button: toButton(message.CTAButtonText, message.CTAButtonLink),
    button2: message.CTAButton2Text ? { text: message.CTAButton2Text, link: message.CTAButton2Link ?? '' } : undefined,
  }
}
