import type { PushNotificationsConfig, PushNotificationSettingsRequest } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { Deferred, sleep } from '@/core/async'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useAnalytics } from '@/device/services/analytics'
import { providePushSettingsDialog, receivePushes } from '@/device/push'
import { resetPushes } from '@/device/push/messaging'
import type { PushData } from '@/device/plugins'
import { standInPhone } from '@/device/testing/standInPhone'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { handlePush, toPushTarget } from './handlePush'
import { usePushNotificationSettingsStore } from './pushNotificationSettings.store'
import { usePushNotificationsStore } from './pushNotifications.store'
import { usePushService } from './pushService.store'

// The bus and the messaging are shared between tests. An event kept for a later start, or a
// handler left behind, would otherwise reach the next test.
beforeEach(() => {
  resetEventsBus()
  resetPushes()
})
afterEach(() => {
  resetEventsBus()
  providePushSettingsDialog(undefined)
})

type Permission = 'ask' | 'denied' | 'granted'

/** The customer gives `answer` when the phone asks for the permission. */
function startPhone(permission: Permission, { isForGuests = false } = {}) {
  vi.spyOn(logger, 'info').mockImplementation(() => {})
  const registrations: string[] = []
  // permission is what the phone reports now, answer what it will report once it has been asked.
  // Both are equal unless a test changes one. The two handlers do nothing until the code
  // subscribes through on.
  const phone = { permission, answer: permission, hearToken: (_token: string) => {}, tapPush: (_data: PushData) => {} }
  const messaging = {
    isSupported: vi.fn(async () => true),
    getPermission: async () => phone.permission,
    // The return value is 'OK' whatever the customer answers, so the outcome can be learned only
    // by reading the permission again.
    requestPermission: async () => {
      phone.permission = phone.answer
      return 'OK'
    },
    getToken: async () => 'token-1',
    // Keeps the subscribed handlers, so that a test can deliver a new token or a tapped push
    // whenever it likes.
    on: (event: string, handler: (data: string | PushData) => void) => {
      if (event === 'token') phone.hearToken = handler
      if (event === 'background') phone.tapPush = handler
    },
  }
  stubOperations({ doRegisterPushToken: ({ token }: { token: string }) => registrations.push(token) })
  standInPhone({ messaging, uniqueDeviceId: 'device-1' })
  // Decides whether a device may be registered without a login.
  const block = { isAnonymousRegistrationEnabled: isForGuests } as PushNotificationsConfig
  vi.spyOn(useSiteConfigStore(), 'pushNotificationsBlock', 'get').mockReturnValue(block)
  return { phone, messaging, registrations }
}

it('registers the device once for each login, and again when its token changes', async () => {
  const { phone, registrations } = startPhone('granted')
  const service = usePushService()
  await service.updateToken()
  // A granted permission alone is not enough: nobody is logged in, and registration for guests is
  // off.
  expect(registrations).toEqual([])

  useAuthStore().setLoggedIn(true)
  await vi.waitFor(() => expect(registrations).toEqual(['token-1']))
  // The token is stored only after the server has answered. The call below must find it there, or
  // it could register a second time.
  await vi.waitFor(() => expect(localStorage.getItem('push-registration-id')).toBe('token-1'))
  await service.updateToken()
  expect(registrations).toHaveLength(1)
  phone.hearToken('token-2')
  await vi.waitFor(() => expect(registrations).toEqual(['token-1', 'token-2']))
  // The same call without an argument added no registration; with true it makes the third one.
  await service.updateToken(true)
  expect(registrations).toHaveLength(3)
})

it('asks the phone once until the customer comes back, and registers when they have given the permission', async () => {
  const { phone, messaging, registrations } = startPhone('denied')
  // Before the service is there: the login registers the device too, and may still be at it when the customer returns.
  useAuthStore().setLoggedIn(true)
  const service = usePushService()
  const pushes = usePushNotificationsStore()
  void service.syncConfig()
  // The second caller must not go on before the first one's answer is there.
  await service.syncConfig()
  expect([pushes.isSupported, pushes.isAllowed]).toEqual([true, false])
  // Two callers of syncConfig, one of them not awaited, share a single question to the phone.
  expect(messaging.isSupported).toHaveBeenCalledTimes(1)

  // The permission changes without the application asking, as it can in the phone's settings. The
  // resume event is what makes it be read again.
  phone.permission = 'granted'
  document.dispatchEvent(new Event('resume'))
  await vi.waitFor(() => expect(registrations).toEqual(['token-1']))
  expect(pushes.isAllowed).toBe(true)
})

// The phone's settings are offered only where the permission was denied before and stays denied. A
// registration is expected where it was granted already or goes from denied to granted.
it.each([
  { before: 'granted', answer: 'granted', result: 'GRANTED', registered: 1, settingsOffered: 0 },
  { before: 'denied', answer: 'granted', result: 'GRANTED', registered: 1, settingsOffered: 0 },
  { before: 'denied', answer: 'denied', result: 'DENIED', registered: 0, settingsOffered: 1 },
  { before: 'ask', answer: 'granted', result: 'GRANTED', registered: 0, settingsOffered: 0 },
  { before: 'ask', answer: 'denied', result: 'DENIED', registered: 0, settingsOffered: 0 },
  { before: 'ask', answer: 'ask', result: 'ASK', registered: 0, settingsOffered: 0 },
] as const)('subscribes a customer with the permission "$before" who answers "$answer"', async (given) => {
  // No one logs in during this test, so the registrations depend on the permission for guests.
  const { phone, registrations } = startPhone(given.before, { isForGuests: true })
  const offerSettings = vi.fn<() => Promise<boolean>>(async () => false)
  providePushSettingsDialog(offerSettings)
  const service = usePushService()
  await service.syncConfig()
  // Set only after the sync, which therefore still sees the permission from before.
  phone.answer = given.answer

  expect(await service.subscribe()).toBe(given.result)
  expect(registrations).toHaveLength(given.registered)
  expect(offerSettings).toHaveBeenCalledTimes(given.settingsOffered)
})

it('answers at once where the phone takes no pushes', async () => {
  const { messaging } = startPhone('granted')
  // Even with the permission granted, a phone without support for pushes is answered with
  // 'DENIED'.
  messaging.isSupported.mockResolvedValue(false)
  expect(await usePushService().subscribe()).toBe('DENIED')
})

// The query is turned into an object, where a repeated key keeps its last value: x=1&x=2 becomes
// '2'. The mark for a push is added to whatever the address already holds.
it.each([
  { url: '/promo/5?x=1', to: { path: '/promo/5', query: { x: '1', 'is-push': 'true' } } },
  { url: '/promo?x=1&x=2', to: { path: '/promo', query: { x: '2', 'is-push': 'true' } } },
])('a push with the address "$url" opens $to', ({ url, to }) => {
  expect(toPushTarget(url, 'https://a.test')).toEqual(to)
})

it('opens the page of a push that was tapped, and counts the others', () => {
  startPhone('granted')
  vi.spyOn(console, 'info').mockImplementation(() => {})
  const report = vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  const redirect = vi.fn<(to: unknown) => void>()
  useEventsBus().on(AppBusEvent.REDIRECT, redirect)

  handlePush({ url: '/promo', isClick: false, isBackground: false, message: 'Bonus' })
  handlePush({ url: '/promo', isClick: true, isBackground: true, message: 'Bonus' })
  // The tap was handled before the bus was initialized, so its redirect is delivered only now. Its
  // isBackground arrives as replace, and the push that was not tapped leaves a report but no
  // redirect.
  useEventsBus().initialize()
  expect(redirect.mock.calls).toEqual([[{ to: { path: '/promo', query: { 'is-push': 'true' } }, replace: true }]])
  expect(report.mock.calls).toEqual([
    ['zPushDisplay', { pushNotifications: { displayed: 'Bonus' } }],
    ['zPushClick', { pushNotifications: { clicked: 'Bonus' } }],
  ])
})

it('opens a tapped push also for a guest who allows none, and no page for one that names none', () => {
  const { phone } = startPhone('denied')
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  const redirect = vi.fn<(to: unknown) => void>()
  useEventsBus().on(AppBusEvent.REDIRECT, redirect)
  useEventsBus().initialize()
  // Taps are received before the push service exists. Creating the service later must not deliver
  // them twice, which is why '/live' is expected exactly once.
  receivePushes()
  phone.tapPush({ redirectUri: '/promo' })
  phone.tapPush({ message: 'Hello' })

  usePushService()
  phone.tapPush({ redirectUri: '/live' })
  // An address on another host leads to no redirect at all.
  phone.tapPush({ redirectUri: 'https://evil.example/' })
  expect(redirect.mock.calls).toMatchObject([[{ to: { path: '/promo' } }], [{ to: { path: '/live' } }]])
})

it('registers no token that comes after the logout', async () => {
  const { phone, registrations } = startPhone('granted')
  useAuthStore().setLoggedIn(true)
  await usePushService().updateToken()
  useAuthStore().forgotSession()
  phone.hearToken('token-2')
  // Gives a wrong registration time to appear; without it the expectation would hold even if one
  // were on its way.
  await sleep(0)
  expect(registrations).toEqual(['token-1'])
})

it('registers nothing when the customer goes while the phone is asked for the token', async () => {
  const { messaging, registrations } = startPhone('granted')
  const token = new Deferred<string>()
  const getToken = vi.spyOn(messaging, 'getToken').mockReturnValue(token.promise)
  useAuthStore().setLoggedIn(true)
  const registering = usePushService().updateToken()
  // The logout has to fall between the request for the token and its answer, so the test first
  // makes sure that the request is out.
  await vi.waitFor(() => expect(getToken).toHaveBeenCalled())
  useAuthStore().forgotSession()
  token.resolve('token-1')
  await registering
  expect(registrations).toEqual([])
})

// The first login's registration is answered only during the second login. Were that answer
// stored, the second login would look registered although its own request is still open.
it('does not take the next login for registered by a late answer to the one before', async () => {
  startPhone('granted')
  const answers: Deferred<void>[] = []
  stubOperations({
    doRegisterPushToken: () => {
      const answer = new Deferred<void>()
      answers.push(answer)
      return answer.promise
    },
  })
  usePushService()
  useAuthStore().setLoggedIn(true)
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  useAuthStore().forgotSession()
  // A logout and a login within one tick would look like no change to a Vue watcher, so the logout
  // gets a moment to be noticed.
  await sleep(0)
  useAuthStore().setLoggedIn(true)
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[0]?.resolve()
  await sleep(0)
  expect(localStorage.getItem('push-registration-id')).toBeNull()
  answers[1]?.resolve()
  await vi.waitFor(() => expect(localStorage.getItem('push-registration-id')).toBe('token-1'))
})

it('drops the wishes for bet pushes that come after the logout', async () => {
  useEventsBus().initialize()
  useAuthStore().setLoggedIn(true)
  const late = new Deferred<PushNotificationSettingsRequest>()
  const { calls } = stubOperations({ getPushSettings: () => late.promise })
  const settings = usePushNotificationSettingsStore()
  const loading = settings.fetchSettings()
  await vi.waitFor(() => expect(calls).toHaveLength(1))
  useAuthStore().forgotSession()
  // Both wishes arrive as true, so a false afterwards shows that the answer was dropped.
  late.resolve({ isBetOutcomePushEnabled: true, isWinOnlyBetOutcomePushEnabled: true })
  await loading
  expect(settings.isBetOutcomePushEnabled).toBe(false)
})

it('saves the wishes for bet pushes one after another, and none for the next customer', async () => {
  useEventsBus().initialize()
  useAuthStore().setLoggedIn(true)
  const saved: unknown[] = []
  const answers: (() => void)[] = []
  stubOperations({
    getPushSettings: () => ({ isBetOutcomePushEnabled: true, isWinOnlyBetOutcomePushEnabled: true }),
    savePushSettings: (options: PushNotificationSettingsRequest) => {
      // Each entry is a pair: bet pushes on, then win-only. From the fetched [true, true] the
      // first toggle therefore sends [false, true].
      saved.push([options.isBetOutcomePushEnabled, options.isWinOnlyBetOutcomePushEnabled])
      return new Promise<void>((resolve) => answers.push(resolve))
    },
  })
  const settings = usePushNotificationSettingsStore()
  await settings.fetchSettings()
  const first = settings.toggleBetOutcomePush()
  await vi.waitFor(() => expect(saved).toEqual([[false, true]]))
  // Both calls are made while the first save is unanswered, and their wishes reach the server only
  // after that answer.
  const later = [settings.saveIsWinOnlyBetOutcomePushEnabled(false), settings.toggleBetOutcomePush()]
  answers[0]?.()
  await first
  await vi.waitFor(() => expect(saved.slice(1)).toEqual([[true, false]]))

  // The session ends while the second save is still open. Its late answer must neither let another
  // request out, so the count stays at 2, nor bring back the wishes of the customer who has left.
  useAuthStore().forgotSession()
  answers[1]?.()
  await Promise.all(later)
  expect(saved).toHaveLength(2)
  expect(settings.isBetOutcomePushEnabled).toBe(false)
  expect(settings.wasSaved()).toBe(false)
})
