import { getPhonePlugins } from '@/device/plugins'

/** A web view opens no windows: they come to the in-app browser, or with the target "_system" to the phone's own. */
export function routeWindowsToPhone(): void {
  const openInWebView = window.open.bind(window)
  window.open = (address, target, features) => {
    const { browser } = getPhonePlugins()
    if (!browser) return openInWebView(address, target, features)
    // Callers hold it, close it or hand it on; none reads the page in it.
    return browser.open(String(address ?? ''), target === '_system' ? '_system' : '_blank') as unknown as Window
  }
}
