/*
 * Pins down the helpers of this folder at their edges: refused or suppressed timers, unreadable
 * JSON, late settlements and odd values. Time is faked before each test, so delays pass only when
 * a test advances the clock, and the async way of advancing also lets promise callbacks run in
 * between. The silence of JsonUtils is module state and is therefore reset after each test.
 */
import { appEnvironment } from '@/core/env'
import { logger } from '@/core/logging'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  buildQueryString,
  Debounce,
  Deferred,
  isFile,
  JsonUtils,
  parseIntSafe,
  promiseTimeout,
  requestIdleCallbackSafe,
  sleep,
  Timer,
} from '.'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  JsonUtils.configure({ silent: false })
})

it('starts no timer of a feature while the page is prerendered, but still ends requests', async () => {
  appEnvironment.ENV_PRERENDER = '1'
  const callback = vi.fn()
  const slept = vi.fn()
  expect(Timer.setTimeout(callback, 10)).toBe(0)
  expect(Timer.setInterval(callback, 10)).toBe(0)
  Timer.clearTimeout(0)
  // sleep uses the platform timer directly, so it ends after 10 ms even here, while both Timer
  // calls above started nothing.
  void sleep(10).then(slept)
  await vi.advanceTimersByTimeAsync(50)
  expect(callback).not.toHaveBeenCalled()
  expect(slept).toHaveBeenCalled()

  delete appEnvironment.ENV_PRERENDER
  // Over 35 ms the interval fires at 10, 20 and 30; the timeout, cleared before it is due, adds
  // nothing, which gives the 3 calls below.
  const interval = Timer.setInterval(callback, 10)
  Timer.clearTimeout(Timer.setTimeout(callback, 10))
  await vi.advanceTimersByTimeAsync(35)
  Timer.clearInterval(interval)
  await vi.advanceTimersByTimeAsync(50)
  expect(callback).toHaveBeenCalledTimes(3)
})

it('logs a timer that the platform refuses and answers 0', () => {
  const refused = new Error('too many timers')
  const error = vi.spyOn(logger, 'error').mockReturnValue()
  vi.spyOn(window, 'setTimeout').mockImplementation(() => {
    throw refused
  })
  expect(Timer.setTimeout(() => {}, 10)).toBe(0)
  expect(error).toHaveBeenCalledWith('Failed to create timeout', refused)
})

it('gives idle time also on web views that know none', () => {
  vi.stubGlobal('requestIdleCallback', undefined)
  const left: number[] = []
  requestIdleCallbackSafe(({ didTimeout, timeRemaining }) => {
    expect(didTimeout).toBe(false)
    left.push(timeRemaining())
    vi.advanceTimersByTime(60)
    left.push(timeRemaining())
  })
  // The fallback timer fires after 1 ms, leaving 50 - 1 = 49; the callback then spends 60 ms, and
  // 50 - 61 is raised to 0.
  vi.advanceTimersByTime(1)
  expect(left).toEqual([49, 0])
})

it('runs a debounced method once for all objects of the class, for the last caller', () => {
  const seen: string[] = []
  class Sender {
    constructor(readonly name: string) {}
    @Debounce({ wait: 5, maxWait: 10 })
    send(what: string): void {
      seen.push(`${this.name} ${what}`)
    }
  }
  new Sender('a').send('first')
  new Sender('b').send('second')
  vi.advanceTimersByTime(5)
  expect(seen).toEqual(['b second'])

  const busy = new Sender('c')
  // Calls come at 0, 3, 6 and 9 ms, so 5 quiet ms never pass. The limit of 10 ms forces the run
  // instead, with the arguments of the call at 9.
  for (let ms = 0; ms < 12; ms += 3) {
    busy.send(`at ${ms}`)
    vi.advanceTimersByTime(3)
  }
  expect(seen).toEqual(['b second', 'c at 9'])
})

it('reads and writes JSON without throwing', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  expect(JsonUtils.parse('{', { defaultValue: 5 })).toBe(5)
  expect(warn).toHaveBeenLastCalledWith('Error parsing JSON:', expect.any(SyntaxError))
  const circle: Record<string, unknown> = {}
  circle['self'] = circle
  expect(JsonUtils.stringify(circle)).toBeNull()
  expect(warn).toHaveBeenLastCalledWith('Error stringify JSON:', expect.any(TypeError))
  // The outer record counts as met from the start, so its reference to itself becomes null.
  expect(JsonUtils.stringify(circle, { circular: true })).toBe('{"self":null}')
  // Gives null without a warning, because nothing was thrown; the count of 2 below relies on that.
  expect(JsonUtils.stringify(undefined)).toBeNull()

  JsonUtils.configure({ silent: true })
  // Options without silent keep the current setting, so this must not switch warnings back on.
  JsonUtils.configure({})
  expect(JsonUtils.parse('')).toBeNull()
  expect(warn).toHaveBeenCalledTimes(2)

  const price = { odds: 1.5 }
  expect(JsonUtils.stringifyCircular({ old: price, now: price }, { circularPlaceholder: 'seen' })).toBe(
    '{"old":{"odds":1.5},"now":"seen"}',
  )
})

it('settles a deferred promise once, also through detached operations', async () => {
  const deferred = new Deferred<number>()
  const { promise, resolve, reject } = deferred
  expect(deferred.finished).toBe(false)
  resolve(1)
  reject(new Error('late'))
  await expect(promise).resolves.toBe(1)
  expect(deferred).toMatchObject({ resolved: true, rejected: false, finished: true, result: 1 })
})

const never = () => new Promise<string>(() => {})
const failing = () => Promise.reject(new Error('refused'))
/**
 * A timeout calls this without an argument, a failed promise with its error, so the text tells
 * which path was taken.
 */
const wrap = (failure?: unknown) =>
  new Error(failure instanceof Error ? `wrapped ${failure.message}` : 'wrapped nothing')

it.each([
  { what: 'time runs out', promise: never, message: 'Timeout of 500 exceeded', aborted: 1 },
  { what: 'time runs out, with a text', promise: never, error: 'Too slow', message: 'Too slow', aborted: 1 },
  { what: 'time runs out, with an operation', promise: never, error: wrap, message: 'wrapped nothing', aborted: 1 },
  { what: 'the promise fails', promise: failing, error: 'Too slow', message: 'refused', aborted: 0 },
  {
    what: 'the promise fails, with an operation',
    promise: failing,
    error: wrap,
    message: 'wrapped refused',
    aborted: 0,
  },
])('$what: fails with "$message"', async ({ promise, error, message, aborted }) => {
  const onTimeout = vi.fn()
  const answer = promiseTimeout({ promise: promise(), timeout: 500, onTimeout, ...(error && { error }) })
  // The handler is attached before the clock moves; otherwise the rejection would occur with
  // nobody handling it, which fails the test run.
  const outcome = answer.catch((failure: unknown) => failure)
  await vi.advanceTimersByTimeAsync(1_000)
  expect(await outcome).toEqual(new Error(message))
  expect(onTimeout).toHaveBeenCalledTimes(aborted)
})

it('leaves no timer behind a promise that is in time', async () => {
  await expect(promiseTimeout({ promise: Promise.resolve('ok'), timeout: 500 })).resolves.toBe('ok')
  expect(vi.getTimerCount()).toBe(0)
})

it('builds a query of the fields that have a plain text', () => {
  // Infinity, the object and undefined have no plain text and are dropped, while null and false
  // are written out.
  expect(buildQueryString({ a: 1, b: '', c: null, d: {}, e: Infinity, f: false, '': 'x', g: undefined })).toBe(
    'a=1&b&c=null&f=false',
  )
})

it('reads integers and knows files by their shape', () => {
  expect(parseIntSafe(' -12px')).toBe(-12)
  expect(parseIntSafe('ff', 16)).toBe(255)
  expect(parseIntSafe('none')).toBeNaN()
  expect(parseIntSafe(Symbol('x'))).toBeNull()
  expect(isFile(new File(['x'], 'x.png'))).toBe(true)
  // A size of 0 passes, since only null and undefined count as missing.
  expect(isFile({ name: 'x.png', size: 0, type: '', lastModified: 0, slice: () => null })).toBe(true)
  expect(isFile({ name: 'x.png', size: 1, type: '', lastModified: 0 })).toBe(false)
})
