import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { getNativeAppConfig, getPhonePlugins } from '@/device/plugins'
import { afterPrefix } from './linkTarget'
import { openInSystemBrowser } from './openDocument'
import { findOwnPage, isPaymentOutcomePage } from './ownAddresses'
import { showInApp } from './showInApp'

let lastParameters = new URLSearchParams()

export function receiveDeepLinks(): void {
  getPhonePlugins().deepLinks?.subscribe(({ url }) => followDeepLink(url))
}

/** A query parameter of the URL that the phone handed over last. */
export function getDeepLinkParameter(name: string): string | null {
  return lastParameters.get(name)
}

/** When a deposit has last gone on in another application. The phone may end this one before the customer is back. */
export const OUTSIDE_DEPOSIT_KEY = 'outsideDepositAt'

function isDepositOutside(): boolean {
  // The phone's clock may have been set back since.
  return Math.abs(Date.now() - Number(localStorageManager.getItem(OUTSIDE_DEPOSIT_KEY))) < 60 * 60_000
}

/** Any application on the phone can send such a URL: it opens a page and does nothing else. */
function followDeepLink(address: string): void {
  const { deepLinks } = getNativeAppConfig()
  const { pushIntent, webIntent } = deepLinks.intents
  const path = findOwnPage(address)
  const firstSegment = /^\/[^/?#]*/.exec(path ?? '')?.[0]
  // The rest of the URL may hold a token that resets a password.
  logger.info('[Deep Link] Opened url', { path: firstSegment ?? 'foreign address' })
  if (path === undefined || firstSegment === undefined) return
  if (isPaymentOutcomePage(path)) {
    // Whoever has paid must not pay again, but how it has ended only the server can say.
    if (/^\/deposit/i.test(path) && isDepositOutside()) showInApp('/depositprocess')
    return
  }

  lastParameters = new URLSearchParams(/\?([^#]*)/.exec(path)?.[1])
  if (!deepLinks.exclude.includes(firstSegment)) {
    showInApp(path)
    return
  }
  showInApp('/')
  try {
    // With the application's own scheme the phone would hand the URL straight back.
    openInSystemBrowser(afterPrefix(address, pushIntent) === undefined ? address : `${webIntent}${path}`)
  } catch (error) {
    logger.warn('[Deep Link] Failed to open outside', error)
  }
}
