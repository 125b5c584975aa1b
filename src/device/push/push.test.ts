import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { logger } from '@/core/logging'
import { setMirrors } from '@/device/links'
import type { PhonePlugins, PushData } from '@/device/plugins'
import { standInPhone } from '@/device/testing/standInPhone'
import {
  getFirebasePushNotificationsPermission,
  isFirebasePushNotificationsSupported,
  openFirebasePushNotificationSettings,
  PushNotificationPermission,
  receivePushes,
  registerFirebaseMessaging,
  requestFirebasePushNotificationsPermission,
  providePushSettingsDialog,
  type Push,
} from '.'
import { resetPushes } from './messaging'
import { findPushPath } from './pushPath'

beforeEach(resetPushes)

/**
 * The plug-in answers as a supported phone with permission granted, unless a test overrides an
 * answer; the overrides are spread last, so they win.
 */
function messagingOf(answers: Partial<NonNullable<PhonePlugins['messaging']>> = {}) {
  const handlers = new Map<string, ((data: PushData | string) => void)[]>()
  return {
    isSupported: async () => true,
    getPermission: async () => 'granted' as const,
    requestPermission: async () => 'OK',
    getToken: async () => 'token-1',
    // Handlers pile up per event instead of replacing each other, so a module that subscribed
    // twice would be caught handling a push twice.
    on: (event: string, handler: (data: PushData | string) => void) =>
      void handlers.set(event, [...(handlers.get(event) ?? []), handler]),
    emit: (event: string, data: PushData | string) => handlers.get(event)?.forEach((handler) => handler(data)),
    ...answers,
  }
}

/**
 * In milliseconds, while ttl is in seconds. A push sent at 940,000 with a ttl of 60 ends exactly
 * at 1,000,000 and still counts; sent one millisecond earlier it ends at 999,999 and has expired.
 */
const now = 1_000_000
it.each([
  { push: { redirectUri: 'vezadir://rorado/promo/5?x=1' }, path: '/promo/5?x=1' },
  { push: { redirectUri: 'https://w.test' }, path: '/' },
  { push: { redirectUri: '/promo' }, path: '/promo' },
  { push: { redirectUri: '//evil.example' }, path: '' },
  { push: { redirectUri: 'https://a.test.evil.example/promo' }, path: '' },
  { push: { redirectUri: 'javascript:alert(1)' }, path: '' },
  { push: {}, path: '' },
  { push: { redirectUri: '/live', expiredUri: '/results', sentTime: now - 60_000, ttl: '60' }, path: '/live' },
  { push: { redirectUri: '/live', expiredUri: '/results', sentTime: now - 60_001, ttl: '60' }, path: '/results' },
  { push: { redirectUri: '/live', sentTime: now - 60_001, ttl: 60 }, path: '' },
])('a push with $push leads to "$path"', ({ push, path }) => {
  standInPhone()
  expect(findPushPath(push, now)).toBe(path)
})

it('handles each push once, by the handlers given last, and the one that started the application too', async () => {
  const messaging = messagingOf()
  standInPhone({ messaging })
  receivePushes()
  // Emitted before any handler is registered, so the push has to be kept until registration.
  messaging.emit('background', { redirectUri: 'https://mirror.test/promo', message: 'Bonus' })
  // The server's settings come while the push waits.
  setMirrors(['https://mirror.test'])
  // Mirrors outlive the test and would make this host an own page for later ones.
  onTestFinished(() => setMirrors([]))

  const first: Push[] = []
  const second: Push[] = []
  const tokens: string[] = []
  expect(
    await registerFirebaseMessaging(
      (push) => first.push(push),
      () => {},
    ),
  ).toBe('token-1')
  // The path is found only on delivery: mirror.test became known after the push had arrived.
  expect(first).toEqual([{ url: '/promo', isClick: true, isBackground: true, message: 'Bonus' }])

  await registerFirebaseMessaging(
    (push) => second.push(push),
    (token) => tokens.push(token),
  )
  // These go to the second pair of handlers alone, so the first list stays at one push.
  messaging.emit('message', {})
  messaging.emit('click', {})
  messaging.emit('token', 'token-2')
  expect(first).toHaveLength(1)
  expect(second.map(({ isClick, isBackground }) => [isClick, isBackground])).toEqual([
    [false, false],
    [true, false],
  ])
  expect(tokens).toEqual(['token-2'])
})

it('answers safe values without the plug-in and when it fails', async () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})
  // Rejects with a plain object, not an Error, so the code under test cannot rely on an Error's
  // type.
  const fail = () => Promise.reject({ code: 1, message: 'MISSING_INSTANCEID_SERVICE' })
  const failing = messagingOf({ isSupported: fail, getPermission: fail, requestPermission: fail })
  for (const plugins of [{}, { messaging: failing }]) {
    standInPhone(plugins)
    expect(await isFirebasePushNotificationsSupported()).toBe(false)
    expect(await getFirebasePushNotificationsPermission()).toBe(PushNotificationPermission.DENIED)
    expect(await requestFirebasePushNotificationsPermission()).toBe(false)
  }
  // Stands before the offline case, whose failure may be logged without breaking this expectation.
  expect(warn).not.toHaveBeenCalled()
  standInPhone({ messaging: messagingOf({ getToken: () => Promise.reject(new Error('offline')) }) })
  expect(
    await registerFirebaseMessaging(
      () => {},
      () => {},
    ),
  ).toBe('')
})

it('lets nobody wait for a messaging service that never answers', async () => {
  // The clock has to be faked before the calls, or their time limits would run on real timers.
  vi.useFakeTimers()
  const hang = () => new Promise<never>(() => {})
  vi.spyOn(logger, 'warn').mockImplementation(() => {})
  standInPhone({ messaging: messagingOf({ isSupported: hang, getPermission: hang, getToken: hang }) })
  const answers = Promise.all([
    isFirebasePushNotificationsSupported(),
    getFirebasePushNotificationsPermission(),
    registerFirebaseMessaging(
      () => {},
      () => {},
    ),
  ])
  // Time moves before the answers are awaited; awaiting first would hang, as the fake clock stands
  // still by itself.
  await vi.advanceTimersByTimeAsync(5_000)
  expect(await answers).toEqual([false, PushNotificationPermission.DENIED, ''])
})

it('takes a token that comes late for a new one', async () => {
  vi.useFakeTimers()
  vi.spyOn(logger, 'warn').mockImplementation(() => {})
  // Seven seconds is past the five within which registration gives up, so it answers "" and the
  // token reaches the token handler instead.
  const getToken = () => new Promise<string>((resolve) => setTimeout(() => resolve('token-1'), 7_000))
  standInPhone({ messaging: messagingOf({ getToken }) })
  const tokens: string[] = []
  const answer = registerFirebaseMessaging(
    () => {},
    (token) => tokens.push(token),
  )
  await vi.advanceTimersByTimeAsync(7_000)
  expect(await answer).toBe('')
  expect(tokens).toEqual(['token-1'])
})

it('opens the phone’s settings for a customer who agrees', async () => {
  const open = vi.fn(async () => {})
  standInPhone({ settings: { open } })
  const question = { title: 'Pushes', message: 'Allow them', buttons: { accept: 'Go', cancel: 'No' } }
  providePushSettingsDialog(async () => false)
  await openFirebasePushNotificationSettings(question)
  expect(open).not.toHaveBeenCalled()
  providePushSettingsDialog(async () => true)
  await openFirebasePushNotificationSettings(question)
  expect(open).toHaveBeenCalledWith('notifications')
  providePushSettingsDialog(undefined)
})
