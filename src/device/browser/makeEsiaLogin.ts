import { afterPrefix, showInApp, toInAppPath } from '@/device/links'
import { getNativeAppConfig } from '@/device/plugins'
import { openWatchedWindow } from './openWatchedWindow'

interface EsiaLoginOptions {
  url: string
  /** The customer has closed the window, or a page could not be loaded. */
  onExit?: () => void
}

/** The state services' login, in a window of its own. It ends on a page of the application, which then opens here. */
export function makeEsiaLogin({ url, onExit }: EsiaLoginOptions): { onClose(): void } {
  const watched = openWatchedWindow(url, {
    onStart(address) {
      // Where the back end plays the state services, the login itself lies on the application's origin.
      if (address === url) return
      const rest = afterPrefix(address, getNativeAppConfig().appOrigin)
      if (rest === undefined) return
      watched.close()
      // That page leads on to the one that is open now, which must not stand in the history twice.
      showInApp(toInAppPath(rest), { replace: true })
    },
    onError() {
      watched.close()
      onExit?.()
    },
    onExit: () => onExit?.(),
  })
  return { onClose: () => watched.close() }
}
