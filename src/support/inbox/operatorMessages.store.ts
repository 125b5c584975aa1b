/*
 * Holds the operators' messages to the customer and keeps the unread count in step with them.
 * Loading, reading and deleting all change the list through `setMessages`, which leaves out what
 * is being deleted and writes the count. The customer's own changes get there through
 * `changeMessages`, which also moves the stored mark for the pop-up. A load or a read that ends
 * after the customer has changed leaves the list alone, and the end of the session clears both
 * list and mark.
 */
import {
  doReadCustomerNotification,
  getCustomerNotifications,
  removeCustomerMessage,
  type OperatorMessage,
} from '@/api'
import { getApiClient } from '@/api/client'
import { isRecord } from '@/core/guards'
import { localStorageManager } from '@/core/storage'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { CustomerNotificationSource, type MessageRef } from '../notifications/CustomerNotificationMessage'
import { useCustomerNotificationsModule } from '../notifications/customerNotifications.module'
import { useLateReads } from '../notifications/lateReads'
import { usePendingDeletes } from '../notifications/pendingDeletes'
import { useMessageDeletion } from '../notifications/useMessageDeletion'
import { fromOperatorMessage, OperatorMessageStatus } from './records'
import { useSourceLoad } from './useSourceLoad'

/** How many were unread when the customer last put the "new messages" pop-up off; only more bring it back. */
const postponedCounterKey = 'customer-notifications-postponed-unread-counter'

/**
 * Makes a copy, since `messages` is a shallow ref: a status changed inside the held list would
 * update nothing that depends on it.
 */
const asRead = (message: OperatorMessage) => ({ ...message, status: OperatorMessageStatus.READ })

/** The messages that operators write to the customer. */
export const useOperatorMessagesStore = defineStore('operator-messages', () => {
  const counts = useCustomerNotificationsModule()
  const rememberCustomer = useCustomerMemory()
  const pendingDeletes = usePendingDeletes<number>()
  const lateReads = useLateReads<number>()

  /** Absent until a load has succeeded; until then the server's count holds. */
  const messages = shallowRef<readonly OperatorMessage[]>()
  const { load, hasEnded, failure } = useSourceLoad(() => lateReads.during(loadList))
  useSessionEnd(() => {
    messages.value = undefined
    resetModal()
  })

  // Undefined while the first load runs, but an empty list after a failed one, so that this source
  // counts as finished.
  const preparedMessages = computed(() => messages.value?.map(fromOperatorMessage) ?? (hasEnded.value ? [] : undefined))

  function hideModal() {
    localStorageManager.setItem(postponedCounterKey, String(counts.getters.unreadNoModalCounter))
  }

  function resetModal() {
    localStorageManager.removeItem(postponedCounterKey)
  }

  // A missing or non-numeric entry counts as 0.
  const getPostponedUnreadCounter = () => Number(localStorageManager.getItem(postponedCounterKey)) || 0

  function setMessages(list: readonly OperatorMessage[]) {
    // A fresh list may still contain a message whose deletion is under way. It is left out of the
    // count as well: of three unread messages with one being deleted, 2 are counted.
    const kept = list.filter(({ id }) => !pendingDeletes.has(id))
    messages.value = kept
    counts.mutations.updateUnreadCount(kept.filter(({ status }) => status === OperatorMessageStatus.UNREAD).length)
  }

  /** What the customer has done themselves never brings the pop-up. */
  function changeMessages(change: (held: readonly OperatorMessage[]) => readonly OperatorMessage[]) {
    // Without a list there is nothing to count, and writing 0 would overwrite the server's count.
    if (!messages.value) return
    setMessages(change(messages.value))
    // The counter is read only after `setMessages` has written the new count. If it then stands at
    // 2, the mark becomes 2; at 0 the mark is removed, which reads back as 0.
    if (counts.getters.unreadNoModalCounter > 0) hideModal()
    else resetModal()
  }

  /** Silent, since the inbox tells of a failure in its own place. */
  async function loadList(): Promise<void> {
    // Has to be taken before the request, as it is compared with the customer who is there when
    // the answer arrives.
    const isSameCustomer = rememberCustomer()
    const { allOperatorMessages } = await getCustomerNotifications(
      getApiClient(),
      (data) => data.queries.customer.listOperatorMessages,
      { options: {} },
      { silent: true },
    )
    if (!isSameCustomer()) return
    // A missing list becomes an empty one, and entries that are not objects are dropped so that
    // the others can still be shown.
    const readable = allOperatorMessages?.filter(isRecord) ?? []
    // The server may have put its answer together before it learned of a read, so a message noted
    // as read meanwhile does not turn unread again.
    setMessages(readable.map((message) => (lateReads.has(message.id) ? asRead(message) : message)))
  }

  async function setRead({ id }: MessageRef): Promise<void> {
    const isSameCustomer = rememberCustomer()
    await doReadCustomerNotification(getApiClient(), (data) => data.mutations.customer.updateMessageStatus, {
      options: { messageId: String(id) },
    })
    if (!isSameCustomer()) return
    // Noted apart from the list, because `changeMessages` does nothing while no list is held; a
    // load still under way then finds the read here.
    lateReads.note(Number(id))
    changeMessages((held) => held.map((message) => (message.id === id ? asRead(message) : message)))
  }

  const deleteMultiple = useMessageDeletion({
    source: CustomerNotificationSource.CMS,
    pendingDeletes,
    idOf: ({ id }: OperatorMessage) => id,
    // Goes by the pending ids and not by the messages handed in, so the ids have to be pending
    // before this is called.
    drop: () => changeMessages((held) => held.filter(({ id }) => !pendingDeletes.has(id))),
    // The ids must no longer be pending by now, or `setMessages` would filter the messages out
    // again. They return at the end of the list.
    restore: (failed) => changeMessages((held) => [...held, ...failed]),
    send: (messageId) =>
      removeCustomerMessage(getApiClient(), (data) => data.mutations.customer.messages.deleteMessage, {
        options: { messageId },
      }),
  })

  async function deleteMessage({ id }: MessageRef): Promise<void> {
    await deleteMultiple(messages.value?.filter((message) => message.id === id) ?? [])
  }

  return {
    messages,
    preparedMessages,
    failure,
    load,
    setRead,
    deleteMessage,
    deleteMultiple,
    hideModal,
    resetModal,
    getPostponedUnreadCounter,
  }
})
