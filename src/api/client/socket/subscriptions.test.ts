/*
 * Plays the server's side of the protocol through a fake socket and moves a fake clock to see when
 * data is pushed and when it is polled. `setUp` registers one subscription for logged-in
 * customers, and the tests then change the login, the switch or the socket's messages. Vue runs
 * the watchers only after the current tick, so a test must wait once before the first socket
 * exists or a changed ref takes effect.
 */
import { noop } from '@/core/async'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { MessageSocket } from './connection'
import { createSubscriptions, type Subscription } from './subscriptions'

interface Messages {
  onBalanceChange: { availableBalance: number }
  onDeposit: { paymentId: number }
}
const documents = { onBalanceChange: 'subscription onBalanceChange{…}', onDeposit: 'subscription onDeposit{…}' }

/**
 * Events are dispatched synchronously, so a test can read `sent` right after it lets the server
 * speak. `close()` only notes the fact and fires no close event.
 */
class FakeSocket implements MessageSocket {
  readonly events = new EventTarget()
  addEventListener: MessageSocket['addEventListener'] = (name, listener) => {
    this.events.addEventListener(name, listener as EventListener)
  }
  readonly sent: string[] = []
  isOpen = true
  send(text: string) {
    const { type, id } = JSON.parse(text) as { type: string; id?: string }
    // A message with an id is noted as `start onBalanceChange`, one without as its bare type, such
    // as `connection_init`.
    this.sent.push(id ? `${type} ${id}` : type)
  }
  close() {
    this.isOpen = false
  }
  say(type: string, more: object = {}) {
    this.sayText(JSON.stringify({ type, ...more }))
  }
  sayText(data: string) {
    this.events.dispatchEvent(new MessageEvent('message', { data }))
  }
  accept() {
    this.events.dispatchEvent(new Event('open'))
    this.say('connection_ack')
  }
  /**
   * The method's name stands twice: as the id that finds the registration, and as the field that
   * holds the data.
   */
  push(availableBalance: number) {
    this.say('data', { id: 'onBalanceChange', payload: { data: { onBalanceChange: { availableBalance } } } })
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(noop)
})

/**
 * `options` are spread last and replace whole fields: a test that passes `polling` must give its
 * timeout and callback too.
 */
function setUp(options: Partial<Subscription<Messages, 'onBalanceChange'>> = {}) {
  const sockets: FakeSocket[] = []
  const isLoggedIn = ref(true)
  const isEnabled = ref(true)
  const report = vi.fn<(error: unknown) => void>()
  const subscriptions = createSubscriptions<Messages>(
    () => ({ isLoggedIn: () => isLoggedIn.value, isEnabled: () => isEnabled.value }),
    {
      documents,
      report,
      openSocket() {
        const socket = new FakeSocket()
        sockets.push(socket)
        return socket
      },
    },
  )
  const onMessage = vi.fn<(data: Pick<Messages, 'onBalanceChange'>) => void>()
  const callback = vi.fn<(silent: true) => Promise<unknown>>().mockResolvedValue(undefined)
  const polling = { timeout: 5000, callback }
  subscriptions.subscribeAuthorized({ method: 'onBalanceChange', onMessage, polling, ...options })
  // Looked up at each call, because a reconnection adds a socket.
  const last = () => sockets.at(-1)!
  return { subscriptions, sockets, last, isLoggedIn, report, onMessage, callback }
}

it('polls until the server pushes', async () => {
  const { last, callback, onMessage, report } = setUp()
  await nextTick()
  callback.mockRejectedValueOnce(new Error('no network')).mockRejectedValueOnce(new Error('no network'))
  // The calls come at 5000 and 10,000. Both fail with the same text, so only the first failure is
  // reported and the second is just logged.
  await vi.advanceTimersByTimeAsync(10_000)
  // Nobody has asked for it, so nobody may hear of its failure.
  expect(callback.mock.calls).toEqual([[true], [true]])
  // The same trouble again is no news.
  expect(report).toHaveBeenCalledTimes(1)

  last().accept()
  expect(last().sent).toEqual(['connection_init', 'start onBalanceChange'])
  last().push(250)
  // Long enough for two more polls, so a total of three leaves room for the catch-up alone.
  await vi.advanceTimersByTimeAsync(14_000)
  // Once more at the start: what changed just before was not pushed.
  expect(callback).toHaveBeenCalledTimes(3)
  expect(onMessage.mock.calls).toEqual([[{ onBalanceChange: { availableBalance: 250 } }]])
})

it('waits for the end of each call before the next', async () => {
  const { callback } = setUp()
  let finish = noop
  // The first call starts at 5000 and stays open until `finish()` at 14,000. A fixed interval
  // would have called again at 10,000; here the next call is due at 19,000.
  callback.mockReturnValueOnce(new Promise<void>((resolve) => (finish = resolve)))
  await vi.advanceTimersByTimeAsync(14_000)
  expect(callback).toHaveBeenCalledTimes(1)
  finish()
  await vi.advanceTimersByTimeAsync(4999)
  expect(callback).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(callback).toHaveBeenCalledTimes(2)
})

it('stops and polls when its switch goes off', async () => {
  const isEnabled = ref(true)
  const { last, callback } = setUp({ isEnabled })
  await nextTick()
  last().accept()
  // Goes off in the same tick as the acknowledgement, so the watcher of `isRunning` sees no change
  // and makes no catch-up call. The one call counted below is the poll at 5000.
  isEnabled.value = false
  await vi.advanceTimersByTimeAsync(5000)
  expect(last().sent.slice(2)).toEqual(['stop onBalanceChange', 'connection_terminate'])
  expect(last().isOpen).toBe(false)
  expect(callback).toHaveBeenCalledTimes(1)
})

it('falls back for the refused subscription alone', async () => {
  const { subscriptions, last, callback, onMessage } = setUp()
  const onDeposit = vi.fn<() => void>()
  subscriptions.subscribe({
    method: 'onDeposit',
    // Throws at every message: the second deposit must still arrive, and each throw is logged.
    onMessage() {
      onDeposit()
      throw new Error('a bad handler')
    },
  })
  const logError = vi.spyOn(console, 'error').mockImplementation(noop)
  await nextTick()
  last().accept()
  last().say('error', { id: 'onBalanceChange', payload: { message: 'no' } })
  last().say('data', { id: 'onDeposit', payload: { data: { onDeposit: { paymentId: 1 } } } })
  last().say('data', { id: 'onDeposit', payload: { data: { onDeposit: { paymentId: 2 } } } })
  // The server has refused this name, so even data sent under it must not reach the store.
  last().push(1)
  last().sayText('<html>')
  await vi.advanceTimersByTimeAsync(5000)
  expect(console.warn).toHaveBeenCalledWith(
    '[WebSocket] Failed to subscribe to event: onBalanceChange. Fallback to polling.',
  )
  expect(callback).toHaveBeenCalledTimes(1)
  expect(onMessage).not.toHaveBeenCalled()
  expect(onDeposit).toHaveBeenCalledTimes(2)
  expect(logError).toHaveBeenCalledTimes(2)
})

it('ends with the session, and begins anew with the next', async () => {
  const { sockets, last, isLoggedIn, callback } = setUp()
  let finish = noop
  // Keeps the first poll open across the logout. When it ends, the period has changed and polling
  // is off, so it must not arm another.
  callback.mockReturnValueOnce(new Promise<void>((resolve) => (finish = resolve)))
  await vi.advanceTimersByTimeAsync(5000)
  isLoggedIn.value = false
  await nextTick()
  finish()
  // Its handshake was still under way.
  last().accept()
  expect(last().isOpen).toBe(false)
  expect(last().sent).toEqual([])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(callback).toHaveBeenCalledTimes(1)
  expect(sockets).toHaveLength(1)
  // The old socket belonged to the ended session; a login needs a handshake of its own, hence a
  // second socket.
  isLoggedIn.value = true
  await nextTick()
  expect(sockets).toHaveLength(2)
})

it('asks at once on a login, and waits from then on', async () => {
  const callback = vi.fn<() => Promise<unknown>>().mockResolvedValue(undefined)
  const { isLoggedIn } = setUp({ polling: { timeout: 20_000, callback, callOnLogin: true } })
  isLoggedIn.value = false
  // The logout needs a tick of its own. If the ref went off and on within one tick, the watcher
  // would compare true with true and miss the login.
  await nextTick()
  expect(callback).not.toHaveBeenCalled()
  isLoggedIn.value = true
  await nextTick()
  expect(callback).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(19_999)
  expect(callback).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(callback).toHaveBeenCalledTimes(2)
})

it('replaces a socket that has gone silent, and catches up once', async () => {
  const { sockets, last, callback } = setUp()
  await nextTick()
  last().accept()
  last().say('ka')
  await vi.advanceTimersByTimeAsync(30_000)
  // Forgets the calls of the first start. The gap until the next socket is shorter than the 5000
  // of a poll, so the one call counted later is the catch-up.
  callback.mockClear()
  expect(sockets[0]?.isOpen).toBe(false)
  expect(sockets).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(sockets).toHaveLength(2)
  last().accept()
  await nextTick()
  expect(last().sent).toEqual(['connection_init', 'start onBalanceChange'])
  expect(callback).toHaveBeenCalledTimes(1)
  // The server's own request to reconnect is followed at once: the third socket is there without
  // moving the clock.
  last().say('reconnect')
  expect(sockets).toHaveLength(3)
  // A socket that was given up is not listened to.
  sockets[1]?.events.dispatchEvent(new CloseEvent('close'))
  expect(last().isOpen).toBe(true)
})

it('asks twice when it begins to run during a call, whose answer may be too old', async () => {
  const { last, callback } = setUp()
  // Never settles, so this call is still under way when the subscription starts. The catch-up then
  // calls twice, which makes three in all.
  callback.mockReturnValueOnce(new Promise(noop))
  await vi.advanceTimersByTimeAsync(5000)
  expect(callback).toHaveBeenCalledTimes(1)
  last().accept()
  // Moves no time, but lets the watcher and the awaited calls run.
  await vi.advanceTimersByTimeAsync(0)
  expect(callback).toHaveBeenCalledTimes(3)
})

it('tries again ever more seldom while the server refuses', async () => {
  const { sockets, last } = setUp()
  await nextTick()
  const openedAfter: number[] = []
  for (let second = 1; second <= 100; second += 1) {
    // Repeated every second, also to a socket that was already refused; this must neither shorten
    // nor restart the wait.
    last().say('connection_error', { payload: { message: 'busy' } })
    const known = sockets.length
    await vi.advanceTimersByTimeAsync(1000)
    if (sockets.length > known) openedAfter.push(second)
  }
  // The waits between are 1, 2, 4, 8 and 16 seconds, then 30 and 30: doubled each time up to a
  // limit of 30.
  expect(openedAfter).toEqual([1, 3, 7, 15, 31, 61, 91])
})

it('shares one start among all who want the same', async () => {
  const { subscriptions, last, onMessage } = setUp()
  const isEnabled = ref(true)
  const second = vi.fn<() => void>()
  subscriptions.subscribe({ method: 'onBalanceChange', onMessage: second, isEnabled })
  await nextTick()
  last().accept()
  last().push(1)
  isEnabled.value = false
  await nextTick()
  last().push(2)
  // No `stop` is sent when the second registration is switched off, because the first still wants
  // the name.
  expect(last().sent).toEqual(['connection_init', 'start onBalanceChange'])
  expect(onMessage).toHaveBeenCalledTimes(2)
  expect(second).toHaveBeenCalledTimes(1)
})
