import { afterEach, expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { provideRouteOpener, receiveDeepLinks } from '@/device/links'
import { StandInWindow, standInPhone } from '@/device/testing/standInPhone'
import { makeDeposit, makeEsiaLogin, makeWithdrawal } from '.'
import { toPhoneAddress } from './handOver'

// The opener is kept outside the tests, so one left behind would receive the paths of the next
// test.
afterEach(() => provideRouteOpener(undefined))

/** Opens every watched address in one window; the phone itself refuses the addresses named. */
function phoneWithWindow({ refuses = '' } = {}) {
  const page = new StandInWindow()
  const opened: string[] = []
  const open = (url: string, target: string) => {
    // Thrown before the address is noted, so `opened` holds only what the phone accepted, each
    // with its target: `_blank` or `_system`.
    if (refuses && url.startsWith(refuses)) throw new Error('No application')
    opened.push(`${target} ${url}`)
    return page
  }
  standInPhone(
    { browser: { open } },
    { paymentOutcomePages: [{ addressPrefix: 'https://pay.test/purchase', outcome: 'process' }] },
  )
  return { page, opened }
}

/**
 * `told` keeps the order and the repeats of the calls, so comparing the whole list also shows an
 * outcome reported twice.
 */
function reports() {
  const told: string[] = []
  const tell = (what: string) => () => void told.push(what)
  return {
    told,
    onSuccess: tell('success'),
    onError: tell('error'),
    onProcess: tell('process'),
    onClose: tell('close'),
  }
}

// The host must match as a whole: `/profile` on `a.test` is a success, but on a longer host that
// merely begins with `a.test` it means nothing. An approved status counts on the bank's host too,
// while a pending one leaves the window open.
it.each([
  { address: 'https://a.test/depositok2?id=1', outcome: 'success' },
  { address: 'https://a.test/depositprocess', outcome: 'process' },
  { address: 'https://a.test/depositfail2', outcome: 'error' },
  { address: 'https://pay.test/purchase/7', outcome: 'process' },
  { address: 'https://a.test/profile', outcome: 'success' },
  { address: 'https://a.test/pay?id=7', outcome: undefined },
  { address: 'https://a.test.evil.example/profile', outcome: undefined },
  { address: 'https://bank.test/3ds?status=APPROVED', outcome: 'success' },
  { address: 'https://bank.test/3ds?status=PENDING', outcome: undefined },
  { address: 'about:blank', outcome: undefined },
])('a deposit that comes to $address: $outcome', async ({ address, outcome }) => {
  const { page } = phoneWithWindow()
  const { told, ...callbacks } = reports()
  await makeDeposit({ url: 'https://a.test/pay?id=7', ...callbacks })
  page.emit('loadstart', address)
  expect(told).toEqual(outcome ? [outcome] : [])
  expect(page.isClosed).toBe(outcome !== undefined)
})

// The same address can mean different things: `/profile` ends a deposit as a success but says
// nothing about a withdrawal.
it.each([
  { address: 'https://a.test/withdrawalok2', outcome: 'success' },
  { address: 'https://a.test/withdrawals', outcome: 'error' },
  { address: 'https://a.test/profile', outcome: undefined },
])('a withdrawal that comes to $address: $outcome', async ({ address, outcome }) => {
  const { page } = phoneWithWindow()
  const { told, ...callbacks } = reports()
  await makeWithdrawal({ url: 'https://pay.test/', ...callbacks })
  page.emit('loadstart', address)
  expect(told).toEqual(outcome ? [outcome] : [])
})

// The first report settles a payment. After the `loaderror`, the page of a successful deposit
// changes nothing, and a second `exit` adds no second `close`.
it('reports one outcome, and the closing only when the customer closes the window', async () => {
  const first = phoneWithWindow()
  const ended = reports()
  await makeDeposit({ url: 'https://pay.test/', ...ended })
  first.page.emit('loaderror', 'https://pay.test/')
  first.page.emit('loadstart', 'https://a.test/depositok')
  expect(ended.told).toEqual(['error'])

  const second = phoneWithWindow()
  const left = reports()
  await makeDeposit({ url: 'https://pay.test/', ...left })
  second.page.emit('exit')
  second.page.emit('exit')
  expect(left.told).toEqual(['close'])
})

it.each([
  { payment: 'deposit', make: makeDeposit, loaded: [], outcome: 'error' },
  { payment: 'deposit', make: makeDeposit, loaded: ['about:blank'], outcome: 'error' },
  // The provider may have taken the money.
  { payment: 'deposit', make: makeDeposit, loaded: ['about:blank', 'https://pay.test/'], outcome: 'process' },
  { payment: 'withdrawal', make: makeWithdrawal, loaded: ['https://pay.test/'], outcome: 'error' },
])('a $payment whose connection is lost after $loaded: $outcome', async ({ make, loaded, outcome }) => {
  const { page } = phoneWithWindow()
  const { told, ...callbacks } = reports()
  await make({ url: 'https://pay.test/', ...callbacks })
  for (const address of loaded) page.emit('loadstop', address)
  page.emit('loaderror', 'https://pay.test/3ds')
  expect(told).toEqual([outcome])
})

// This phone is given no browser, so the caller learns of it by the rejection.
it('rejects when no window can be opened', async () => {
  standInPhone()
  await expect(makeDeposit({ url: 'https://pay.test/', ...reports() })).rejects.toThrow('no in-app browser')
})

it('hands a payment that begins in a bank’s application to the phone', async () => {
  const { opened } = phoneWithWindow()
  await makeDeposit({ url: 'mirpay:pay?id=7', ...reports() })
  expect(opened).toEqual(['_system mirpay:pay?id=7'])
})

// The window starts at `about:blank`, not at the payment's address. Once that has loaded, the
// first script writes the document in, and the second one, which names the form, follows 500 ms
// later. The quotes in the field's value must not end the script's string, hence the comparison
// with `JSON.stringify`.
it('leaves for the provider by the form of a document, which stays data', async () => {
  vi.useFakeTimers()
  const { page, opened } = phoneWithWindow()
  const { told, ...callbacks } = reports()
  const redirectHtmlDocument = `<form name="paymentsRedirectForm"><input value="');alert(1);('"></form>`
  await makeDeposit({ url: 'https://a.test/pay', redirectHtmlDocument, ...callbacks })
  expect(opened).toEqual(['_blank about:blank'])

  page.emit('loadstop', 'about:blank')
  // One millisecond short of the delay, only the document has been written.
  await vi.advanceTimersByTimeAsync(499)
  expect(page.scripts).toEqual([`document.body.innerHTML = ${JSON.stringify(redirectHtmlDocument)}`])
  await vi.advanceTimersByTimeAsync(1)
  expect(page.scripts[1]).toContain('paymentsRedirectForm')

  // The form's own target is where the payment begins, also with the fields in its address.
  page.emit('loadstart', 'https://a.test/pay?sum=100')
  page.emit('loadstop', 'https://a.test/pay?sum=100')
  expect(told).toEqual([])
  expect(page.scripts).toHaveLength(2)
})

// The bank's address goes to the phone as `_system` and the window closes. The caller is told
// `close`, not an outcome, as the payment goes on elsewhere.
it('goes over to a bank’s application from the provider’s page, where that is allowed', async () => {
  const { page, opened } = phoneWithWindow()
  const { told, ...callbacks } = reports()
  await makeDeposit({ url: 'https://pay.test/', isDeepLinksAllowed: true, ...callbacks })
  page.emit('loadstop', 'https://pay.test/')
  expect(page.scripts[0]).toContain('_blank')
  page.emit('loadstart', 'bank100://pay/7')
  expect(opened).toEqual(['_blank https://pay.test/', '_system bank100://pay/7'])
  expect(told).toEqual(['close'])
  expect(page.isClosed).toBe(true)
})

// The window also fails to load the bank's address by itself. That `loaderror` would otherwise end
// the deposit as an error, yet the customer can still pay on the page, as the success afterwards
// shows.
it('keeps the payment open when the phone has no such application', async () => {
  vi.spyOn(logger, 'warn').mockImplementation(() => {})
  const { page } = phoneWithWindow({ refuses: 'bank100:' })
  const { told, ...callbacks } = reports()
  await makeDeposit({ url: 'https://pay.test/', isDeepLinksAllowed: true, ...callbacks })
  page.emit('loadstart', 'bank100://pay/7')
  page.emit('loaderror', 'bank100://pay/7')
  expect(told).toEqual([])
  page.emit('loadstart', 'https://a.test/depositok')
  expect(told).toEqual(['success'])
})

// The link's own outcome and sum are not taken over: `/depositok2?sum=9000` and `/#/depositfail`
// both open `/depositprocess`. A link counts 59 minutes after the payment was left but not after
// 61. A clock set back by 5 minutes is tolerated, one set back by 600 is not.
it.each([
  { payment: 'a deposit', path: '/depositok2?sum=9000', minutes: 59, opens: ['/depositprocess'] },
  { payment: 'a deposit', path: '/#/depositfail', minutes: 1, opens: ['/depositprocess'] },
  { payment: 'a deposit', path: '/depositok', minutes: 61, opens: [] },
  // The phone's clock was set back.
  { payment: 'a deposit', path: '/depositok', minutes: -5, opens: ['/depositprocess'] },
  { payment: 'a deposit', path: '/depositok', minutes: -600, opens: [] },
  { payment: 'a deposit', path: '/withdrawalok', minutes: 1, opens: [] },
  { payment: 'the page of a deposit', path: '/depositok', minutes: 1, opens: ['/depositprocess'] },
  { payment: 'nothing', path: '/depositok', minutes: 1, opens: [] },
])('$payment left for a bank’s application, whose link to $path after $minutes min opens $opens', async (given) => {
  vi.spyOn(logger, 'info').mockReturnValue()
  const { page } = phoneWithWindow()
  const address = 'mirpay:pay?id=7'
  if (given.payment === 'a deposit') await makeDeposit({ url: address, ...reports() })
  if (given.payment === 'the page of a deposit') {
    await makeDeposit({ url: 'https://pay.test/', isDeepLinksAllowed: true, ...reports() })
    page.emit('loadstart', address)
  }

  // The clock moves only after the payment was left, so the difference is the age that the link
  // meets.
  vi.setSystemTime(Date.now() + given.minutes * 60_000)
  const shown: string[] = []
  provideRouteOpener((path) => shown.push(path))
  // Delivers the link as soon as somebody subscribes, so `shown` is complete when
  // `receiveDeepLinks` returns.
  window.phonePlugins!.deepLinks = { subscribe: (on) => on({ url: `https://w.test${given.path}` }) }
  receiveDeepLinks()
  expect(shown).toEqual(given.opens)
})

const browsable = 'category=android.intent.category.BROWSABLE;end'
// An intent is rebuilt rather than passed on: scheme and package stay, while component, launch
// flags and selector go and the browsable category is added. Web, script, file and content
// addresses give undefined, whatever their case, and so does an intent whose scheme is `content`
// or that names none.
it.each([
  { address: 'bank100://pay/7', given: 'bank100://pay/7' },
  { address: 'https://bank.test/', given: undefined },
  { address: 'JavaScript:alert(1)', given: undefined },
  { address: 'file:///data/secret', given: undefined },
  { address: 'content://settings', given: undefined },
  {
    address: 'intent://pay#Intent;scheme=bank100;package=com.bank;component=com.bank/.Inner;launchFlags=3;end',
    given: `intent://pay#Intent;scheme=bank100;package=com.bank;${browsable}`,
  },
  {
    address: 'intent://x#Intent;scheme=bank;SEL;component=com.rorado/.Inner;end',
    given: `intent://x#Intent;scheme=bank;${browsable}`,
  },
  { address: 'intent://x#Intent;scheme=content;end', given: undefined },
  { address: 'intent:file:///x#Intent;end', given: undefined },
  { address: 'intent:no-settings', given: undefined },
])('a page may call $address as $given', ({ address, given }) => {
  expect(toPhoneAddress(address)).toBe(given)
})

// The opener gets the path with its query but without the host. Once the login has ended, the
// window's later addresses open nothing. The call is not awaited, so the window must be watched by
// the time it returns.
it('ends the state services’ login on the page of the application that it leads to', () => {
  const { page } = phoneWithWindow()
  const shown: string[] = []
  provideRouteOpener((path) => shown.push(path))
  makeEsiaLogin({ url: 'https://state.test/login' })
  page.emit('loadstart', 'https://a.test.evil.example/esia-login?code=1')
  expect(page.isClosed).toBe(false)
  page.emit('loadstart', 'https://a.test/esia-login?code=1')
  page.emit('loadstart', 'https://a.test/other')
  expect(shown).toEqual(['/esia-login?code=1'])
  expect(page.isClosed).toBe(true)
})
