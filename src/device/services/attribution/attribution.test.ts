import { afterEach, expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { standInPhone } from '@/device/testing/standInPhone'
import { AppsFlyerEvent, getAppsFlyerUID, provideAttributedCustomer, startAttribution, useAppsFlyer } from '.'

afterEach(() => provideAttributedCustomer(() => ({ isAppsFlyerEnabled: false })))

function startCustomer({
  developerKey = 'key',
  isLoggedIn = true,
  isEnabled = true,
  events = [AppsFlyerEvent.Deposit],
}) {
  const attribution = {
    start: vi.fn(async () => {}),
    getDeviceId: async () => 'af-7',
    sendEvent: vi.fn(async () => {}),
  }
  standInPhone({ attribution }, { appsFlyer: { developerKey }, appId: 'com.rorado.rc' })
  useAuthStore().setLoggedIn(isLoggedIn)
  vi.spyOn(useSiteConfigStore(), 'appsFlyerSupportedSdkEvents', 'get').mockReturnValue(events)
  provideAttributedCustomer(() => ({ isAppsFlyerEnabled: isEnabled }))
  return attribution
}

const deposit = { login: 'x', country: 'RU', isFirstDeposit: false, method: 'card', price: 100 }

it.each([
  { given: {}, sent: 1 },
  { given: { isLoggedIn: false }, sent: 0 },
  { given: { isEnabled: false }, sent: 0 },
  { given: { events: [AppsFlyerEvent.FirstDeposit] }, sent: 0 },
  { given: { developerKey: '' }, sent: 0 },
])('with $given, $sent deposits are told', async ({ given, sent }) => {
  const { sendEvent } = startCustomer(given)
  await useAppsFlyer().trackDeposit(deposit)
  expect(sendEvent).toHaveBeenCalledTimes(sent)
})

it('tests with release candidates, and starts nothing without an account', async () => {
  const { start } = startCustomer({})
  await startAttribution()
  expect(start).toHaveBeenCalledWith({ developerKey: 'key', isDebug: true })
  expect(await getAppsFlyerUID()).toBe('af-7')
  const unused = startCustomer({ developerKey: '' })
  await startAttribution()
  expect(unused.start).not.toHaveBeenCalled()
  expect(await getAppsFlyerUID()).toBe('')
})

it('never fails towards its callers', async () => {
  vi.spyOn(logger, 'warn').mockImplementation(() => {})
  const attribution = startCustomer({})
  attribution.sendEvent.mockRejectedValue(new Error('offline'))
  attribution.start.mockRejectedValue(new Error('offline'))
  attribution.getDeviceId = () => Promise.reject(new Error('offline'))
  await useAppsFlyer().trackDeposit(deposit)
  await startAttribution()
  expect(await getAppsFlyerUID()).toBe('')
})
