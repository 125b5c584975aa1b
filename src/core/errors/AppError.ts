import { getBootstrapTranslations } from './bootstrapTranslations'
import { AppErrorCode, type ErrorCode } from './ErrorCode'
import { LogLevel } from './LogLevel'
import { toLogData } from './toLogData'

export interface AppErrorOptions {
  /** A message for the customer, or a translation key behind the prefix "BTR_". */
  message?: string | undefined
  code?: ErrorCode | undefined
  /** Extra data for the log. */
  log?: unknown
  /** The customer is not told about this error. */
  silent?: boolean | undefined
  originalError?: Error | undefined
  logLevel?: LogLevel | undefined
  /** Travels with the error into the log record and the console. */
  payload?: unknown
}

/** An error as the log sees it. */
export interface SerializedError {
  name: string
  message: string
  code: string
  meta: Record<string, unknown>
  stack: string | undefined
  silent: boolean
  originalError: { name: string; message: string } | undefined
  payload: unknown
  [more: string]: unknown
}

/**
 * The base of every failure that the application reports.
 * Each class writes its name as a string: the production build renames classes, and log lines begin with the name.
 */
export class AppError extends Error {
  override name = 'AppError'
  code: ErrorCode
  logLevel: LogLevel
  silent: boolean
  payload: unknown
  metaData = new Map<string, unknown>()
  originalError: Error | undefined

  constructor(options: AppErrorOptions = {}) {
    super(options.message || getBootstrapTranslations()['DUV2_TECHNICAL_ERROR'])
    this.code = options.code ?? AppErrorCode.APP_UNEXPECTED_ERROR
    this.logLevel = options.logLevel ?? LogLevel.ERROR
    this.silent = options.silent ?? false
    this.payload = options.payload
    this.originalError = options.originalError
    if (options.log) this.addLogMetaData('log', options.log)
  }

  addLogMetaData(key: string, value: unknown): void {
    this.metaData.set(key, value)
  }

  setLogLevel(level: LogLevel): void {
    this.logLevel = level
  }

  /** Without secrets, so an error may be written as JSON wherever it goes. */
  toJSON(): SerializedError {
    return toLogData(this) as SerializedError
  }

  override toString(): string {
    return `${this.name}: ${this.message}`
  }

  /**
   * For derived classes to extend. It still holds all that callers put into the error: let it leave by `toJSON`.
   * The cause is shortened here and not on its own object, which stays the property of whoever threw it.
   */
  getSerializable(): SerializedError {
    const cause = this.originalError
    return {
      name: this.name,
      message: this.message,
      code: this.code.toString(),
      meta: Object.fromEntries(this.metaData),
      stack: this.stack,
      silent: this.silent,
      originalError: cause && { name: cause.name, message: cause.message },
      payload: this.payload,
    }
  }

  /** A second object for a second caller; meta data, payload and cause are shared. */
  clone(): this {
    const copy = Object.create(Object.getPrototypeOf(this) as object, Object.getOwnPropertyDescriptors(this)) as this
    // The browser keeps an error's stack outside its properties.
    Object.defineProperty(copy, 'stack', { value: this.stack, configurable: true, writable: true })
    return copy
  }
}

export class AppUnexpectedError extends AppError {
  override name = 'AppUnexpectedError'
}
