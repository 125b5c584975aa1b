import { AppError, type AppErrorOptions, ErrorCode, toLogData } from '@/core/errors'
import { isFunction } from '@/core/guards'
import { DebugFlag, isDebugEnabled } from './debugFlags'
import { createPrinter, type Printer } from './printer'

export class DebugLoggerError extends AppError {
  override name = 'DebugLoggerError'

  constructor(options: AppErrorOptions) {
    super({ ...options, code: new ErrorCode('DebugError') })
  }
}

/** What the owner of a trace holds. Where debugging is off, it may be one that writes nothing. */
export interface DebugTrace {
  /** A function among the arguments is called for its result, and only when the line is written. */
  log: (...args: unknown[]) => void
  extend: (namespace: string) => DebugTrace
}

const inert: DebugTrace = { log: () => undefined, extend: () => inert }

export interface DebugLoggerOptions {
  instance?: (() => Printer | undefined) | undefined
  namespace?: string | undefined
  debugEnabledKey?: string | undefined
}

interface DebugLoggerFields extends DebugLoggerOptions {
  parent?: DebugLogger | undefined
}

const constructionKey = Symbol('DebugLogger')
const created = new WeakMap<DebugLoggerOptions, DebugTrace>()

/** A developer's trace, written while its switch in local storage is on. The switch is read for each line. */
export class DebugLogger implements DebugTrace {
  readonly instance: (() => Printer | undefined) | undefined
  readonly parent: DebugLogger | undefined
  readonly namespace: string
  readonly debugEnabledKey: string
  private printer: Printer | undefined
  private readonly children = new Map<string, DebugLogger>()

  constructor(key: symbol, { instance, parent, namespace = '', debugEnabledKey }: DebugLoggerFields = {}) {
    if (key !== constructionKey) {
      throw new DebugLoggerError({ message: 'Create new instance with static method "create"' })
    }
    this.instance = isFunction(instance) ? instance : undefined
    this.parent = parent
    this.namespace = namespace
    this.debugEnabledKey = debugEnabledKey ?? DebugFlag.GENERAL
  }

  /** One logger for one options object; without options a new one each time. */
  static create(options: DebugLoggerOptions = {}): DebugTrace {
    try {
      const known = created.get(options)
      if (known) return known
      const { namespace = 'app', debugEnabledKey = DebugFlag.GENERAL } = options
      const instance =
        options.instance ?? (() => (isDebugEnabled(debugEnabledKey) ? createPrinter(namespace) : undefined))
      const logger = new DebugLogger(constructionKey, { instance, namespace, debugEnabledKey })
      created.set(options, logger)
      return logger
    } catch (failure) {
      console.error('Unable to create debug logger instance', toLogData(failure))
      return inert
    }
  }

  /** Only a printer is remembered: a factory that gave none was asked while its switch was off. */
  evaluateInstance(): Printer | undefined {
    return (this.printer ??= this.instance?.())
  }

  log(...args: unknown[]): void {
    if (!isDebugEnabled(this.debugEnabledKey)) return
    this.evaluateInstance()?.(...args.map((arg) => toLogData(isFunction(arg) ? arg() : arg)))
  }

  extend(namespace: string): DebugTrace {
    return isDebugEnabled(this.debugEnabledKey) ? this.extendMemoized(namespace, this) : inert
  }

  extendMemoized(namespace: string, parent: DebugLogger): DebugLogger {
    const known = parent.children.get(namespace)
    if (known) return known
    const child = new DebugLogger(constructionKey, {
      instance: () => parent.evaluateInstance()?.extend(namespace),
      parent,
      namespace,
    })
    parent.children.set(namespace, child)
    return child
  }
}
