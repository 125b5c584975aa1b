import {
  getPhonePlugins,
  type BrowserWindow,
  type BrowserWindowEvent,
  type BrowserWindowHandler,
} from '@/device/plugins'

export interface WindowWatch {
  onStart?(address: string): void
  onStop?(address: string): void
  onError(address: string): void
  /** The customer has closed the window. */
  onExit?(): void
}

export interface WatchedWindow {
  page: BrowserWindow
  /** Closes the window and hears no more of it. */
  close(): void
}

/** A window of the in-app browser without an address bar. Throws when it can't be opened. */
export function openWatchedWindow(address: string, watch: WindowWatch): WatchedWindow {
  const { browser } = getPhonePlugins()
  if (!browser) throw new Error('The phone has no in-app browser. The page stays closed.')
  const page = browser.open(address, '_blank', { addressBar: false })

  const handlers: Record<BrowserWindowEvent, BrowserWindowHandler> = {
    loadstart: ({ url = '' }) => watch.onStart?.(url),
    loadstop: ({ url = '' }) => watch.onStop?.(url),
    loaderror: ({ url = '' }) => watch.onError(url),
    exit() {
      leave()
      watch.onExit?.()
    },
  }
  const events = Object.entries(handlers) as [BrowserWindowEvent, BrowserWindowHandler][]
  const leave = () => events.forEach(([event, handler]) => page.off(event, handler))
  events.forEach(([event, handler]) => page.on(event, handler))

  return {
    page,
    close() {
      leave()
      page.close()
    },
  }
}
