import { logger } from '@/core/logging'
import { getNativeAppConfig } from '@/device/plugins'
import { loadScript } from './loadScript'

declare global {
  interface Window {
    dataLayer?: object[]
  }
}

/** A build without the URL of the tag manager's script collects nothing for it. */
export class GoogleTagManager {
  private static instance: GoogleTagManager | undefined
  private counterId: string | undefined

  static getInstance(): GoogleTagManager {
    GoogleTagManager.instance ??= new GoogleTagManager()
    return GoogleTagManager.instance
  }

  /** Only the first id counts. */
  setCounterId(id: string): void {
    const { tagManagerScriptUrl } = getNativeAppConfig().analytics
    if (this.counterId !== undefined || !id || !tagManagerScriptUrl) return
    this.counterId = id
    this.append({ 'gtm.start': Date.now(), event: 'gtm.js' })
    const address = new URL(tagManagerScriptUrl)
    address.searchParams.set('id', id)
    loadScript(address.href).catch((error: unknown) => logger.warn('[Analytics] No tag manager', error))
  }

  push(event: string, payload: object): void {
    if (getNativeAppConfig().analytics.tagManagerScriptUrl) this.append({ event, [event]: payload })
  }

  /** The script takes over what waits in the layer when it comes. */
  private append(entry: object): void {
    window.dataLayer ??= []
    window.dataLayer.push(entry)
  }
}
