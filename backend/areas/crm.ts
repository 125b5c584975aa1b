// The outside CRM: an inbox for each customer, and the realtime service that announces new messages.
import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import type { CrmMessage } from '@/support/crm/crmMessage'
import { keptFor, Refusal, type Area, type RouteCall, type SocketRoute } from '../area.ts'
import type { Customer } from '../customers.ts'
import { isRecord } from '../demo.ts'
import { parseRecord } from '../http.ts'
import { readJson } from '../sections.ts'
import type { World } from '../world.ts'

/**
 * `lastId` only grows, so a deleted message's id is not given again: after 3 is deleted the next
 * is still 4. Handlers replace the `messages` array, so keep hold of the inbox and not of its
 * array.
 */
export const crmInbox = keptFor((_customer: Customer) => ({ messages: [] as CrmMessage[], lastId: 0 }))

/**
 * The login route fills `logins`, which `withInbox` reads. The channel route fills `permits`,
 * which `serveChannel` checks before it adds a socket to `listeners`, where `sendCrmMessage` finds
 * it.
 */
export const crm = keptFor((_world: World) => ({
  /** By the token that the CRM's login has given. */
  logins: new Map<string, Customer>(),
  /** What a socket may subscribe to, by the `auth` that it was given. */
  permits: new Map<string, { socketId: string; channel: string }>(),
  /** The channel of each socket that has subscribed. */
  listeners: new Map<WebSocket, string>(),
}))

/**
 * Permission and delivery both compare against this text, so it must equal the channel the client
 * asks for: login 1001 gives `private-zevori-1-1001`.
 */
const channelOf = ({ login }: Customer) => `private-zevori-1-${login}`
const success = (Data: unknown) => ({ Data, Success: true, Errors: null })
const failure = (error: string) => ({ Success: false, Errors: [error] })

/** The service wraps every payload as a JSON text. */
function send(socket: WebSocket, event: string, data: object, channel?: string): void {
  // A socket that is closing or closed is skipped. With no channel given, `JSON.stringify` leaves
  // that member out.
  if (socket.readyState === socket.OPEN) socket.send(JSON.stringify({ event, channel, data: JSON.stringify(data) }))
}

/**
 * Stores the message first and then announces it, so a customer with no open socket still finds it
 * in the inbox.
 */
export function sendCrmMessage(
  world: World,
  customer: Customer,
  content: Pick<CrmMessage, 'Title' | 'Message'> & Partial<CrmMessage>,
): CrmMessage {
  // The customer needs a token to log in to the CRM; one that exists is kept.
  customer.data['fastTrackToken'] ??= `crm-${customer.login}`
  const inbox = crmInbox(customer)
  // `content` is spread last, so a caller can override any default, such as `DisplayType`. The
  // date is UTC without milliseconds: `2024-05-01T12:30:45.123Z` becomes `2024-05-01 12:30:45`.
  const message: CrmMessage = {
    MessageId: ++inbox.lastId,
    UserId: Number(customer.login),
    Event: 'inbox',
    IsRead: false,
    DisplayType: 'silent',
    Date: new Date(world.now()).toISOString().slice(0, 19).replace('T', ' '),
    ...content,
  }
  // Newest first, the order in which the inbox is answered.
  inbox.messages.unshift(message)
  // Each socket subscribed to the customer's channel gets the message, so several open tabs all
  // hear of it.
  for (const [socket, channel] of crm(world).listeners) {
    if (channel === channelOf(customer)) send(socket, message.Event, message, channel)
  }
  return message
}

function findByToken({ customers }: World, token: unknown): Customer | undefined {
  // Without the test for an empty token, an undefined one would match the first customer who has
  // no token yet.
  return token ? customers.all.find(({ data }) => data['fastTrackToken'] === token) : undefined
}

/**
 * Wraps a handler so that it runs only for a logged-in customer, gets that customer's inbox and
 * has its result put in the success envelope.
 */
function withInbox(answer: (inbox: ReturnType<typeof crmInbox>, call: RouteCall) => unknown) {
  return async (call: RouteCall) => {
    // A missing header becomes the text "undefined", which is no key, as the keys are random
    // UUIDs. The failure is an ordinary answer, not a thrown refusal.
    const customer = crm(call.world).logins.get(String(call.headers['authtoken']))
    return customer ? success(await answer(crmInbox(customer), call)) : failure('Not logged in')
  }
}

/**
 * The client first learns its socket id, then gets an `auth` for that id over HTTP, and last
 * subscribes with it here.
 */
const serveChannel: SocketRoute = (socket, { world }) => {
  const { permits, listeners } = crm(world)
  const socketId = randomUUID()
  send(socket, 'pusher:connection_established', { socket_id: socketId, activity_timeout: 120 })
  socket.on('close', () => listeners.delete(socket))
  socket.on('message', (text: Buffer) => {
    // A message that does not parse to a record has no event and is ignored.
    const { event, data } = parseRecord(text.toString()) ?? {}
    if (event === 'pusher:ping') send(socket, 'pusher:pong', {})
    if (event !== 'pusher:subscribe' || !isRecord(data)) return
    const permit = permits.get(String(data['auth']))
    // A permit works only for the socket and the channel it was issued for; an unknown `auth` has
    // no socket id and fails the same test.
    if (permit?.socketId !== socketId || permit.channel !== data['channel']) {
      return send(socket, 'pusher:error', { message: 'Invalid signature' })
    }
    // A socket has one channel at a time: a second subscription replaces the first.
    listeners.set(socket, permit.channel)
    send(socket, 'pusher_internal:subscription_succeeded', {}, permit.channel)
  })
}

export default {
  routes: {
    'GET /crm/config': () => ({ fusionUrl: '{origin}/crm', pusherKey: 'local', pusherRegion: 'eu' }),
    'POST /crm/Platform/LoginAuthToken': ({ world, headers }) => {
      const customer = findByToken(world, headers['authtoken'])
      if (!customer) return failure('Unknown token')
      // The lasting token is exchanged for a fresh one at each login, and earlier ones stay valid.
      const AuthToken = randomUUID()
      crm(world).logins.set(AuthToken, customer)
      return success({ User: { UserId: Number(customer.login) }, Authentication: { AuthToken } })
    },
    'GET /crm/Notifications/v2/user-notifications': withInbox(({ messages }) => messages),
    'POST /crm/Notifications/MarkNotificationAsRead': withInbox(async (inbox, call) => {
      // The id must arrive as a number, because the comparison below is strict; the one in the
      // delete route is path text and is converted.
      const { MessageId: id } = await readJson(call)
      inbox.messages = inbox.messages.map((held) => (held.MessageId === id ? { ...held, IsRead: true } : held))
      return true
    }),
    'DELETE /crm/Notifications/v2/user-notification/:id': withInbox((inbox, { params }) => {
      inbox.messages = inbox.messages.filter(({ MessageId }) => MessageId !== Number(params['id']))
      return true
    }),
    'POST /crm/external/pusher/:brand': async (call) => {
      const form = new URLSearchParams((await call.body()).toString())
      const customer = findByToken(call.world, call.query.get('authToken'))
      const channel = customer && channelOf(customer)
      // An unknown token leaves `channel` undefined while a missing form field is null, so the two
      // differ and the request is still refused.
      if (channel !== form.get('channel_name')) throw new Refusal('ACCESS_DENIED', 'This is not your channel.')
      const auth = randomUUID()
      crm(call.world).permits.set(auth, { socketId: form.get('socket_id') ?? '', channel })
      return { auth }
    },
  },
  sockets: { 'GET /app/:key': serveChannel },
} satisfies Area
