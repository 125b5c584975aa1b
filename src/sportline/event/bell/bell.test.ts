/*
 * Mounts the bell for event '7' and checks what a tap sends and when the hint shows. The stores
 * are real, while the push service and the subscribing action are replaced, so a test can decide
 * the phone's answer and read the requested change.
 */
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useCustomerSportEventsModule } from '@/sportline/data'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { usePushNotificationsStore, usePushService } from '@/support'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import SportEventButtonSubcription from './SportEventButtonSubcription.vue'

async function showBell({ isAllowed = true, subscribed = [] as string[] } = {}) {
  const { page } = mountOnPage(() => h(SportEventButtonSubcription, { sportEventId: '7' }))
  const { actions, mutations } = useCustomerSportEventsModule()
  const push = usePushNotificationsStore()
  const toggle = vi.spyOn(actions, 'toggleSubscriptionSportEvent').mockResolvedValue(true)
  // Permission is set in the store as well as returned, because the bell reads the store once the
  // call has ended.
  vi.spyOn(usePushService(), 'subscribe').mockImplementation(async () => {
    push.setIsAllowed(isAllowed)
    return 'granted' as never
  })
  await flushPromises()
  vi.spyOn(useAuthStore(), 'isLoggedIn', 'get').mockReturnValue(true)
  push.setIsSupported(true)
  mutations.setSubscriptionList(subscribed)
  await flushPromises()
  return { page, toggle, mutations }
}

// A tap asks for the opposite of the present state: true for an event not yet subscribed, false
// for '7' in the list. Without permission nothing is sent.
it.each([
  { isAllowed: true, subscribed: [], sent: [true] },
  { isAllowed: true, subscribed: ['7'], sent: [false] },
  { isAllowed: false, subscribed: [], sent: [] },
])('sends $sent when pushes are allowed: $isAllowed, subscribed: $subscribed', async ({ sent, ...given }) => {
  const { page, toggle } = await showBell(given)
  await page.get('button').trigger('click')
  await flushPromises()
  expect(toggle.mock.calls).toEqual(sent.map((state) => [{ id: '7', state, isHistoryDetail: false }]))
})

it('subscribes nobody who has come while the phone asked the customer before', async () => {
  const { page, toggle } = await showBell()
  // The session changes while the permission call is pending. Permission is granted all the same,
  // so the session check alone can hold the change back.
  vi.spyOn(usePushService(), 'subscribe').mockImplementation(async () => {
    getApiClient().changeSession()
    usePushNotificationsStore().setIsAllowed(true)
    return 'granted' as never
  })
  await page.get('button').trigger('click')
  await flushPromises()
  expect(toggle).not.toHaveBeenCalled()
})

it('offers itself once, and not for an event that is subscribed', async () => {
  const { mutations } = await showBell({ subscribed: ['7'] })
  async function isOfferedAfterBet(): Promise<boolean> {
    useEventsBus().emit(AppBusEvent.SHOW_SPORT_EVENT_SUBSCRIPTION, { isHistoryDetail: false })
    await flushPromises()
    return document.querySelector('.subscription-hint') !== null
  }
  // A subscribed event is turned away before the hint is marked as shown, so the next offer can
  // still succeed.
  expect(await isOfferedAfterBet()).toBe(false)
  mutations.setSubscriptionList([])
  expect(await isOfferedAfterBet()).toBe(true)
  // Hides the hint without waiting for its timer; the last offer then fails because of the mark in
  // local storage.
  mutations.setIsShowHintSubscriptionRequest(false)
  expect(await isOfferedAfterBet()).toBe(false)
})
