import { afterPrefix, showInApp, toInAppPath } from '@/device/links'
import { getNativeAppConfig } from '@/device/plugins'
import { openWatchedWindow } from './openWatchedWindow'

/** The state services' login, in a window of its own. It ends on a page of the application, which then opens here. */
export function makeEsiaLogin({ url }: { url: string }): { onClose(): void } {
  const watched = openWatchedWindow(url, {
    onStart(address) {
      // Where the back end plays the state services, the login itself lies on the application's origin.
      if (address === url) return
      const rest = afterPrefix(address, getNativeAppConfig().appOrigin)
      if (rest === undefined) return
      watched.close()
      showInApp(toInAppPath(rest))
    },
    onError: () => watched.close(),
  })
  return { onClose: () => watched.close() }
}
