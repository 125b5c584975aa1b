import { logger } from '@/core/logging'

export type LogOnce = (message: string, details: Record<string, string>) => void

/** A form checks all its fields at every key, and would send the same fault to the server's log each time. */
export function createLogOnce(): LogOnce {
  const logged = new Set<string>()
  return (message, details) => {
    const record = JSON.stringify([message, details])
    if (logged.has(record)) return
    logged.add(record)
    logger.error(message, details)
  }
}
