import { getNativeAppConfig } from '@/device/plugins'
import Pusher from 'pusher-js'
import type { OpenChannel } from './OpenChannel'

function getOwnHost() {
  const { crmChannelOrigin } = getNativeAppConfig()
  if (!crmChannelOrigin) return {}
  const { protocol, hostname, port } = new URL(crmChannelOrigin)
  return { wsHost: hostname, forceTLS: protocol === 'https:', wsPort: Number(port), wssPort: Number(port) }
}

export const openChannel: OpenChannel = ({ key, region, authorisationAddress, channelName, events, onEvent }) => {
  const client = new Pusher(key, {
    cluster: region,
    channelAuthorization: { endpoint: authorisationAddress, transport: 'ajax' },
    // Its other transports fetch scripts from the service's own host. "ws" is encrypted too; "wss" would only
    // race it to a plain host that is slow to answer.
    enabledTransports: ['ws'],
    ...getOwnHost(),
  })
  const channel = client.subscribe(channelName)
  for (const event of events) channel.bind(event, onEvent)

  return () => {
    client.connection.unbind_all()
    client.disconnect()
  }
}
