/** A notice inside the application; the client tells its kinds apart by the type. */
export interface Notice extends Record<string, unknown> {
  id: string
  type: string
  timestamp: string
  isDelivered: boolean
  isRead: boolean
  isClicked: boolean
}

export interface OperatorMessage extends Record<string, unknown> {
  id: number
  timestampCreation: number
  /** 1 marks a read message. */
  status: number
}

export interface Inbox {
  notices: Notice[]
  messages: OperatorMessage[]
}

export interface InboxTemplates {
  readonly notices: readonly Readonly<Record<string, unknown> & { type: string }>[]
  readonly messages: readonly Readonly<Record<string, unknown>>[]
}

const hour = 3_600_000

/**
 * As many notices and messages as a customer shall have, newest first; their contents are taken in turn. Whatever would
 * pop up is read already, so that nothing covers a ready-made customer's screen; /backend sends new ones.
 */
export function createInbox(
  counts: { notices: number; messages: number },
  templates: InboxTemplates,
  now: number,
): Inbox {
  return {
    notices: take(templates.notices, counts.notices).map(({ picture = null, ...template }, index) => ({
      ...template,
      imageUrl: picture,
      id: `notice-${index + 1}`,
      timestamp: new Date(now - index * 7 * hour).toISOString(),
      isDelivered: index > 0,
      isRead: index > 2 || template['displayType'] === 'PUSH',
      isClicked: false,
    })),
    messages: take(templates.messages, counts.messages).map((template, index) => ({
      ...template,
      id: index + 1,
      timestampCreation: now - (index + 1) * 26 * hour,
      status: 1,
    })),
  }
}

function take<Item>(templates: readonly Item[], count: number): Item[] {
  return Array.from({ length: count }, (_, index) => templates[index % templates.length] as Item)
}
