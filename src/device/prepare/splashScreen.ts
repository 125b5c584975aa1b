import { hideSplashscreen } from '@/device/phone'

const marker = '.native-app-loaded'
const limit = 30_000

/** After a failed start an error page is drawn, or nothing at all: the splash screen must not hide that for ever. */
export function guardSplashScreen(): void {
  const reveal = () => {
    clearTimeout(timer)
    observer.disconnect()
    hideSplashscreen()
  }
  const timer = setTimeout(reveal, limit)
  const observer = new MutationObserver(() => {
    if (document.querySelector(marker)) reveal()
  })
  observer.observe(document.documentElement, { childList: true, subtree: true })
}
