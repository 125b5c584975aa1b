/*
 * Holds the customer's in-app notices in one list, filled by paged requests and by web socket
 * pushes, and derives the bonus notice, the video alert and the unread count from it. Both ways in
 * go through storeNotification, which skips ids whose delete is pending. Loads run inside
 * lateReads.during, so that markNotification can note the ids that a slower answer would still
 * call unread. The list is replaced and not changed in place, because a shallowRef reacts only to
 * a new value.
 */
import {
  doMarkAsDelivered,
  doMarkNotification,
  FrontNotificationType,
  getNotifications as requestNotifications,
  type FrontNotification,
} from '@/api'
import { getApiClient, useWebSocketSubscriptions } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { isRecord } from '@/core/guards'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useLateReads } from './lateReads'
import { usePendingDeletes } from './pendingDeletes'

const { ALCR_NOTIFICATION, CBC_BONUS_ACTIVATED, VIDEO_VERIFICATION } = FrontNotificationType
const pageSize = 100
const pollingInterval = 30_000

/**
 * What the back end has to say to the customer inside the application. Every customer's start loads this file: what
 * only the inbox does with notices stands in `inbox/noticeMessages.store.ts`.
 */
export const useFrontNotificationsStore = defineStore('front-notifications', () => {
  const siteConfig = useSiteConfigStore()
  const rememberCustomer = useCustomerMemory()
  const pendingDeletes = usePendingDeletes<string>()
  const lateReads = useLateReads<string>()

  /** Absent until the first page is there. */
  const frontNotifications = shallowRef<readonly FrontNotification[]>()
  useSessionEnd(() => (frontNotifications.value = undefined))

  // If there are several, the one that entered the list last wins, since new notices are put in
  // front.
  const cbcFrontNotification = computed(
    () => frontNotifications.value?.find((notice) => notice.type === CBC_BONUS_ACTIVATED) ?? null,
  )
  const videoVerificationNotifications = computed(
    () => frontNotifications.value?.filter((notice) => notice.type === VIDEO_VERIFICATION) ?? [],
  )
  const isVideoVerificationAlert = computed(
    () => siteConfig.isVideoVerificationFeatureEnabled && videoVerificationNotifications.value.length > 0,
  )
  // An unread message, a read message and an unread bonus notice together count as 1.
  const unreadCustomerMessagesCounter = computed(
    () => frontNotifications.value?.filter(({ type, isRead }) => type === ALCR_NOTIFICATION && !isRead).length ?? 0,
  )

  /** New ones come to the front; a known one is brought up to date where it stands. */
  function storeNotification(notification: FrontNotification) {
    if (pendingDeletes.has(notification.id)) return
    const held = frontNotifications.value ?? []
    const isKnown = held.some(({ id }) => id === notification.id)
    // With [a, b] held, storing b again gives [a, b] with b's fields merged, and storing c gives
    // [c, a, b]. Fields that the newer copy lacks keep their old values.
    frontNotifications.value = isKnown
      ? held.map((known) => (known.id === notification.id ? { ...known, ...notification } : known))
      : [notification, ...held]
  }

  function removeFrontNotification(id: string) {
    frontNotifications.value = frontNotifications.value?.filter((notice) => notice.id !== id)
  }

  async function loadPages(unread: boolean, silent: boolean): Promise<void> {
    const isSameCustomer = rememberCustomer()
    let page = { limit: pageSize, offset: 0 }
    // Each page must have a larger offset than the one before: after offset 0 a next of 100 is
    // followed, and a second next of 100 ends the loop.
    for (;;) {
      const { items, next } = await requestNotifications(
        getApiClient(),
        (data) => data.queries.frontNotifications.getNotifications,
        { options: { unread, types: [ALCR_NOTIFICATION, CBC_BONUS_ACTIVATED, VIDEO_VERIFICATION], ...page } },
        { silent },
      )
      if (!isSameCustomer()) return
      // From here on an empty list means that nothing was found, while undefined means that
      // nothing was loaded.
      frontNotifications.value ??= []
      for (const item of items.filter(isRecord)) {
        const isRead = item.isRead || lateReads.has(item.id)
        // The others are done with once they are read: a dismissed alert must not come back with the inbox.
        if (item.type === ALCR_NOTIFICATION || !isRead) storeNotification({ ...item, isRead })
        // Not awaited, so that the confirmation does not hold up the paging. It also goes out for
        // notices that were not stored.
        if (!item.isDelivered) void markAsDelivered(item.id)
      }
      // A page that leads to itself would be asked for without end.
      if (!next || next.offset <= page.offset) return
      page = next
    }
  }

  const getNotifications = ({ unread, silent = false }: { unread: boolean; silent?: boolean }) =>
    lateReads.during(() => loadPages(unread, silent))
  // This is also the polling callback below, so whatever its caller passes first is taken as
  // silent.
  const getUnreadNotifications = (silent = false) => getNotifications({ unread: true, silent })

  // The server comes first: if the request fails, the list stays as it was and the notice remains
  // unread.
  async function markNotification({ id }: { id: string }): Promise<void> {
    const isSameCustomer = rememberCustomer()
    await doMarkNotification(getApiClient(), (data) => data.mutations.frontNotifications.markAsRead, {
      options: { id },
    })
    if (!isSameCustomer()) return
    // Notes the id before the next answer can arrive; without a load under way this does nothing.
    lateReads.note(id)
    const notice = frontNotifications.value?.find((known) => known.id === id)
    if (notice?.type === ALCR_NOTIFICATION) storeNotification({ ...notice, isRead: true })
    else removeFrontNotification(id)
  }

  useWebSocketSubscriptions().subscribeAuthorized({
    method: 'onFrontNotification',
    onMessage({ onFrontNotification: notice }) {
      // The flags stand after the spread and so win over what the push carries. A known notice
      // that is pushed again becomes unread again.
      storeNotification({ ...notice, isDelivered: false, isClicked: false, isRead: false })
      void markAsDelivered(notice.id)
    },
    isEnabled: () => siteConfig.webSockets?.isSocketStickyBonusStatus ?? false,
    polling: { timeout: pollingInterval, callback: getUnreadNotifications, callOnLogin: true },
  })

  return {
    frontNotifications,
    pendingDeletes,
    cbcFrontNotification,
    videoVerificationNotifications,
    isVideoVerificationAlert,
    unreadCustomerMessagesCounter,
    getNotifications,
    getUnreadNotifications,
    getAllCustomerNotifications: (silent = false) => getNotifications({ unread: false, silent }),
    markNotification,
    storeNotification,
    removeFrontNotification,
  }
})

/** Silent, since every load tries again. */
async function markAsDelivered(id: string): Promise<void> {
  await doMarkAsDelivered(
    getApiClient(),
    (data) => data.mutations.frontNotifications.markAsDelivered,
    { options: { id } },
    { silent: true },
  )
}
