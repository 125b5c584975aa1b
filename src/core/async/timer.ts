import { isPrerendering } from '@/core/env'
import { logger } from '@/core/logging'

/**
 * Timeouts and intervals of the features. They stay silent while the page is prerendered for search engines: the
 * snapshot must not change under the reader's eyes. An id of 0 means that nothing was started.
 */
export class Timer {
  static setTimeout(callback: () => void, ms: number): number {
    return start('timeout', () => window.setTimeout(callback, ms))
  }

  static setInterval(callback: () => void, ms: number): number {
    return start('interval', () => window.setInterval(callback, ms))
  }

  static clearTimeout(id: number): void {
    if (!isPrerendering()) window.clearTimeout(id)
  }

  static clearInterval(id: number): void {
    if (!isPrerendering()) window.clearInterval(id)
  }
}

function start(kind: 'timeout' | 'interval', startPlatformTimer: () => number): number {
  if (isPrerendering()) return 0
  try {
    return startPlatformTimer()
  } catch (failure) {
    logger.error(`Failed to create ${kind}`, failure)
    return 0
  }
}
