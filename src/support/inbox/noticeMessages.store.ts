/*
 * Presents the ALCR notices of the front notifications store as inbox messages and keeps no list
 * of its own, so a change there shows here at once. `load` makes that store fetch its notices, and
 * the computed lists then narrow and convert them. Deletions run through `useMessageDeletion`,
 * which works on the same store's pending deletes and takes notices out of it or puts them back.
 */
import { doDeleteNotification, doMarkAsClicked, FrontNotificationType, type AlcrNotification } from '@/api'
import { getApiClient } from '@/api/client'
import { useCustomerMemory } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { CustomerNotificationSource, type MessageRef } from '../notifications/CustomerNotificationMessage'
import { useFrontNotificationsStore } from '../notifications/frontNotifications.store'
import { useMessageDeletion } from '../notifications/useMessageDeletion'
import { fromNotice } from './records'
import { useSourceLoad } from './useSourceLoad'

/** Those of the back end's notices that are messages: the inbox lists and deletes them. */
export const useNoticeMessagesStore = defineStore('notice-messages', () => {
  const front = useFrontNotificationsStore()
  const rememberCustomer = useCustomerMemory()

  // Silent, since the inbox tells of a failure in its own place.
  const { load, hasEnded, failure } = useSourceLoad(() => front.getAllCustomerNotifications(true))

  // Undefined means that nothing is known yet. Once a load has ended, even by failing, a missing
  // list counts as empty.
  const alcrNotifications = computed(
    () =>
      front.frontNotifications?.filter((notice) => notice.type === FrontNotificationType.ALCR_NOTIFICATION) ??
      (hasEnded.value ? [] : undefined),
  )
  const preparedCustomerMessages = computed(() => alcrNotifications.value?.map(fromNotice))

  async function markAsClicked({ id }: { id: string }): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const notice = front.frontNotifications?.find((known) => known.id === id)
    // A notice that is not held is sent too, as its `isClicked` is undefined; one already clicked
    // costs no request.
    if (!notice?.isClicked) {
      await doMarkAsClicked(getApiClient(), (data) => data.mutations.frontNotifications.markAsClicked, {
        options: { id },
      })
    }
    // The customer was remembered before the request, so an answer that comes after a change of
    // customer removes nothing from the new one's list.
    if (isSameCustomer() && notice?.type === FrontNotificationType.CBC_BONUS_ACTIVATED)
      front.removeFrontNotification(id)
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
    // This also throws for an ALCR message as long as there is no list to find it in.
    if (source !== CustomerNotificationSource.ALCR || !alcrNotifications.value) {
      throw new Error('You cannot call delete message on not ALCR message type')
    }
    await deleteMultiple(alcrNotifications.value.filter((notice) => notice.id === id))
  }

  return { alcrNotifications, preparedCustomerMessages, failure, load, markAsClicked, deleteMessage, deleteMultiple }
})
