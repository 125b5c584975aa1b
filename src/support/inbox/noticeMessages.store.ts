import { doDeleteNotification, doMarkAsClicked, FrontNotificationType, type AlcrNotification } from '@/api'
import { getApiClient } from '@/api/client'
import { useSessionEnd, useSessionMemory } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { CustomerNotificationSource, type MessageRef } from '../notifications/CustomerNotificationMessage'
import { useFrontNotificationsStore } from '../notifications/frontNotifications.store'
import { useMessageDeletion } from '../notifications/useMessageDeletion'
import { fromNotice } from './records'

/** Those of the back end's notices that are messages: the inbox lists and deletes them. */
export const useNoticeMessagesStore = defineStore('notice-messages', () => {
  const front = useFrontNotificationsStore()
  const rememberSession = useSessionMemory()

  /** A failed load counts too: one source must not keep the others out of the inbox. */
  const hasLoadEnded = shallowRef(false)
  useSessionEnd(() => (hasLoadEnded.value = false))

  const alcrNotifications = computed(
    () =>
      front.frontNotifications?.filter((notice) => notice.type === FrontNotificationType.ALCR_NOTIFICATION) ??
      (hasLoadEnded.value ? [] : undefined),
  )
  const preparedCustomerMessages = computed(() => alcrNotifications.value?.map(fromNotice))

  async function load(): Promise<void> {
    const isSameSession = rememberSession()
    try {
      await front.getAllCustomerNotifications()
    } finally {
      if (isSameSession()) hasLoadEnded.value = true
    }
  }

  async function markAsClicked({ id }: { id: string }): Promise<void> {
    const isSameSession = rememberSession()
    const notice = front.frontNotifications?.find((known) => known.id === id)
    if (!notice?.isClicked) {
      await doMarkAsClicked(getApiClient(), (data) => data.mutations.frontNotifications.markAsClicked, {
        options: { id },
      })
    }
    if (isSameSession() && notice?.type === FrontNotificationType.CBC_BONUS_ACTIVATED) front.removeFrontNotification(id)
  }

  const deleteMultiple = useMessageDeletion({
    source: CustomerNotificationSource.ALCR,
    pendingDeletes: front.pendingDeletes,
    idOf: ({ id }: AlcrNotification) => id,
    drop: (notices) => notices.forEach(({ id }) => front.removeFrontNotification(id)),
    restore: (notices) => notices.forEach((notice) => front.storeNotification(notice)),
    send: (id) =>
      doDeleteNotification(getApiClient(), (data) => data.mutations.frontNotifications.delete, { options: { id } }),
  })

  async function deleteMessage({ id, source }: MessageRef): Promise<void> {
    if (source !== CustomerNotificationSource.ALCR || !alcrNotifications.value) {
      throw new Error('You cannot call delete message on not ALCR message type')
    }
    await deleteMultiple(alcrNotifications.value.filter((notice) => notice.id === id))
  }

  return { alcrNotifications, preparedCustomerMessages, load, markAsClicked, deleteMessage, deleteMultiple }
})
