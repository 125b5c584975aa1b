// The messaging service: a browser that stands in for a phone keeps a socket under its push token.
import type { WebSocket } from 'ws'
import type { NotificationRegisterV2Request } from '@/api'
import { keptFor, type Area, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { Session } from '../sessions.ts'
import type { World } from '../world.ts'

export interface Push {
  /** "message" only arrives; "click" was tapped in the open application, "background" has brought it forward. */
  event: string
  data: { message: string; redirectUri: string }
}

const devices = keptFor((_world: World) => ({
  sockets: new Map<string, WebSocket>(),
  registrations: new Map<string, { session: Session; customer: Customer | undefined }>(),
}))

/** A logout takes the device off the customer's account. */
export function devicesOf(world: World, customer: Customer): WebSocket[] {
  const { sockets, registrations } = devices(world)
  return [...registrations]
    .filter(([, registration]) => registration.customer === customer && registration.session.customer === customer)
    .flatMap(([token]) => sockets.get(token) ?? [])
}

export function sendPush(world: World, customer: Customer, push: Push): void {
  for (const socket of devicesOf(world, customer)) socket.send(JSON.stringify(push))
}

export default {
  mutations: {
    'customer.notifications.registerV2': ({ world, session, input }: Call<NotificationRegisterV2Request>) => {
      devices(world).registrations.set(input.token, { session, customer: session.customer })
      return { result: 'OK' }
    },
  },
  sockets: {
    'GET /backend/pushes/:token': (socket, { world, params: { token = '' } }) => {
      devices(world).sockets.set(token, socket)
      socket.on('close', () => devices(world).sockets.delete(token))
    },
  },
} satisfies Area
