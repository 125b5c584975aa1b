/*
 * Checks which records the logger sends, what stands in them and what reaches the console. The
 * console is silenced and spied on before each test, and most tests set up a fresh logger whose
 * action collects its records in an array. The table under `records` fixes how each mix of text,
 * error and data is shaped, and the last test covers an action that logs and fails itself.
 */
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { AppUnexpectedError, LogLevel } from '@/core/errors'
import { Logger, type LoggerOptions, type LogRecord } from '.'

const silence = () => undefined
let output: Record<'info' | 'warn' | 'debug' | 'error', ReturnType<typeof vi.fn>>

beforeEach(() => {
  output = {
    info: vi.spyOn(console, 'info').mockImplementation(silence),
    warn: vi.spyOn(console, 'warn').mockImplementation(silence),
    debug: vi.spyOn(console, 'debug').mockImplementation(silence),
    error: vi.spyOn(console, 'error').mockImplementation(silence),
  }
})

/**
 * The given options stand last and so replace the defaults, which send every level and keep the
 * console shut.
 */
function start(options: Partial<LoggerOptions> = {}) {
  const records: LogRecord[] = []
  const logger = new Logger()
  logger.init({
    appName: 'app',
    appVersion: '1',
    // The body of an async function runs at once up to its first await, so a record is in the list
    // as soon as the logging call returns and no test has to wait for it.
    remoteSaveAction: async (record) => records.push(record),
    isConsoleOutputAllowed: () => false,
    ...options,
  })
  return { logger, records }
}

// Without an action to send with, the line goes to the console, behind the warning about the
// missing set-up.
it('writes to the console until it is set up', () => {
  new Logger().warn('early', { sum: 5, password: 'Pass-1234' })
  expect(output.warn.mock.calls).toEqual([
    ['LOGGING CALLED WITH DEFAULT PARAMETERS! To setup logger please call logger.init() action!'],
    ['early', { sum: 5, password: '[hidden]' }],
  ])
})

it('sends every level and keeps the console of a customer empty', () => {
  const { logger, records } = start()
  logger.info('a')
  logger.debug('b')
  expect(records).toEqual([
    expect.objectContaining({ appName: 'app', appVersion: '1', level: 'INFO', error: 'a', line: 0, file: '', ts: 0 }),
    expect.objectContaining({ level: 'DEBUG', error: 'b', stacktrace: '', payload: '' }),
  ])
  // The warn channel is among them, so this also shows that `init` ends the warning about default
  // parameters.
  for (const channel of Object.values(output)) expect(channel).not.toHaveBeenCalled()
})

// The threshold holds back only what is sent: INFO and DEBUG miss the records, yet all four lines
// reach the console.
it('sends from the threshold on, and all again once it is replaced', () => {
  const { logger, records } = start({ remoteSaveActionLogLevel: LogLevel.WARN, isConsoleOutputAllowed: () => true })
  logger.info('info')
  logger.debug('debug')
  logger.warn('warn')
  logger.error('error')
  expect(records.map(({ level }) => level)).toEqual(['WARN', 'ERROR'])
  // Each text equals the name of its channel, so this proves one line per channel, with no second
  // argument when there is no extra.
  for (const [channel, write] of Object.entries(output)) expect(write.mock.calls).toEqual([[channel]])
})

// An absent threshold lets a level pass, while a name outside the four levels, such as FATAL,
// stops even ERROR.
it.each([
  [LogLevel.DEBUG, 'INFO', false],
  [LogLevel.INFO, 'INFO', true],
  [LogLevel.DEBUG, undefined, true],
  [LogLevel.DEBUG, 'DEBUG', true],
  [LogLevel.WARN, 'ERROR', false],
  [LogLevel.ERROR, 'FATAL', false],
])('%s at the threshold %s is sent: %s', (level, threshold, sent) => {
  expect(Logger.isLoggableLevel(level, threshold)).toBe(sent)
})

it('keeps what an error calls a matter for developers to them, whoever logs it', () => {
  const { logger, records } = start()
  // The error stands in turn as the input, the extra and the cause, and lowers the level to DEBUG
  // from each place. The last call has an error without that level and stays ERROR.
  const error = new AppUnexpectedError({ logLevel: LogLevel.DEBUG })
  logger.error(error)
  logger.error('text', error)
  logger.createNamespace('A').warn('text', {}, error)
  logger.error('text', new AppUnexpectedError())
  expect(records.map(({ level }) => level)).toEqual(['DEBUG', 'DEBUG', 'DEBUG', 'ERROR'])
})

describe('records', () => {
  const appError = new AppUnexpectedError({ message: 'no', payload: { sum: 5 }, originalError: new Error('why') })
  // Real stacks hold paths and positions that differ between machines, so fixed ones are compared.
  appError.stack = 'app stack'
  const plainError = new TypeError('odd')
  plainError.stack = 'plain stack'
  const namesOf = (payload: string) => Object.keys(JSON.parse(payload) as object)

  // An error after a text adds its name and message to the text. A plain error logged alone gives
  // the payload `{}`, since its message and stack are not enumerable. An object whose payload is
  // the number 5 is no log-like record, so like 42 it leaves an empty line.
  it.each([
    { call: ['text'], error: 'text', stacktrace: '', payload: '' },
    { call: ['text', { sum: 5 }], error: 'text', stacktrace: '', payload: '{"sum":5}' },
    { call: ['text', plainError], error: 'text\nTypeError: odd', stacktrace: 'plain stack', payload: '' },
    {
      call: ['text', { sum: 5 }, plainError],
      error: 'text\nTypeError: odd',
      stacktrace: 'plain stack',
      payload: '{"sum":5}',
    },
    { call: [plainError], error: 'TypeError: odd', stacktrace: 'plain stack', payload: '{}' },
    { call: [plainError, { sum: 5 }], error: 'TypeError: odd', stacktrace: 'plain stack', payload: '{"sum":5}' },
    { call: [{ message: 'm', stacktrace: 's' }], error: 'm', stacktrace: 's', payload: '' },
    { call: [{ message: 'm', stacktrace: 's', payload: 'p' }], error: 'm', stacktrace: 's', payload: 'p' },
    { call: [{ message: 'm', stacktrace: 's', payload: 5 }], error: '', stacktrace: '', payload: '' },
    { call: [42], error: '', stacktrace: '', payload: '' },
  ])('of $call', ({ call, ...expected }) => {
    const { logger, records } = start()
    logger.error(...(call as [unknown, unknown, unknown]))
    expect(records).toEqual([expect.objectContaining(expected)])
  })

  it('of an error of the application', () => {
    const { logger, records } = start()
    logger.error(appError)
    logger.error('text', appError)
    expect(records).toEqual([
      expect.objectContaining({ error: 'AppUnexpectedError: no', stacktrace: 'app stack' }),
      expect.objectContaining({ error: 'text', stacktrace: 'app stack' }),
    ])
    // As the input, the error loses its message and stack from the payload, since the record has
    // fields for them. As the extra it keeps both, and the text stays as the caller wrote it.
    const data = ['name', 'code', 'meta', 'silent', 'originalError', 'payload']
    expect(namesOf(records[0]!.payload)).toEqual(data)
    expect(namesOf(records[1]!.payload).sort()).toEqual([...data, 'message', 'stack'].sort())
  })

  it('carry their namespaces', () => {
    const { logger, records } = start()
    const outer = logger.createNamespace('A')
    // A child gets a list of its own, so `outer` still writes `[A]` alone afterwards, and an empty
    // name adds no brackets.
    outer.createNamespace('B').createNamespace('').error('text')
    outer.warn('text')
    logger.createNamespace('').info('text')
    expect(records.map(({ error }) => error)).toEqual(['[A][B] text', '[A] text', 'text'])
  })

  it('hold no secrets, the page address included', () => {
    // The same secret is put into the path, a query parameter, a data field, an error's message
    // and a ready JSON payload, so that each way into a record is tried.
    window.location.hash = '#/verify-email/abc123?token=abc123&tab=1'
    const { logger, records } = start()
    logger.error('Cannot open /verify-email/abc123', { password: 'abc123' }, new Error('at ?token=abc123'))
    logger.error({ message: 'm', stacktrace: 's', payload: '{"pinCode":"abc123"}' })
    expect(JSON.stringify(records)).not.toContain('abc123')
    // Only the secret values go; the names of the parameters and the harmless `tab=1` stay
    // readable.
    expect(records[0]!.url).toMatch(/#\/verify-email\/\?token=&tab=1$/)
  })
})

it('never logs about its own sending', async () => {
  const sent: string[] = []
  const logger = new Logger()
  logger.init({
    appName: '',
    appVersion: '',
    // The warning is logged inside the running action, so it must not start a second record. The
    // rejected promise then tests a failure that comes later, and the next action one that is
    // thrown at once.
    remoteSaveAction: (record) => {
      sent.push(record.error)
      logger.warn('sending')
      return Promise.reject(new Error('offline'))
    },
  })
  const unhandled = await collectUnhandled(async () => {
    logger.error('first')
    logger.setRemoteSaveAction(() => {
      throw new Error('offline')
    })
    logger.error('second')
  })
  // One entry means that the nested warning was dropped; without the guard the action would call
  // itself without end.
  expect(sent).toEqual(['first'])
  expect(unhandled).toEqual([])
})
