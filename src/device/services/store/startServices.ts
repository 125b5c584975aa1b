import { logger } from '@/core/logging'

/** One that fails does not keep the others from starting. */
export function startServices(services: readonly (() => void)[]): void {
  for (const start of services) {
    try {
      start()
    } catch (error) {
      logger.error('[Phone] A service has failed to start', error)
    }
  }
}
