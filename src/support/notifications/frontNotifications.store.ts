import {
  doMarkAsDelivered,
  FrontNotificationType,
  getNotifications as requestNotifications,
  type FrontNotification,
} from '@/api'
import { getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useSessionEnd, useSessionMemory } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'

const { ALCR_NOTIFICATION, CBC_BONUS_ACTIVATED, VIDEO_VERIFICATION } = FrontNotificationType
const pageSize = 100

/** What the back end has to say to the customer inside the application. */
export const useFrontNotificationsStore = defineStore('front-notifications', () => {
  const siteConfig = useSiteConfigStore()
  const rememberSession = useSessionMemory()

  /** Absent until the first page is there. */
  const frontNotifications = shallowRef<readonly FrontNotification[]>()
  useSessionEnd(() => (frontNotifications.value = undefined))

  const videoVerificationNotifications = computed(
    () => frontNotifications.value?.filter(({ type }) => type === VIDEO_VERIFICATION) ?? [],
  )
  const isVideoVerificationAlert = computed(
    () => siteConfig.isVideoVerificationFeatureEnabled && videoVerificationNotifications.value.length > 0,
  )
  const unreadCustomerMessagesCounter = computed(
    () => frontNotifications.value?.filter(({ type, isRead }) => type === ALCR_NOTIFICATION && !isRead).length ?? 0,
  )

  /** New ones come to the front; a known one is brought up to date where it stands. */
  function store(notification: FrontNotification) {
    const held = frontNotifications.value ?? []
    const isKnown = held.some(({ id }) => id === notification.id)
    frontNotifications.value = isKnown
      ? held.map((known) => (known.id === notification.id ? notification : known))
      : [notification, ...held]
  }

  async function getNotifications({ unread, silent = false }: { unread: boolean; silent?: boolean }): Promise<void> {
    const isSameSession = rememberSession()
    let page = { limit: pageSize, offset: 0 }
    for (;;) {
      const { items, next } = await requestNotifications(
        getApiClient(),
        (data) => data.queries.frontNotifications.getNotifications,
        { options: { unread, types: [ALCR_NOTIFICATION, CBC_BONUS_ACTIVATED, VIDEO_VERIFICATION], ...page } },
        { silent },
      )
      if (!isSameSession()) return
      frontNotifications.value ??= []
      for (const item of items) {
        if (item.type !== CBC_BONUS_ACTIVATED || !item.isRead) store(item)
        if (!item.isDelivered) void markAsDelivered(item.id)
      }
      // A page that leads to itself would be asked for without end.
      if (!next || next.offset <= page.offset) return
      page = next
    }
  }

  return {
    frontNotifications,
    videoVerificationNotifications,
    isVideoVerificationAlert,
    unreadCustomerMessagesCounter,
    getNotifications,
    getUnreadNotifications: (silent = false) => getNotifications({ unread: true, silent }),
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
