export interface ChannelOrder {
  key: string
  region: string
  /** Holds the customer's CRM token: it must never be logged. */
  authorisationAddress: string
  channelName: string
  events: readonly string[]
  onEvent: (payload: unknown) => void
}

/** Opens one private channel of the realtime service, and gives the function that closes it. */
export type OpenChannel = (order: ChannelOrder) => () => void
