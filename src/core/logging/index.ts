export { DebugFlag, disableDebug, enableDebug, isDebugEnabled } from './debugFlags'
export { DebugLogger, DebugLoggerError, type DebugLoggerOptions, type DebugTrace } from './DebugLogger'
export { Logger, logger, LoggerNamespace, type LoggerOptions, type LogLikeRecord, type LogRecord } from './Logger'
export type { Printer } from './printer'
