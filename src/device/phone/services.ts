import { sleep } from '@/core/async'
import { logger } from '@/core/logging'
import { getPhonePlugins, inTime, type IdentityOptions } from '@/device/plugins'

/** Gives the answer of the phone's check: a token when the customer has passed. */
export function verifyAndroidRecaptcha(
  siteKey: string,
  onSuccess: (answer: unknown) => void,
  onFailure: (failure: unknown) => void,
): void {
  const verify = async () => {
    const { captcha } = getPhonePlugins()
    if (!captcha) throw new Error('The phone offers no captcha.')
    return captcha.verify(siteKey)
  }
  verify().then(onSuccess, onFailure)
}

/** Rejects when the phone can't tell. */
export async function isAppInstalled(packageName: string): Promise<boolean> {
  const { appLauncher } = getPhonePlugins()
  if (!appLauncher) throw new Error('The phone does not tell which applications it has.')
  return inTime(appLauncher.canLaunch(packageName)).then(
    () => true,
    () => false,
  )
}

export function initNativeErrorReporting(options: object): void {
  try {
    getPhonePlugins().errorReporting?.init({ ...options, level: 'warning' })
  } catch (error) {
    logger.warn('[ErrorReporting] Failed to start', error)
  }
}

/** Gives a function that ends the watch. */
export function onAppResume(handler: () => void): () => void {
  const listener = () => handler()
  document.addEventListener('resume', listener)
  return () => document.removeEventListener('resume', listener)
}

/**
 * In milliseconds. A phone whose identity check cannot start says so by then, a slow one too. Nobody sees the wait: the
 * screens that do start lie over the page, and it ends with them.
 */
const startLimit = 5_000

/** Opens the screens of the identity check over the application. Rejects when they cannot be opened. */
export async function initSumSub(options: IdentityOptions, onClosed?: () => void): Promise<void> {
  const { identityVerification } = getPhonePlugins()
  if (!identityVerification) throw new Error('The phone offers no identity verification.')
  // It ends when the customer leaves the screens; the caller does not wait for that.
  const check = identityVerification.launch(options)
  await Promise.race([check, sleep(startLimit)])
  check.then(onClosed, (error: unknown) => logger.error('[SumSub] Failed', error))
}
