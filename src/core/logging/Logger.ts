/*
 * Turns whatever callers log into a text, a stack and a payload, sends them as a record and writes
 * them to the console where that is allowed. The level methods of both classes end in `sendLog`,
 * which settles the level, has the input described, puts the namespaces in front and then decides
 * on each output separately. A logger holds the options and the mark that it is sending; its
 * namespaces hold only their names and share it. `init` should come first, since each line before
 * it brings a warning.
 */
import { AppError, LogLevel, toError, toLogData, toLogText } from '@/core/errors'
import { isError, isNil, isObject, isOptionalString, isString } from '@/core/guards'

/** One line of the log as the server takes it. */
export interface LogRecord {
  appName: string
  appVersion: string
  level: LogLevel
  /**
   * Sent as 0, like the column and `ts`, and `file` as an empty string: the logger fills them only
   * to complete the record.
   */
  line: number
  column: number
  /**
   * The text of the line at every level, INFO and DEBUG included, with its namespaces in front.
   */
  error: string
  file: string
  url: string
  ts: number
  stacktrace: string
  payload: string
}

export interface LoggerOptions {
  appName: string
  appVersion: string
  /** Sends a record to the server; it deals with its own failures. */
  remoteSaveAction?: ((record: LogRecord) => Promise<unknown>) | undefined
  /** The lowest level that is sent; all are when it is absent. */
  remoteSaveActionLogLevel?: LogLevel | undefined
  /**
   * Asked anew for each line, but only when there is an action to send with; without one the
   * console is written in any case. Absent means no.
   */
  isConsoleOutputAllowed?: (() => boolean) | undefined
}

/** What handlers of unhandled failures log: they know a message and a stack but may have no error. */
export interface LogLikeRecord {
  message: string
  stacktrace: string
  payload?: string | undefined
}

/**
 * What the describing functions hand to `sendLog`. Text and stack are still raw and pass through
 * `toLogText` there, while the payload goes into the record as it stands.
 */
interface LogLine {
  text: string
  stack: string
  /** JSON that may leave the page. */
  payload: string
  /**
   * Only for the console, and raw until `sendLog` passes it through `toLogData`.
   */
  consoleExtra: unknown
}

/**
 * The order is the ranking, lowest first: `isLoggableLevel` compares positions in this list.
 */
const levels: readonly string[] = [LogLevel.DEBUG, LogLevel.INFO, LogLevel.WARN, LogLevel.ERROR]

function isLogLikeRecord(value: unknown): value is LogLikeRecord {
  return (
    isObject(value) && isString(value['message']) && isString(value['stacktrace']) && isOptionalString(value['payload'])
  )
}

/** Nobody's fault, whoever logs it: so ends a refresh that a login or logout overtakes. */
const isForDevelopers = (value: unknown) => value instanceof AppError && value.logLevel === LogLevel.DEBUG

const nameAndMessage = (error: Error): string => `${error.name}: ${error.message}`
/**
 * `JSON.stringify` gives undefined for a value that JSON cannot express, such as undefined itself;
 * the record needs a string.
 */
const toJson = (data: unknown): string => JSON.stringify(toLogData(data)) ?? ''

/**
 * The extra may be an error or data. A cause is described last, so its stack replaces that of an
 * error given as the extra, while the text keeps the lines of both.
 */
function describeText(text: string, extra: unknown, cause: unknown): LogLine {
  const line = { text, stack: '', payload: '', consoleExtra: extra }
  if (isError(extra)) {
    line.stack = extra.stack ?? ''
    // An `AppError` brings its message along in the payload; a plain error leaves the payload
    // empty, so its name and message must go into the text.
    if (extra instanceof AppError) line.payload = toJson(extra)
    else line.text += `\n${nameAndMessage(extra)}`
  } else if (!isNil(extra)) {
    line.payload = toJson(extra)
  }
  if (!isNil(cause)) {
    const error = toError(cause)
    line.stack = error.stack ?? ''
    line.text += `\n${nameAndMessage(error)}`
  }
  return line
}

function describeError(error: Error, extra: unknown): LogLine {
  const line = { text: nameAndMessage(error), stack: error.stack ?? '', payload: '', consoleExtra: extra }
  if (error instanceof AppError) {
    // Both stand in the record already.
    const { stack: _stack, message: _message, ...data } = error.toJSON()
    return { ...line, payload: JSON.stringify(data), consoleExtra: extra ?? error.payload }
  }
  // Only enumerable fields are taken, so a plain `TypeError` gives `{}`, while fields that a
  // library has set on its error are kept.
  return { ...line, payload: toJson(extra ?? Object.fromEntries(Object.entries(error))) }
}

/**
 * Errors are tested before log-like records, because an error that also has a `stacktrace` string
 * would match both. The cause counts only beside a text. Any other input, such as 42, leaves text,
 * stack and payload empty.
 */
function describeInput(input: unknown, extra: unknown, cause: unknown): LogLine {
  if (isString(input)) return describeText(input, extra, cause)
  if (isError(input)) return describeError(input, extra)
  if (isLogLikeRecord(input)) {
    const { message, stacktrace, payload = '' } = input
    return { text: message, stack: stacktrace, payload: toLogText(payload), consoleExtra: extra ?? input.payload }
  }
  return { text: '', stack: '', payload: '', consoleExtra: extra }
}

/**
 * Where there is no window, reading the address throws, and the record goes out without it.
 */
function getPageAddress(): string {
  try {
    return toLogText(window.location.href)
  } catch {
    return ''
  }
}

export class Logger {
  private options: LoggerOptions = { appName: '', appVersion: '', remoteSaveActionLogLevel: LogLevel.DEBUG }
  private loaded = false
  private isSending = false

  /**
   * The threshold must be looked up first: an unknown name has position -1, which every level
   * would reach. With WARN at position 2, ERROR at 3 passes and INFO at 1 does not.
   */
  static isLoggableLevel(level: LogLevel, threshold?: string): boolean {
    return threshold === undefined || (levels.includes(threshold) && levels.indexOf(level) >= levels.indexOf(threshold))
  }

  static consoleLog(level: LogLevel, text: string, stack: string, extra?: unknown): void {
    // An absent extra is left out altogether, or the console would print the word undefined behind
    // each line.
    const entry = [stack ? `${text}\n[Stacktrace]: ${stack}` : text, ...(extra === undefined ? [] : [extra])]
    if (level === LogLevel.INFO) console.info(...entry)
    else if (level === LogLevel.WARN) console.warn(...entry)
    else if (level === LogLevel.DEBUG) console.debug(...entry)
    else if (level === LogLevel.ERROR) console.error(...entry)
  }

  init(options: LoggerOptions): void {
    // Replaces the options as a whole, defaults included; without a threshold in the new ones
    // every level is sent.
    this.options = options
    this.loaded = true
  }

  setRemoteSaveAction(action: LoggerOptions['remoteSaveAction']): void {
    // Makes a copy, so the object that the caller gave to `init` stays as it was. It does not
    // count as set-up: the warning goes on until `init`.
    this.options = { ...this.options, remoteSaveAction: action }
  }

  sendLog(
    called: LogLevel,
    input: unknown,
    extra?: unknown,
    cause?: unknown,
    namespaces: readonly string[] = [],
  ): void {
    // One such error in any of the three places is enough. The level is lowered before the
    // threshold and the console channel are chosen, so both follow it.
    const level = [input, extra, cause].some(isForDevelopers) ? LogLevel.DEBUG : called
    if (!this.loaded) {
      console.warn('LOGGING CALLED WITH DEFAULT PARAMETERS! To setup logger please call logger.init() action!')
    }
    const { remoteSaveAction, remoteSaveActionLogLevel, isConsoleOutputAllowed } = this.options
    const line = describeInput(input, extra, cause)
    const prefix = namespaces.length > 0 ? `${namespaces.map((name) => `[${name}]`).join('')} ` : ''
    const text = prefix + toLogText(line.text)
    const stack = toLogText(line.stack)

    if (remoteSaveAction && Logger.isLoggableLevel(level, remoteSaveActionLogLevel)) {
      const { appName, appVersion } = this.options
      this.send(remoteSaveAction, {
        appName,
        appVersion,
        level,
        line: 0,
        column: 0,
        error: text,
        file: '',
        url: getPageAddress(),
        ts: 0,
        stacktrace: stack,
        payload: line.payload,
      })
    }
    // Independent of the threshold: a line too low to be sent can still be printed.
    if (!remoteSaveAction || isConsoleOutputAllowed?.()) {
      Logger.consoleLog(level, text, stack, toLogData(line.consoleExtra))
    }
  }

  info(input: unknown, extra?: unknown, cause?: unknown): void {
    this.sendLog(LogLevel.INFO, input, extra, cause)
  }

  debug(input: unknown, extra?: unknown, cause?: unknown): void {
    this.sendLog(LogLevel.DEBUG, input, extra, cause)
  }

  warn(input: unknown, extra?: unknown, cause?: unknown): void {
    this.sendLog(LogLevel.WARN, input, extra, cause)
  }

  error(input: unknown, extra?: unknown, cause?: unknown): void {
    this.sendLog(LogLevel.ERROR, input, extra, cause)
  }

  createNamespace(name: string): LoggerNamespace {
    return new LoggerNamespace(this, name ? [name] : [])
  }

  /**
   * The log must not feed itself: what is logged while a record goes out is not sent, and a failure to send ends here,
   * since the handler of unhandled failures would log it.
   */
  private send(action: NonNullable<LoggerOptions['remoteSaveAction']>, record: LogRecord): void {
    // Reached when the action itself logs before it returns; sending that line would call the
    // action again, and so on without end.
    if (this.isSending) return
    this.isSending = true
    try {
      // Handles a promise that is rejected later, which the surrounding try cannot see; the try
      // handles an action that throws at once.
      action(record).catch(() => undefined)
    } catch {
      // As above.
    } finally {
      // Must also run after a throw, or this logger would never send again.
      this.isSending = false
    }
  }
}

/** Writes to its logger with the names of one area in front of each line. */
export class LoggerNamespace {
  /**
   * Holds the logger and none of its options, so a later `init` or `setRemoteSaveAction` also
   * applies to namespaces made before.
   */
  constructor(
    private readonly logger: Logger,
    private readonly namespaces: readonly string[],
  ) {}

  info(input: unknown, extra?: unknown, cause?: unknown): void {
    this.logger.sendLog(LogLevel.INFO, input, extra, cause, this.namespaces)
  }

  debug(input: unknown, extra?: unknown, cause?: unknown): void {
    this.logger.sendLog(LogLevel.DEBUG, input, extra, cause, this.namespaces)
  }

  warn(input: unknown, extra?: unknown, cause?: unknown): void {
    this.logger.sendLog(LogLevel.WARN, input, extra, cause, this.namespaces)
  }

  error(input: unknown, extra?: unknown, cause?: unknown): void {
    this.logger.sendLog(LogLevel.ERROR, input, extra, cause, this.namespaces)
  }

  createNamespace(name: string): LoggerNamespace {
    // Builds a new list, so the parent's prefix does not change: `B` made from `A` writes
    // `[A][B]`. An empty name adds nothing and can share the list, which nobody changes.
    return new LoggerNamespace(this.logger, name ? [...this.namespaces, name] : this.namespaces)
  }
}

export const logger = new Logger()
