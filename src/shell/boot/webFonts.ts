import { getNativeAppConfig } from '@/device/plugins'

const families = [
  'Roboto+Condensed:wght@700',
  'Roboto:ital,wght@0,300;0,400;0,500;0,700;1,400',
  'Mulish:wght@400;700;900',
]

/** The page has its own faces of the main font; the service adds the rest. Without a URL nothing is asked. */
export function linkWebFonts(): void {
  const { webFontUrl } = getNativeAppConfig()
  if (!webFontUrl) return
  const link = document.createElement('link')
  link.rel = 'stylesheet'
  link.type = 'text/css'
  link.crossOrigin = 'anonymous'
  link.href = `${webFontUrl}?${families.map((family) => `family=${family}`).join('&')}&display=swap`
  document.head.append(link)
}
