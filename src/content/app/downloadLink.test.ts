/*
 * Pins down how a download address is built: the fallback path, the way the locale is joined on,
 * and the addresses that give no link.
 */
import { expect, it } from 'vitest'
import { toDownloadLink } from './downloadLink'

// Plain http passes for the loopback host but not for another one, and an address starting with
// two slashes does not count as a path of the server.
it.each([
  { configured: 'https://files.test/a.apk', locale: 'hi', link: 'https://files.test/a.apk?l=hi' },
  { configured: 'https://files.test/a.apk', locale: '', link: 'https://files.test/a.apk' },
  { configured: 'https://files.test/get?v=2', locale: 'hi', link: 'https://files.test/get?v=2&l=hi' },
  { configured: '', locale: 'pt', link: '/app?l=pt' },
  { configured: null, locale: undefined, link: '/app' },
  { configured: 'http://127.0.0.1:8080/a.apk', locale: undefined, link: 'http://127.0.0.1:8080/a.apk' },
  { configured: 'http://files.test/a.apk', locale: 'hi', link: undefined },
  { configured: '//files.test/a.apk', locale: 'hi', link: undefined },
  { configured: 'javascript:alert(1)', locale: 'hi', link: undefined },
])('$configured in $locale is fetched from $link', ({ configured, locale, link }) => {
  expect(toDownloadLink(configured, locale)).toBe(link)
})
