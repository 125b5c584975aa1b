/*
 * Tests the shared composables from outside, through what they return, call or show. Server
 * operations are stubbed, and what the browser would supply, such as the intersection observer and
 * the cookie flag, is replaced before a component is mounted. Composables that depend on a
 * component's life run in the `setup` of a small one; the others are called directly.
 */
import { resetEventsBus } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { RouteName } from '@/core/routing'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { defineComponent, h, reactive, shallowRef } from 'vue'
import { routerKey } from 'vue-router'
import {
  getNextFlowRouteName,
  useDisableCookiesGuard,
  useIntersectionObserver,
  usePaymentsConfig,
  useServerCookies,
  useWebSocketsConfig,
} from '.'
import { stubOperations } from '@/api/client/testing/stubOperations'

afterEach(resetEventsBus)

const { START_SCREEN_BONUS, THEME_SELECT_PAGE, FLOW_LOGIN, HOME, LOGIN } = RouteName

// The step after the current one is wanted, and a finished flow leads home. `FLOW_LOGIN` as the
// last step leads to itself instead, and `LOGIN` is answered with it although the flow does not
// list it. A symbol cannot be matched with the names, so it leads home with a warning.
it.each([
  { flow: [START_SCREEN_BONUS, THEME_SELECT_PAGE, FLOW_LOGIN], from: THEME_SELECT_PAGE, next: FLOW_LOGIN },
  { flow: [START_SCREEN_BONUS, THEME_SELECT_PAGE, FLOW_LOGIN], from: FLOW_LOGIN, next: FLOW_LOGIN },
  { flow: [START_SCREEN_BONUS, THEME_SELECT_PAGE, FLOW_LOGIN], from: LOGIN, next: FLOW_LOGIN },
  { flow: [START_SCREEN_BONUS, THEME_SELECT_PAGE], from: THEME_SELECT_PAGE, next: HOME },
  { flow: [START_SCREEN_BONUS, FLOW_LOGIN], from: '', next: HOME },
  { flow: [FLOW_LOGIN], from: Symbol('page'), next: HOME },
])('leads from $from to $next', ({ flow, from, next }) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(getNextFlowRouteName(flow, from)).toBe(next)
  expect(warn).toHaveBeenCalledTimes(typeof from === 'symbol' ? 1 : 0)
})

it.each([
  { once: false, heard: [false, true, false, undefined], watching: true },
  { once: true, heard: [false, true], watching: false },
])('tells when an element is seen, once: $once', ({ once, heard, watching }) => {
  // Stands for what the browser observes: `observe` adds to it and `disconnect` empties it, so its
  // size tells whether watching goes on.
  const watched = new Set<Element>()
  const reports: ((entries: { isIntersecting: boolean }[]) => void)[] = []
  const givenOptions: unknown[] = []
  class FakeObserver {
    constructor(report: (typeof reports)[number], options: unknown) {
      reports.push(report)
      givenOptions.push(options)
    }
    observe = (element: Element) => watched.add(element)
    disconnect = () => watched.clear()
  }
  // Has to be in place before the mount, which creates the observer.
  vi.stubGlobal('IntersectionObserver', FakeObserver)
  const callback = vi.fn()
  const options = { threshold: 1 }
  const page = mount({
    setup() {
      const element = shallowRef<Element>()
      useIntersectionObserver(element, callback, options, once)
      return () => h('p', { ref: element })
    },
  })
  expect([...watched]).toEqual([page.element])
  expect(givenOptions).toEqual([options])
  const [away, seen] = [{ isIntersecting: false }, { isIntersecting: true }]
  // Four reports, one of them with two entries and one with none. Each gives a single call:
  // `[away, seen]` is heard as true, and the empty one as undefined. With `once`, the true one
  // ends the watching, so the last two are not delivered.
  for (const entries of [[away], [away, seen], [away], []]) {
    if (watched.size > 0) reports[0]?.(entries)
  }
  expect(callback.mock.calls.flat()).toEqual(heard)
  expect(watched.size > 0).toBe(watching)
  // Unmounting must stop the observer even when the element was to be watched for good.
  page.unmount()
  expect(watched.size).toBe(0)
})

it('reads payments and sockets from the site configuration, with a value for what it lacks', async () => {
  const { operations } = stubOperations({ getSiteConfigSettings: (): object => ({}) })
  // `reactive` unwraps refs, so the same two objects can be compared as plain values before and
  // after each load.
  const payments = reactive(usePaymentsConfig())
  const sockets = reactive(useWebSocketsConfig())
  const load = (blocks: object) => {
    operations.getSiteConfigSettings = () => blocks
    return useSiteConfigStore().updateSiteConfigSettings()
  }
  // The values expected when the configuration has no payments block.
  const lacking = { paymentsListsReloadTimeout: 300_000, balanceButtonCurrencies: [], isCcTokensEnabled: false }
  expect(payments).toMatchObject(lacking)
  expect(sockets).toMatchObject({ isEnabled: false, isBalanceEnabled: false })

  const given = { paymentsListsReloadTimeout: 5, balanceButtonCurrencies: ['RUB'], isCcTokensEnabled: true }
  await load({ payments: given, webSockets: { isEnabled: true } })
  expect(payments).toMatchObject(given)
  expect(sockets).toMatchObject({ isEnabled: true, isBalanceEnabled: false })

  // A timeout of 0 counts as lacking and gives 300000 again. The other two values return to their
  // defaults as well, because the new configuration does not mention them.
  await load({ payments: { paymentsListsReloadTimeout: 0 } })
  expect(payments).toMatchObject(lacking)
})

it('keeps cookies on the server without a word to the customer', async () => {
  // Two cookies share a name. The first is expected to win although its value is empty, so an
  // empty value must not be mistaken for a missing cookie.
  const cookies = [
    { name: 'wm', value: '' },
    { name: 'wm', value: '2' },
  ]
  const { calls, operations } = stubOperations({
    getCookie: () => ({ cookies }),
    setCoookie: () => ({ cookies }),
    clearCookies: () => ({ result: null }),
  })
  const { get, set, clear } = useServerCookies()
  expect(await get('wm')).toBe('')
  expect(await get('qtag')).toBeUndefined()
  await set({ name: 'wm', value: '1' })
  await clear()
  // The first two calls belong to the two `get`s above. The rest must be silent, which keeps
  // failures from the customer.
  expect(calls.slice(2)).toEqual([
    { name: 'setCoookie', options: { cookie: { name: 'wm', value: '1' } }, silent: true },
    { name: 'clearCookies', options: {}, silent: true },
  ])
  operations.setCoookie = () => {
    throw new Error('offline')
  }
  // Silent does not mean swallowed: the caller still learns that the cookie was not stored.
  await expect(set({ name: 'wm', value: '1' })).rejects.toThrow('offline')
})

it('closes a page that needs cookies where there are none, with a word to the customer', async () => {
  stubOperations({
    // Translates each key as itself, so the dialog's texts can be compared with the names of the
    // keys.
    getTranslations: ({ keys }: { keys: string[] }) => ({ translations: keys.map((key) => ({ key, value: key })) }),
  })
  await useI18nStore().loadPrimaryKeys()
  const dialogs = useDialogsStore()
  const back = vi.fn()
  // `cookieEnabled` is a read-only getter, so it is spied on rather than assigned.
  const cookieEnabled = vi.spyOn(navigator, 'cookieEnabled', 'get')
  const open = (hasCookies: boolean) => {
    cookieEnabled.mockReturnValue(hasCookies)
    // The comma runs the guard during setup and then returns the render function. The guard needs
    // a setup in progress, as it finds the router by injection.
    const Page = defineComponent(() => (useDisableCookiesGuard(), () => h('p')))
    mount(Page, { global: { provide: { [routerKey as symbol]: { back } } } })
    return dialogs.currentDialog?.dialog
  }
  expect(open(true)).toBeUndefined()

  const dialog = open(false)
  expect(dialog).toMatchObject({
    title: 'DUV2_COOKIES_DISABLED_CAPTION',
    confirmMessage: 'DUV2_COOKIES_DISABLED_DESCRIPTION',
  })
  // The way back waits until the dialog is closed; leaving at once would give no time to read it.
  expect(back).not.toHaveBeenCalled()
  dialogs.callAction(dialog?.id ?? '', DialogAction.MODAL_CLOSE)
  // The guard goes on only after the dialog's result has come through a promise.
  await flushPromises()
  expect(back).toHaveBeenCalledOnce()
  expect(dialogs.currentDialog).toBeUndefined()
})
