/*
 * Checks the switches in local storage and the loggers that read them before each line. Most tests
 * hand the logger a printer that collects its lines in an array, turn a switch on or off between
 * calls and compare what was written. The last ones cover how children and loggers are shared.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { DebugFlag, DebugLogger, disableDebug, enableDebug, isDebugEnabled, type Printer } from '.'

let lines: unknown[][]
beforeEach(() => {
  lines = []
})

/**
 * Joins the names of children with a colon, as the console printer does, so `client` extended by
 * `rest` writes under `client:rest`.
 */
function createPrinter(namespace: string): Printer {
  return Object.assign((...args: unknown[]) => void lines.push([namespace, ...args]), {
    extend: (child: string) => createPrinter(`${namespace}:${child}`),
  })
}

it('takes any text under the key as on', () => {
  expect(isDebugEnabled()).toBe(false)
  localStorage.setItem('DEBUG', '0')
  expect(isDebugEnabled()).toBe(true)
  disableDebug()
  enableDebug(DebugFlag.POST_MESSAGE)
  expect(isDebugEnabled()).toBe(false)
  expect(isDebugEnabled(DebugFlag.POST_MESSAGE)).toBe(true)
})

it('writes from the moment its switch is on, and builds costly parts only then', () => {
  const costly = vi.fn(() => ({ sum: 5, password: 'Pass-1234' }))
  const debug = DebugLogger.create({ instance: () => createPrinter('bus') })
  debug.log('lost', costly)
  expect(costly).not.toHaveBeenCalled()
  enableDebug()
  debug.log('written', costly)
  disableDebug()
  debug.log('lost', costly)
  expect(lines).toEqual([['bus', 'written', { sum: 5, password: '[hidden]' }]])
})

it('prints to the console by itself', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => undefined)
  const debug = DebugLogger.create({ namespace: 'bus' })
  enableDebug()
  debug.extend('queue').log('a')
  expect(log.mock.calls).toEqual([[expect.stringMatching(/^bus:queue \+\d+ms$/), 'a']])
})

it('makes one child for a namespace, and none while it is off', () => {
  const debug = DebugLogger.create({ instance: () => createPrinter('client') })
  const lost = debug.extend('rest')
  enableDebug()
  // `lost` was made while the switch was off, so it stays silent for good; a logger made by
  // `create` wakes up with the switch.
  lost.log('a')
  lost.extend('deeper').log('b')
  expect(lines).toEqual([])
  expect(debug.extend('rest')).toBe(debug.extend('rest'))
  debug.extend('rest').extend('queue').log('c')
  expect(lines).toEqual([['client:rest:queue', 'c']])
})

it('is made by its own operations only', () => {
  const options = { namespace: 'one' }
  // The options object itself is the key, so an equal literal would give another logger.
  expect(DebugLogger.create(options)).toBe(DebugLogger.create(options))
  // A symbol with the same description is still a different symbol, so the constructor refuses it.
  expect(() => new DebugLogger(Symbol('DebugLogger'))).toThrow('Create new instance with static method "create"')
})
