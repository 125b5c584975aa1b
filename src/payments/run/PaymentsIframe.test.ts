/*
 * Mounts the payment frame with what the server handed over and checks where the customer is led
 * next. handOver puts spies in place of the two browser payment calls and a bare push in place of
 * the router. The tests then play the outside world: visibility events on the bus, window
 * messages, or the callbacks that the component gave to the spies. The bus is set up before every
 * test and reset after it, so no listener on it carries over.
 */
import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { noop } from '@/core/async'
import { useAuthStore } from '@/core/app/stores/session'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import * as browser from '@/device/browser'
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, onMounted, useTemplateRef } from 'vue'
import { routerKey } from 'vue-router'
import PaymentsIframe from './PaymentsIframe.vue'
import { buildRedirectDocument } from './redirectDocument'
import type { HandOff } from './useHandOff'

const redirect = {
  redirectUrl: 'https://pay.example/1',
  redirectMethod: null,
  redirectCharset: '',
  redirectFormParams: null,
}

beforeEach(() => {
  Object.assign(stubStartupConfig(), { deepLinks: { allowedSchemes: 'bank' } })
  useEventsBus().initialize()
})
afterEach(resetEventsBus)

/** Frames do not load here, so this one gets its window from the test. */
const windowOfProvider = Object.assign(new EventTarget(), { postMessage: noop }) as unknown as Window
const FrameOfProvider = defineComponent(() => {
  const frame = useTemplateRef<HTMLIFrameElement>('frame')
  // contentWindow has no setter, so it is shadowed by a property on the element itself. That has
  // to wait for mounting, since the template ref is empty before.
  onMounted(() => Object.defineProperty(frame.value, 'contentWindow', { value: windowOfProvider }))
  return () => h('iframe', { ref: 'frame' })
})

async function handOver(given: Partial<HandOff>) {
  const deposit = vi.spyOn(browser, 'makeDeposit').mockResolvedValue()
  const withdrawal = vi.spyOn(browser, 'makeWithdrawal').mockResolvedValue()
  const push = vi.fn<(to: unknown) => void>()
  const wrapper = mount(PaymentsIframe, {
    props: {
      ...redirect,
      isDeposit: true,
      openIn: null,
      isDeepLinksAllowed: false,
      mobileRedirectUrl: '/live',
      ...given,
    },
    global: {
      provide: { [routerKey as symbol]: { push } },
      mocks: { $t: String },
      stubs: { VLoaderDelayed: true, VIframe: FrameOfProvider },
    },
  })
  // Lets the promises begun at mounting settle before a test reads the spies or sends an event.
  await flushPromises()
  return { wrapper, deposit, withdrawal, push }
}
const setVisible = (isVisible: boolean) => useEventsBus().emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible })

it('keeps what the server sent inside the fields of the redirect form', () => {
  // The note would close its attribute and start a script if it were pasted into the markup as
  // text. The 5 is no string, so toText turns it into '5' by way of JSON.
  const redirectFormParams = { note: '"><script>alert(1)</script>', submit: 5 }
  // A form may have the method 'dialog', but the builder knows just GET and takes POST for
  // whatever else it is given.
  const html = buildRedirectDocument({ ...redirect, redirectMethod: 'dialog', redirectFormParams })
  const page = new DOMParser().parseFromString(html, 'text/html')
  expect(page.querySelector('script')).toBeNull()
  expect(page.querySelector('form')?.getAttribute('method')).toBe('POST')
  expect([...page.querySelectorAll('input')].map(({ name, value }) => [name, value])).toEqual([
    ['note', redirectFormParams.note],
    ['submit', '5'],
  ])
})

// A frame is asked for, so an allowed address would have put an iframe on the page; its absence
// shows that the address was turned down.
it.each(['javascript:alert(1)', 'http://pay.example/1', 'other://pay'])('opens nothing for %s', async (redirectUrl) => {
  vi.spyOn(logger, 'warn').mockReturnValue()
  const { wrapper, deposit, push } = await handOver({ redirectUrl, openIn: 'IFRAME' })
  expect(deposit).not.toHaveBeenCalled()
  expect(wrapper.find('iframe').exists()).toBe(false)
  expect(push.mock.calls).toEqual([[{ name: 'depositsfail' }]])
})

it("says that the deposit is under way when the customer is back from a bank's application", async () => {
  const { push } = await handOver({ redirectUrl: 'bank://pay/1', openIn: 'NEW_WINDOW' })
  setVisible(false)
  // Being hidden only means that the bank's application has come to the front. The step follows at
  // the return.
  expect(push).not.toHaveBeenCalled()
  setVisible(true)
  expect(push.mock.calls).toEqual([[{ name: 'depositsprocess' }]])
})

it('leads on as soon as a new window hides the application', async () => {
  const { push } = await handOver({ openIn: 'NEW_WINDOW' })
  // For a web address the hiding itself is the sign, and the way goes to mobileRedirectUrl, here
  // '/live', without waiting for a return.
  setVisible(false)
  expect(push.mock.calls).toEqual([['/live']])
})

// The first and the last case send the same data from the same origin, so the source window alone
// decides between them. A false status from the right frame moves nobody either.
it.each([
  { from: 'its own frame', status: true, navigations: [['/live']] },
  { from: 'its own frame', status: false, navigations: [] },
  { from: 'another window', status: true, navigations: [] },
])('at the status $status from $from goes to $navigations', async ({ from, status, navigations }) => {
  const { push } = await handOver({ openIn: 'IFRAME' })
  const data = {
    isSendWithPostMessageBus: true,
    eventName: 'depositok',
    initiator: '',
    clientId: '1',
    payload: { status },
  }
  const source = from === 'another window' ? window : windowOfProvider
  window.dispatchEvent(new MessageEvent('message', { source, data, origin: 'https://pay.example' }))
  expect(push.mock.calls).toEqual(navigations)
})

// An event that was never emitted reads as undefined, while [[]] is one emission without
// arguments.
it.each([
  { report: 'onSuccess', page: 'withdrawalok', cancels: undefined },
  { report: 'onError', page: 'withdrawals', cancels: [[]] },
  { report: 'onClose', page: 'withdrawals', cancels: [[]] },
] as const)('a withdrawal goes to $page at $report', async ({ report, page, cancels }) => {
  const { wrapper, withdrawal, push } = await handOver({ isDeposit: false })
  // The callbacks travel in the first argument of the browser call, so the test can report the
  // outcome in place of the payment window.
  withdrawal.mock.calls[0]?.[0][report]()
  expect(push.mock.calls).toEqual([[{ name: page }]])
  expect(wrapper.emitted('withdrawal-given-up')).toEqual(cancels)
})

it.each([
  { isDeposit: true, reports: ['onSuccess', 'onProcess', 'onError', 'onClose'] },
  { isDeposit: false, reports: ['onSuccess', 'onError', 'onClose'] },
] as const)('tells the next customer nothing of a payment (deposit: $isDeposit)', async ({ isDeposit, reports }) => {
  useAuthStore().setLoggedIn(true)
  const { wrapper, deposit, withdrawal, push } = await handOver({ isDeposit })
  // The window stays open over whichever page comes next.
  wrapper.unmount()
  // After this the store says logged in again, just as when the payment began. Looking at that
  // flag alone when a report arrives could not tell the two sessions apart.
  useAuthStore().setLoggedIn(false)
  useAuthStore().setLoggedIn(true)
  const options: object = (isDeposit ? deposit : withdrawal).mock.calls[0]![0]
  for (const report of reports) (options as Record<string, () => void>)[report]!()
  expect(push).not.toHaveBeenCalled()
  expect(wrapper.emitted('withdrawal-given-up')).toBeUndefined()
})
