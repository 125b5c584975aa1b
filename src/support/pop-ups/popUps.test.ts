import { useAuthResponseStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { RouteName } from '@/core/routing'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { useInboxStore } from '../inbox/inbox.store'
import { useCustomerNotificationsModule } from '../notifications/customerNotifications.module'
import { logInWith, operatorMessage, stubMessageSources } from '../notifications/testing/messageSources'
import { useMessageLinks } from '../notifications/useMessageLinks'
import PopUp from './PopUp.vue'
import { splitBonus } from './splitBonus'
import { useNewMessagesOffer } from './useNewMessagesOffer'

let sources: ReturnType<typeof stubMessageSources>
beforeEach(() => {
  sources = stubMessageSources()
})

function openPage<Used>(use: () => Used) {
  // The path is a plain mutable value, so that a test can move the customer elsewhere while
  // something loads.
  const router = { push: vi.fn<(to: unknown) => Promise<void>>(), currentRoute: { value: { path: '/' } } }
  return { ...onPage(use, router), router }
}

async function count(unread: number) {
  useCustomerNotificationsModule().mutations.updateUnreadCount(unread)
  // Vue runs watchers after the current tick, so the offer has seen the new count only when this
  // has passed.
  await nextTick()
}

/** The count is here before the pop-ups' code. */
async function arrive({ byLogin }: { byLogin: boolean }) {
  logInWith(null)
  if (byLogin) useEventsBus().emit(AppBusEvent.USER_LOGIN, {})
  useCustomerNotificationsModule()
  await flushPromises()
  await count(3)
  return openPage(useNewMessagesOffer)
}

// The count is already 3 when the offer is created, so its watcher on the count sees no change.
// Only the immediate watcher on the fresh login can open the pop-up.
it.each([true, false])('tells of messages that were counted first only after a login (%s)', async (byLogin) => {
  const { used } = await arrive({ byLogin })
  expect(used.showModal.value).toBe(byLogin)
})

it('comes back for more messages than it was put off at, and never for reading one', async () => {
  sources.operations['getCustomerNotifications'] = () => ({
    allOperatorMessages: [1, 2, 3].map((id) => operatorMessage(id)),
  })
  const { used } = await arrive({ byLogin: true })
  used.onClose()
  const inbox = useInboxStore()
  await inbox.settleSources()
  await inbox.setRead(inbox.messageByIdAndSource({ id: 1, source: 'cms' })!)
  // Without this wait the next line would pass before a watcher had the chance to open the pop-up
  // wrongly.
  await nextTick()
  expect(used.showModal.value).toBe(false)
  // The offer opens only on a change of the count and only above the postponed counter, so reading
  // one message must have lowered both for this 3 to bring it back.
  await count(3)
  expect(used.showModal.value).toBe(true)
})

it('does not pull a customer into the inbox who has gone on while it loaded', async () => {
  const { used, router } = await arrive({ byLogin: true })
  // Not awaited on purpose: readMessages notes the path '/' before it waits for the messages, so
  // the move to '/live' falls in between and the two paths differ.
  const reading = used.onConfirm()
  router.currentRoute.value.path = '/live'
  await reading
  expect(router.push).not.toHaveBeenCalled()
})

it('leaves the customer where they are, and tells them, when the messages to read do not load', async () => {
  const { used, router } = await arrive({ byLogin: true })
  // The text of the error depends on the silent flag, so the expected 'No' shows that the failing
  // request was not a silent one.
  sources.operations['getCustomerNotifications'] = (_, silent) =>
    Promise.reject(new Error(silent ? 'Nobody hears of it' : 'No'))
  await expect(used.onConfirm()).rejects.toThrow('No')
  expect(router.push).not.toHaveBeenCalled()
  // onClose runs before the loading starts, so the offer stays closed although the messages never
  // came.
  expect(used.showModal.value).toBe(false)
})

it('leads from the welcome to the wheel, and puts the news off with it', async () => {
  sources.operations['setAdditionalPropsUser'] = () => ({})
  const { used, router } = await arrive({ byLogin: true })
  // With this status the welcome is shown, and onConfirm takes the customer to the wheel instead
  // of the inbox. Both pop-ups share onClose, hence both are gone afterwards.
  useAuthResponseStore().setFortuneWheelStatus(true)
  await used.onConfirm()
  expect(router.push).toHaveBeenCalledWith({ name: RouteName.FORTUNE_WHEEL })
  expect(sources.sent('setAdditionalPropsUser')).toMatchObject([{ config: 'IS_FORTUNE_WHEEL_WINDOW_SHOWN' }])
  expect(used.isWelcomeShown.value).toBe(false)
  expect(used.showModal.value).toBe(false)
})

it('is not closed by a Back key that was meant for the page', async () => {
  // Right after mounting, the pop-up ignores the Back key; faked timers let the test step over
  // that time without waiting.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const content = { title: 'News', confirmLabel: 'Read' }
  const wrapper = mount(PopUp, { props: { content } })
  onTestFinished(() => wrapper.unmount())
  const goBack = () => document.dispatchEvent(new Event('backbutton'))
  goBack()
  expect(wrapper.emitted()).toEqual({})
  vi.advanceTimersByTime(500)
  goBack()
  expect(wrapper.emitted()).toEqual({ close: [[]] })
})

// Traced for the first row: 5000 - 3000 leaves 2000 on the main balance, and 1000 + 3000 makes
// 4000 on the bonus balance. A missing deposit counts as 0 and keeps the main balance at 0 instead
// of -500, while the bonus balance still gets 1000 + 500.
it.each([
  { depositAmount: 5000, depositTransferAmount: 3000, mainBalance: 2000, bonusBalance: 4000 },
  { depositAmount: 3000, depositTransferAmount: 3000, mainBalance: 0, bonusBalance: 4000 },
  { depositAmount: null, depositTransferAmount: 500, mainBalance: 0, bonusBalance: 1500 },
])('splits a deposit of $depositAmount and a bonus of 1000', ({ mainBalance, bonusBalance, ...notice }) => {
  expect(splitBonus({ ...notice, amount: 1000 })).toMatchObject({ mainBalance, bonusBalance })
})

// A row with neither outside nor inside expects the link to be dropped. 'http-rules' is a page of
// the application despite its first letters and gains a slash, and the colon in '10:20' does not
// turn a path into an outside address.
it.each([
  { link: 'https://news.example/a', outside: 'https://news.example/a' },
  { link: 'tel:+78000000000', outside: 'tel:+78000000000' },
  { link: '/live?at=10:20', inside: '/live?at=10:20' },
  { link: 'http-rules', inside: '/http-rules' },
  { link: ' java\nscript:alert(1)' },
  { link: 'intent://pay' },
  { link: '//evil.example' },
  { link: '' },
])('follows the link $link', ({ link, outside, inside }) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const { used: openLink, router } = openPage(useMessageLinks)
  openLink(link)
  expect(open.mock.calls).toEqual(outside ? [[outside, '_system']] : [])
  expect(router.push.mock.calls).toEqual(inside ? [[inside]] : [])
})
