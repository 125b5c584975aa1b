import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import type { PhonePlugins } from '@/device/plugins'
import { standInPhone } from '@/device/testing/standInPhone'
import { getDeepLinkParameter, interceptLinks, openDocument, receiveDeepLinks, provideRouteOpener, setMirrors } from '.'

/**
 * Entries read "_system address" for the phone's browser and "in-app path" for the router. The
 * given plug-ins are spread last, so a test can add deep links or replace the browser.
 */
function phoneWithBrowser(plugins: PhonePlugins = {}) {
  const opened: string[] = []
  const open = (url: string, target: string) => void opened.push(`${target} ${url}`)
  standInPhone({ browser: { open: open as never }, ...plugins })
  provideRouteOpener((path) => opened.push(`in-app ${path}`))
  return opened
}

beforeEach(() => setMirrors(['https://mirror.test']))
// Without this, the opener of one test would go on collecting paths for the next.
afterEach(() => {
  provideRouteOpener(undefined)
  setMirrors([])
})

it.each([
  { address: 'vezadir://rorado/promo?x=1', opens: 'in-app /promo?x=1' },
  { address: 'vezadir://rorado', opens: 'in-app /' },
  { address: 'vezadir://rorado?x=1', opens: 'in-app /?x=1' },
  { address: 'https://w.test/promo', opens: 'in-app /promo' },
  { address: 'https://a.test/#/promo', opens: 'in-app /promo' },
  { address: 'https://mirror.test/promo', opens: 'in-app /promo' },
  { address: 'https://a.test/promo', isBlank: true, opens: '_system https://a.test/promo' },
  { address: 'https://a.test.evil.example/promo', opens: '_system https://a.test.evil.example/promo' },
  { address: 'https://a.test@evil.example/', opens: '_system https://a.test@evil.example/' },
  { address: 'https://a.test/rules.pdf', opens: '_system https://a.test/rules.pdf' },
  { address: '/rules.pdf?v=2', opens: '_system https://a.test/rules.pdf?v=2' },
  { address: '//cdn.test/x.js', opens: '_system https://cdn.test/x.js' },
  { address: 'otpauth://totp/x?secret=y', opens: '_system otpauth://totp/x?secret=y' },
  { address: '/promo', opens: 'in-app /promo' },
  { address: '/#/promo/offers', opens: 'in-app /promo/offers' },
  { address: 'promo/offers', opens: 'in-app /promo/offers' },
  { address: '../promo?x=1#terms', opens: 'in-app /promo?x=1#terms' },
  { address: 'rules.pdf', opens: '_system https://a.test/rules.pdf' },
  { address: String.raw`\\evil.example/x`, opens: '_system https://evil.example/x' },
  { address: String.raw`/\evil.example`, opens: '_system https://evil.example/' },
  { address: '//', opens: undefined, isTaken: true },
  { address: 'javascript:alert(1)//.pdf', opens: undefined, isTaken: true },
  { address: ' java\nscript:alert(1)', opens: undefined, isTaken: true },
  { address: 'data:text/html,x', opens: undefined, isTaken: true },
  { address: '#/promo', opens: undefined, isTaken: false },
  { address: 'mailto:x@y.z', opens: undefined, isTaken: false },
  { address: '', opens: undefined, isTaken: false },
])('$address (new window: $isBlank) opens $opens', ({ address, isBlank, opens, isTaken = true }) => {
  const opened = phoneWithBrowser()
  // `preventDefault` has no effect on an event that can't be cancelled, and `defaultPrevented`
  // would then stay false in every case.
  const event = new Event('click', { cancelable: true })
  openDocument(address, event, isBlank)
  expect(opened).toEqual(opens === undefined ? [] : [opens])
  expect(event.defaultPrevented).toBe(isTaken)
})

it('takes no address for its own when a setting is empty', () => {
  const opened = phoneWithBrowser()
  // The setting is read anew for each link, so changing it after the phone is set up still counts.
  // Every string starts with an empty one, which is why `afterPrefix` turns an empty prefix away
  // first.
  window.NativeApp!.config.appOrigin = ''
  openDocument('https://b.test/promo')
  expect(opened).toEqual(['_system https://b.test/promo'])
})

it('opens one thing for one tap, and again for the next tap', () => {
  // An address is forgotten in a zero-delay timer. Fake timers keep the first two calls within one
  // turn until `runAllTimers` ends it.
  vi.useFakeTimers()
  const opened = phoneWithBrowser()
  openDocument('https://b.test/')
  openDocument('https://b.test/', undefined, true)
  vi.runAllTimers()
  openDocument('https://b.test/')
  // The second call is dropped although it asks for a new window, because only the address is
  // remembered. The first and the third remain.
  expect(opened).toHaveLength(2)
})

it('follows a tap anywhere inside a link, unless a handler has taken it', () => {
  const opened = phoneWithBrowser()
  interceptLinks()
  document.body.innerHTML = `
    <a href="/one"><b id="one">1</b></a>
    <a href="https://a.test/two" target="_blank" id="two">2</a>
    <a href="/three" id="three">3</a>
    <a id="none">4</a>`
  const tap = (id: string) => document.getElementById(id)!.click()
  // This listener sits on the link itself and runs before the one on the document, which then
  // finds the event already prevented.
  document.getElementById('three')!.addEventListener('click', (event) => event.preventDefault())
  ;['one', 'two', 'three', 'none'].forEach(tap)
  // The tap on "one" lands on the inner element and climbs to its link. "none" has no `href`, so
  // no link is found for it.
  expect(opened).toEqual(['in-app /one', '_system https://a.test/two'])
})

// Exclusion compares the whole first segment: "/blog" leaves the application, "/blogger" does not.
// An excluded page first brings up the home page, then the browser, hence two entries in that
// order. "/DepositOk2" opens nothing only as long as no outside deposit from the last hour is
// stored; otherwise "/depositprocess" would open.
it.each([
  { url: 'https://w.test/referral-registration?reftag=7', opens: ['in-app /referral-registration?reftag=7'] },
  { url: 'https://w.test', opens: ['in-app /'] },
  { url: 'https://w.test/blog/news?x=1', opens: ['in-app /', '_system https://w.test/blog/news?x=1'] },
  // Its own scheme would come straight back to the application.
  { url: 'vezadir://rorado/blog/news', opens: ['in-app /', '_system https://w.test/blog/news'] },
  { url: 'https://w.test/blogger', opens: ['in-app /blogger'] },
  { url: 'https://mirror.test/promo', opens: ['in-app /promo'] },
  { url: 'https://evil.example/promo', opens: [] },
  // Anybody could tell the customer that money has come.
  { url: 'https://w.test/#/DepositOk2', opens: [] },
  { url: 'vezadir://rorado/withdrawalok', opens: [] },
  { url: 'vezadir://rorado/depo\tsitok', opens: [] },
  { url: 'https://w.test/deposits', opens: ['in-app /deposits'] },
  { url: 'vezadir://roradox/promo', opens: [] },
])('the phone hands over $url: $opens', ({ url, opens }) => {
  const info = vi.spyOn(logger, 'info').mockImplementation(() => {})
  const opened = phoneWithBrowser({ deepLinks: { subscribe: (on) => on({ url }) } })
  receiveDeepLinks()
  expect(opened).toEqual(opens)
  // Foreign addresses are logged too, since the entry is written before they are turned away.
  expect(info).toHaveBeenCalledWith('[Deep Link] Opened url', expect.anything())
})

it('keeps the tokens of a deep link out of the log', () => {
  const info = vi.spyOn(logger, 'info').mockImplementation(() => {})
  const url = 'https://w.test/pwdreset/secret-uid/x@y.z?token=secret&qtag=q7'
  phoneWithBrowser({ deepLinks: { subscribe: (on) => on({ url }) } })
  receiveDeepLinks()
  expect(JSON.stringify(info.mock.calls)).toContain('/pwdreset')
  expect(JSON.stringify(info.mock.calls)).not.toMatch(/secret|x@y/)
  // The log gets the first segment alone, but the query is kept whole for the page that asks for a
  // parameter.
  expect(getDeepLinkParameter('qtag')).toBe('q7')
})

it('keeps the page of a link that comes before the router for the router to begin with', () => {
  phoneWithBrowser({ deepLinks: { subscribe: (on) => on({ url: 'https://w.test/promo?x=1' }) } })
  // This must follow `phoneWithBrowser`, which provides an opener of its own, and precede the deep
  // link.
  provideRouteOpener(undefined)
  vi.spyOn(logger, 'info').mockImplementation(() => {})
  receiveDeepLinks()
  expect(location.hash).toBe('#/promo?x=1')
})
