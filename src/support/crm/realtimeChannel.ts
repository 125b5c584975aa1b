import { getNativeAppConfig } from '@/device/plugins'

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

function getOwnHost() {
  const { crmChannelOrigin } = getNativeAppConfig()
  if (!crmChannelOrigin) return {}
  const { protocol, hostname, port } = new URL(crmChannelOrigin)
  return { wsHost: hostname, forceTLS: protocol === 'https:', wsPort: Number(port), wssPort: Number(port) }
}

/** The library is heavy and most customers have no CRM inbox, so it comes with the first connection. */
export async function loadRealtimeChannel(): Promise<OpenChannel> {
  const { default: Pusher } = await import('pusher-js')

  return ({ key, region, authorisationAddress, channelName, events, onEvent }) => {
    const client = new Pusher(key, {
      cluster: region,
      channelAuthorization: { endpoint: authorisationAddress, transport: 'ajax' },
      // Its other transports fetch scripts from the service's own host.
      enabledTransports: ['ws', 'wss'],
      ...getOwnHost(),
    })
    const channel = client.subscribe(channelName)
    for (const event of events) channel.bind(event, onEvent)

    return () => {
      client.connection.unbind_all()
      client.disconnect()
    }
  }
}
