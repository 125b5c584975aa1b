import { logger } from '@/core/logging'
import { interceptLinks, receiveDeepLinks } from '@/device/links'
import { limitHttpTime } from '@/device/phone'
import { receivePushes } from '@/device/push'
import { chooseDomainAtStart } from './failover'
import { routeWindowsToPhone } from './routeWindows'
import { guardSplashScreen } from './splashScreen'
import { applyStatusBarHeight } from './statusBarHeight'

const steps: readonly [name: string, run: () => void | Promise<void>][] = [
  // Its time runs from here, also while a later step waits for the network.
  ['splash screen', guardSplashScreen],
  ['HTTP', limitHttpTime],
  ['domains', chooseDomainAtStart],
  ['status bar', applyStatusBarHeight],
  ['windows', routeWindowsToPhone],
  ['links', interceptLinks],
  ['deep links', receiveDeepLinks],
  ['pushes', receivePushes],
]

/** Readies the phone before the application exists. Never rejects: a blank page would be worse than a missing plug-in. */
export async function prepareApp(): Promise<void> {
  for (const [name, run] of steps) {
    try {
      await run()
    } catch (error) {
      logger.error(`[Phone] Failed to prepare: ${name}`, error)
    }
  }
}
