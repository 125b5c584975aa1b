import { expect, it, vi } from 'vitest'
import type { SocketHandlers } from '@/device/plugins'
import { standInPhone } from '@/device/testing/standInPhone'
import { NativeWebSocket, openSocket } from './NativeWebSocket'

function phoneWithSockets() {
  const connections: { url: string; on: SocketHandlers; cookies: string | undefined }[] = []
  const socket = { send: vi.fn(), close: vi.fn() }
  standInPhone({
    cookies: { get: async (origin) => `session of ${origin}` },
    webSocket: {
      // A connection without cookies comes with no options at all; the default lets it be recorded
      // as an empty string.
      connect(url, on, { cookies } = { cookies: '' }) {
        connections.push({ url, on, cookies })
        return socket
      },
    },
  })
  return { connections, socket }
}

function hear(socket: NativeWebSocket) {
  const heard: string[] = []
  // Some libraries set handlers, others add listeners.
  Object.assign(socket, { onopen: () => heard.push('open') })
  socket.addEventListener('message', ({ data }) => heard.push(`message ${data}`))
  socket.addEventListener('error', () => heard.push('error'))
  socket.addEventListener('close', ({ code }) => heard.push(`close ${code}`))
  return heard
}

it('behaves as a browser’s socket does', async () => {
  const { connections, socket } = phoneWithSockets()
  const native = new NativeWebSocket('wss://a.test/subscriptions')
  const heard = hear(native)
  expect(() => native.send('early')).toThrow('not open yet')
  await vi.waitFor(() => expect(connections).toHaveLength(1))
  const { on } = connections[0]!
  on.open()
  native.send('hello')
  on.message('ka')
  native.close(1000, 'bye')
  // After `close` the text is dropped without an error, so the phone's socket has received "hello"
  // alone.
  native.send('late')
  on.close({ code: 1000 })
  // The phone may report the end twice, but the owner hears it once.
  on.close({ code: 1000 })
  expect(heard).toEqual(['open', 'message ka', 'close 1000'])
  expect(socket.send.mock.calls).toEqual([['hello']])
  expect(native.readyState).toBe(WebSocket.CLOSED)
})

it('ends after a failure and when it is closed before it has begun', async () => {
  const { connections } = phoneWithSockets()
  const broken = new NativeWebSocket('wss://a.test/subscriptions')
  const heard = hear(broken)
  await vi.waitFor(() => expect(connections).toHaveLength(1))
  connections[0]!.on.error('refused')
  expect(heard).toEqual(['error', 'close 1006'])

  const unwanted = new NativeWebSocket('wss://a.test/subscriptions')
  const heardLater = hear(unwanted)
  unwanted.close()
  // Nothing may be heard during the call itself; the end follows from a timer.
  expect(heardLater).toEqual([])
  await vi.waitFor(() => expect(heardLater).toEqual(['close 1006']))
  // Still the one connection of the broken socket: the unwanted one stopped after reading its
  // cookies.
  expect(connections).toHaveLength(1)
})

it('takes the session’s cookies to the back end and to nobody else', async () => {
  const { connections } = phoneWithSockets()
  openSocket('wss://a.test/subscriptions')
  openSocket('wss://a.test.evil.example/subscriptions')
  await vi.waitFor(() => expect(connections).toHaveLength(2))
  // The order is left open, because reading cookies takes one socket longer than the other.
  expect(connections.map(({ url, cookies }) => [new URL(url).host, cookies])).toEqual(
    expect.arrayContaining([
      ['a.test', 'session of https://a.test'],
      ['a.test.evil.example', ''],
    ]),
  )
})
