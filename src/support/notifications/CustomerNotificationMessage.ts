export enum CustomerNotificationSource {
  /** The operators' messages, kept by the back end. */
  CMS = 'cms',
  /** The inbox of the outside CRM. */
  FAST_TRACK = 'fast-track',
  /** The back end's notices inside the application. */
  ALCR = 'alcr',
}

/** Ids of different sources may coincide, so it takes both to name a message. */
export interface MessageRef {
  readonly id: number | string
  readonly source: CustomerNotificationSource
}

export interface MessageButton {
  readonly text: string
  readonly link: string
}

/** A message to the customer as the screens know it, whatever its source. */
export interface CustomerNotificationMessage extends MessageRef {
  readonly key: string
  readonly title: string
  /** Markup. */
  readonly message: string
  readonly createdAt: number
  readonly isRead: boolean
  /** It pops up while it is unread. */
  readonly isModal: boolean
  readonly image?: string | undefined
  readonly button?: MessageButton | undefined
  /** Its link may be empty. */
  readonly button2?: MessageButton | undefined
}

/** The same for an id as a number and as the text that a URL makes of it. */
export const keyOf = ({ id, source }: { id: number | string; source: string }): string => `${id}-${source}`

/** A date that cannot be read counts as the oldest: NaN would disturb the order of the whole list. */
export const toTime = (date: string): number => Date.parse(date) || 0

export const toButton = (text?: string | null, link?: string | null): MessageButton | undefined =>
  text && link ? { text, link } : undefined

/** Messages of the same moment keep their order. */
export const newestFirst = (messages: readonly CustomerNotificationMessage[]): CustomerNotificationMessage[] =>
  [...messages].sort((a, b) => b.createdAt - a.createdAt)
