export { DebugFlag, disableDebug, enableDebug, isDebugEnabled } from './debugFlags'
export { DebugLogger, DebugLoggerError } from './DebugLogger'
export { Logger, logger, LoggerNamespace, type LoggerOptions, type LogRecord } from './Logger'
export type { Printer } from './printer'
