/*
 * Drives the notification stores against stubbed API operations and checks what they then hold:
 * the unread counters, the list of notices and the alerts. Each test states the server's answers
 * first, then loads, marks or clicks, and reads the result from the stores. The root store and the
 * events bus are reset before and after each test, so that one test's stores and listeners do not
 * reach the next.
 */
import type { FrontNotificationsRequest } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { Deferred } from '@/core/async'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { resetRootStore } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useCustomerNotificationsModule, useFrontNotificationsStore } from '..'
import { useNoticeMessagesStore } from '../inbox/noticeMessages.store'

function forgetListeners() {
  resetRootStore()
  resetEventsBus()
}
beforeEach(forgetListeners)
afterEach(forgetListeners)

/**
 * Only the id "new" is undelivered, so it alone should lead to a delivery confirmation.
 */
const notice = (id: string, type: string, isRead = false) => ({ id, type, isRead, isDelivered: id !== 'new' })

it('counts unread messages of all sources while the customer is logged in', async () => {
  // The first page stores "new" and skips the read bonus "b"; the second puts "c" in front and
  // updates "new" where it stands, which gives ["c", "new"]. Its next offset is its own, so this
  // also checks that the paging ends.
  const pages = [
    { items: [notice('new', 'ALCR_NOTIFICATION'), notice('b', 'CBC_BONUS_ACTIVATED', true)], next: { offset: 100 } },
    { items: [notice('c', 'ALCR_NOTIFICATION', true), notice('new', 'ALCR_NOTIFICATION')], next: { offset: 100 } },
  ]
  const { calls } = stubOperations({
    // Offset 0 picks the first page and offset 100 the second.
    getNotifications: ({ offset }: FrontNotificationsRequest) => pages[offset / 100],
    getCustomerNotificationsCount: () => ({ unreadMessagesCount: 2 }),
    doMarkAsDelivered: () => ({}),
    getSiteConfigSettings: () => ({}),
  })
  useEventsBus().initialize()
  const { getters } = useCustomerNotificationsModule()
  const front = useFrontNotificationsStore()
  // While nobody is logged in, creating the stores must not send a request.
  expect([getters.unreadCounter, calls]).toEqual([0, []])

  useAuthStore().setLoggedIn(true)
  useEventsBus().emit(AppBusEvent.USER_LOGIN)
  await vi.waitFor(() => expect(getters.unreadCounter).toBe(2))
  await front.getUnreadNotifications()
  // Two operators' messages and the unread "new" make 3; "c" is already read and adds nothing.
  expect(getters.unreadCounter).toBe(3)
  expect(front.frontNotifications?.map(({ id }) => id)).toEqual(['c', 'new'])
  expect(calls.find(({ name }) => name === 'doMarkAsDelivered')).toMatchObject({ options: { id: 'new' }, silent: true })

  useAuthStore().setLoggedIn(false)
  // The list must be absent again and not just empty.
  expect([getters.unreadCounter, front.frontNotifications]).toEqual([0, undefined])
})

it('alerts to a video call only where there are such calls', async () => {
  const isEnabled = vi.spyOn(useSiteConfigStore(), 'isVideoVerificationFeatureEnabled', 'get').mockReturnValue(true)
  stubOperations({ getNotifications: () => ({ items: [notice('a', 'VIDEO_VERIFICATION')], next: null }) })
  const front = useFrontNotificationsStore()
  // The feature is switched on, but without a notice there is nothing to alert to.
  expect(front.isVideoVerificationAlert).toBe(false)
  await front.getUnreadNotifications(true)
  expect(front.isVideoVerificationAlert).toBe(true)
  isEnabled.mockRestore()
})

it('lets no poll that was under way bring a dismissed video alert back', async () => {
  const late = new Deferred()
  const page = { items: [notice('a', 'VIDEO_VERIFICATION')], next: null }
  const { operations } = stubOperations({ getNotifications: async () => page, doMarkNotification: () => ({}) })
  const front = useFrontNotificationsStore()
  await front.getUnreadNotifications()
  // Holds the second answer back until the alert has been dismissed; it still says that the notice
  // is unread.
  operations.getNotifications = () => late.promise.then(() => page)
  // Not awaited, because the mark has to happen while this load is under way: only then is the id
  // noted as a late read.
  const poll = front.getUnreadNotifications(true)
  await front.markNotification({ id: 'a' })
  late.resolve()
  await poll
  expect(front.videoVerificationNotifications).toEqual([])
})

it('is done with a bonus notice that was clicked, and keeps a message', async () => {
  const items = [notice('bonus', 'CBC_BONUS_ACTIVATED'), notice('message', 'ALCR_NOTIFICATION')]
  stubOperations({ getNotifications: () => ({ items, next: null }), doMarkAsClicked: () => ({}) })
  const notices = useNoticeMessagesStore()
  await notices.load()
  for (const { id } of items) await notices.markAsClicked({ id })
  // An array in toMatchObject must also match in length, so this fails if the bonus notice is
  // still there.
  expect(useFrontNotificationsStore().frontNotifications).toMatchObject([{ id: 'message' }])
})

it('is done with bonus and video notices once they are read, also when the inbox loads everything', async () => {
  // The stub reads this flag at each request, so changing it below changes the next answer.
  let isRead = false
  const types = ['ALCR_NOTIFICATION', 'CBC_BONUS_ACTIVATED', 'VIDEO_VERIFICATION']
  stubOperations({
    getNotifications: () => ({ items: types.map((type) => notice(type, type, isRead)), next: null }),
    doMarkNotification: () => ({}),
  })
  const front = useFrontNotificationsStore()
  await front.getUnreadNotifications()
  expect(front.cbcFrontNotification?.id).toBe('CBC_BONUS_ACTIVATED')

  for (const id of types) await front.markNotification({ id })
  expect(front.frontNotifications).toMatchObject([{ id: 'ALCR_NOTIFICATION', isRead: true }])
  isRead = true
  await front.getAllCustomerNotifications()
  // All three come back as read: the message is updated in place, and the bonus and video notices
  // are not stored again.
  expect(front.frontNotifications).toHaveLength(1)
})
