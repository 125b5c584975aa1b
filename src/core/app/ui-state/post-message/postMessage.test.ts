/*
 * Buses are created with a fake target window whose `postMessage` is a mock, so what they send
 * ends in `post`, and what they hear is dispatched by `receive` on the test's own window.
 * Reception is judged by whether a callback ran, sending by the arguments of `post` and the result
 * of `emit`. The buses listen on one shared window, so those made by `createBus` are kept in
 * `buses` and disposed after each test.
 */
import { DebugFlag, enableDebug } from '@/core/logging'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PostMessageBus, PostMessageEvent, type PostMessageBusOptions, type PostMessageBusMessage } from '.'

const post = vi.fn<(message: PostMessageBusMessage, targetOrigin: string) => void>()
const frame = { postMessage: post } as unknown as Window
/**
 * Differs from `frame` in identity alone, which is what a check of the source has to notice.
 */
const stranger = { postMessage: post } as unknown as Window
const origin = 'https://frame.test:8443'
const resize = new PostMessageEvent('resize')
const buses: PostMessageBus[] = []

function createBus(options: Partial<PostMessageBusOptions> = {}) {
  const bus = new PostMessageBus({ initiator: 'VIframe', target: frame, targetOrigin: origin, ...options })
  buses.push(bus)
  return bus
}

function receive(data: unknown, { from = frame, at = origin }: { from?: Window; at?: string } = {}) {
  window.dispatchEvent(Object.assign(new MessageEvent('message', { data, origin: at }), { source: from }))
}

/**
 * The long form that `readMessage` accepts. Its `clientId` is not that of the test page, since a
 * bus without `isP2P` ignores messages of its own page.
 */
const message = (payload?: unknown) => ({
  isSendWithPostMessageBus: true,
  eventName: 'resize',
  initiator: 'frame',
  clientId: 'other page',
  payload,
})

// Without `void` the hook would return the mock, and Vitest calls a function returned from
// `beforeEach` as a cleanup after the test.
beforeEach(() => void post.mockReset())
afterEach(() => {
  // `splice(0)` empties the list while handing it over, so no bus is disposed again after a later
  // test. A bus left alive would still hear the messages of the tests that follow.
  for (const bus of buses.splice(0)) bus.dispose()
})

// The short form has no `eventName`, so its `type` names the event. The half message lacks
// `clientId` and has no `id` or `type` either, so it fits neither form. The text holds a complete
// message, but a string is not parsed.
it.each([
  { sent: 'a message of the bus', data: message(5), heard: true },
  {
    sent: 'the short form',
    data: { isSendWithPostMessageBus: true, id: '1', type: 'resize', payload: 5 },
    heard: true,
  },
  { sent: 'another event', data: { ...message(5), eventName: 'load' }, heard: false },
  { sent: 'a message without the mark', data: { ...message(5), isSendWithPostMessageBus: false }, heard: false },
  { sent: 'a half message', data: { ...message(5), clientId: undefined }, heard: false },
  { sent: 'a text', data: JSON.stringify(message(5)), heard: false },
  { sent: 'nothing', data: null, heard: false },
])('hears $sent: $heard', ({ data, heard }) => {
  const callback = vi.fn<(payload: unknown) => void>()
  createBus().on(resize, callback)
  receive(data)
  expect(callback.mock.calls).toEqual(heard ? [[5]] : [])
})

const anyOrigin = { targetOrigin: '*' }
const domain = { allowMessagesFromDomain: `${origin}/page` }
it.each<{ options?: Partial<PostMessageBusOptions>; from?: Window; at?: string; inFrame?: boolean; accepted: boolean }>(
  [
    { accepted: true },
    { from: stranger, accepted: false },
    { at: 'http://frame.test:8443', accepted: false },
    { at: 'https://frame.test', accepted: false },
    { at: 'null', accepted: false },
    { options: { targetOrigin: 'null' }, at: 'null', accepted: false },
    { options: { targetOrigin: 'app://one' }, at: 'app://two', accepted: false },
    { options: anyOrigin, at: 'https://other.test', accepted: true },
    { options: anyOrigin, from: stranger, accepted: false },
    { options: domain, from: stranger, accepted: true },
    { options: domain, at: 'https://other.test', accepted: false },
    { options: domain, at: 'null', accepted: false },
    { options: { skipSourceCheck: true }, from: stranger, at: 'null', accepted: true },
    { inFrame: true, at: 'https://other.test', accepted: true },
    { inFrame: true, from: stranger, accepted: false },
  ],
)('with $options, in a frame $inFrame: a message at $at is accepted: $accepted', (row) => {
  // Makes the bus's target the parent of the page. The two rows with `inFrame` show that another
  // origin is then accepted, while another source is still refused.
  if (row.inFrame) vi.spyOn(window, 'parent', 'get').mockReturnValue(frame)
  const callback = vi.fn<() => void>()
  createBus(row.options).on(resize, callback)
  receive(message(), row)
  expect(callback).toHaveBeenCalledTimes(row.accepted ? 1 : 0)
})

it('does not hear what its own page has posted, unless it wants to', () => {
  const heard: string[] = []
  createBus().on(resize, () => heard.push('others'))
  createBus({ isP2P: true }).on(resize, () => heard.push('all'))
  expect(createBus({ initiator: 'VCaptcha' }).emit(resize, { height: 5 })).toBe(true)
  const [posted, targetOrigin] = post.mock.calls[0]!
  expect(targetOrigin).toBe(origin)
  expect(posted).toMatchObject({ eventName: 'resize', initiator: 'VCaptcha', payload: { height: 5 } })
  // The message comes back from the right window and origin, and its initiator differs from that
  // of the listeners. What stops the first bus is therefore the page's own `clientId`, which
  // `isP2P` lets through.
  receive(posted)
  expect(heard).toEqual(['all'])
})

it('calls everybody in turn, also after one has failed, until they leave', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const bus = createBus()
  const heard: string[] = []
  const twice = () => void heard.push('twice')
  bus.on(resize, twice)
  bus.on('resize', () => {
    throw new Error('no height')
  })
  // The same callback is registered a second time and counts twice, so it takes two calls of `off`
  // to remove it and a third one returns false.
  bus.on(resize, twice)
  bus.on(resize, () => heard.push('last'))
  receive(message())
  expect(heard).toEqual(['twice', 'twice', 'last'])
  expect(warn).toHaveBeenCalledWith('Error happened inside originEventCallback. no height', expect.any(String))

  expect(bus.off(resize, twice)).toBe(true)
  expect(bus.off(resize, twice)).toBe(true)
  expect(bus.off(resize, twice)).toBe(false)
  expect(bus.off('unknown', twice)).toBe(false)
  // The failing callback and the last one are still registered, so this adds one more `last`. The
  // message after `dispose` adds nothing.
  receive(message())
  bus.dispose()
  receive(message())
  expect(heard).toEqual(['twice', 'twice', 'last', 'last'])
})

it('says whether a message went out', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  // Browsers copy a payload by structured clone, which throws for a function. The mock does the
  // same, so `emit` has a real failure to report.
  post.mockImplementation((posted) => void structuredClone(posted))
  expect(createBus().emit(resize, { callback: () => 5 })).toBe(false)
  expect(error.mock.calls).toEqual([
    [expect.stringMatching(/^Error while emitting postMessage\. eventName: resize .*cloned/), expect.any(String)],
  ])
  // A target without `postMessage` gives false as well, but without a log entry: the count below
  // stays at the one error of the failed clone.
  expect(createBus({ target: {} as Window }).emit(resize)).toBe(false)
  expect(createBus().emit(resize)).toBe(true)
  expect(error).toHaveBeenCalledTimes(1)
})

it('traces what it sends while its switch is on, without secrets', () => {
  const log = vi.spyOn(console, 'log').mockReturnValue()
  // Has to come before the bus is created, because the creation is traced too.
  enableDebug(DebugFlag.POST_MESSAGE)
  createBus().emit(resize, { height: 5, token: 'abc' })
  // The first argument of each log call is left out, and the rest is joined to one text to search
  // in.
  const trace = log.mock.calls.map((parts) => parts.slice(1).join(' ')).join('\n')
  const prefix = `[parent in target origin: ${origin}]`
  expect(trace).toContain(`${prefix} new post message bus created by VIframe initiator`)
  expect(trace).toContain(`${prefix} with payload: {"height":5,`)
  expect(trace).not.toContain('abc')
})
