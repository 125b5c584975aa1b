import { ApiIpBlockedError } from '@/api/client'
import { logger } from '@/core/logging'
import { openInSystemBrowser } from '@/device/links'
import { getNativeAppConfig } from '@/device/plugins'

let hasOpened = false

/** The server refuses this IP address: the web site says more about it. Once, for every request fails from then on. */
export function openWebSiteWhenBlocked(error: unknown): void {
  if (hasOpened || !(error instanceof ApiIpBlockedError)) return
  hasOpened = true
  try {
    openInSystemBrowser(getNativeAppConfig().deepLinks.intents.webIntent)
  } catch (failure) {
    logger.warn('[Phone] Failed to open the web site', failure)
  }
}
