/*
 * Checks who hears of a failure that nobody has caught: the customer over the event bus, the log,
 * or nobody. The same list of failures goes through both entrances, the rejected promise and the
 * component's error handler, so the two have to judge alike.
 */
import { ApiTechnicalError } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger, type LogRecord } from '@/core/logging'
import { expect, it, onTestFinished, vi } from 'vitest'
import { createApp } from 'vue'
import { handleRejection, installErrorHandlers } from './globalHandlers'

const withCode = (error: Error, code: unknown) => Object.assign(error, { code })
/**
 * The text in `code` marks a plug-in's error. A browser's `AbortError` has a `code` too, the
 * number 20, so the mere presence of one does not decide.
 */
const failures = [
  { name: 'an error of the server', reason: new ApiTechnicalError(), goesTo: 'customer' },
  { name: 'a plug-in’s error', reason: withCode(new Error('No camera'), 'NO_CAMERA'), goesTo: 'customer' },
  { name: 'a browser’s own error', reason: new DOMException('Aborted', 'AbortError'), goesTo: 'log' },
  { name: 'a fault of the code', reason: new TypeError('x is undefined'), goesTo: 'log' },
  { name: 'a text', reason: 'why', goesTo: 'log' },
  { name: 'an overtaken navigation', reason: { type: 8, from: {}, to: {} }, goesTo: 'nobody' },
] as const

function listen() {
  const log = vi.spyOn(logger, 'error').mockReturnValue(undefined)
  const toCustomer = vi.fn()
  const bus = useEventsBus()
  bus.initialize()
  bus.on(AppBusEvent.API_ERROR, toCustomer)
  return { log, toCustomer }
}

it.each(failures)('tells of $name that nobody has caught: $goesTo', ({ reason, goesTo }) => {
  const { log, toCustomer } = listen()
  // Has to be cancelable, or `preventDefault` would have no effect and the last check could not
  // tell the cases apart. The promise is a resolved one, so that the test causes no real
  // rejection.
  const event = Object.assign(new Event('unhandledrejection', { cancelable: true }), {
    reason,
    promise: Promise.resolve(),
  })
  handleRejection(event)
  expect(log).toHaveBeenCalledTimes(goesTo === 'log' ? 1 : 0)
  expect(toCustomer).toHaveBeenCalledTimes(goesTo === 'customer' ? 1 : 0)
  // The browser's own report would be a second one.
  expect(event.defaultPrevented).toBe(goesTo !== 'log')
})

it('tells the server what was rejected, and where', () => {
  const remoteSaveAction = vi.fn<(record: LogRecord) => Promise<void>>().mockResolvedValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  logger.setRemoteSaveAction(remoteSaveAction)
  // The logger is shared, so the action is taken out again for the tests that follow.
  onTestFinished(() => logger.setRemoteSaveAction(undefined))
  handleRejection(Object.assign(new Event('unhandledrejection'), { reason: 'why', promise: Promise.resolve() }))
  // A rejected text has no stack of its own; the record still has to name the place where it was
  // handled.
  expect(remoteSaveAction).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      error: expect.stringMatching(/^Unhandled Promise Rejection: event: \{.*\};reason: "why"$/),
      stacktrace: expect.stringContaining('handleRejection'),
    }),
  )
})

it.each(failures)('tells of $name in a component: $goesTo', ({ reason, goesTo }) => {
  const { log, toCustomer } = listen()
  const app = createApp({ name: 'ThePage' })
  installErrorHandlers(app)
  // Called directly, as Vue would do for a failing `setup`, with no component instance to rely on.
  app.config.errorHandler?.(reason, null, 'setup function')
  expect(log).toHaveBeenCalledTimes(goesTo === 'log' ? 1 : 0)
  expect(toCustomer).toHaveBeenCalledTimes(goesTo === 'customer' ? 1 : 0)
})
