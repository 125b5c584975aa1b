import { useAuthStore } from '@/core/app/stores/session'
import { noop } from '@/core/async'
import { useTimeout } from '@/core/utils/dom'
import { useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useFastTrackStore } from '../crm/fastTrack.store'
import {
  CustomerNotificationSource,
  keyOf,
  newestFirst,
  type MessageRef,
} from '../notifications/CustomerNotificationMessage'
import { useCustomerNotificationsModule } from '../notifications/customerNotifications.module'
import { useFrontNotificationsStore } from '../notifications/frontNotifications.store'
import { useNoticeMessagesStore } from './noticeMessages.store'
import { useOperatorMessagesStore } from './operatorMessages.store'

const { ALCR, CMS, FAST_TRACK } = CustomerNotificationSource

/** A slow source does not keep the messages of the others away for longer. */
const longestWaitForSources = 2_000

/** The customer's one inbox: the messages of three sources as one list, and each deed passed to its source. */
export const useInboxStore = defineStore('inbox', () => {
  const auth = useAuthStore()
  const counts = useCustomerNotificationsModule()
  const crm = useFastTrackStore()
  const notices = useNoticeMessagesStore()
  const operators = useOperatorMessagesStore()

  const isEditing = shallowRef(false)
  const checkedMessages = shallowRef<readonly MessageRef[]>([])
  const isWaitOver = shallowRef(false)
  const wait = useTimeout(() => (isWaitOver.value = true))
  useSessionEnd(() => {
    stopEditing()
    wait.stop()
    isWaitOver.value = false
  })

  watch(
    () => crm.unreadCounter,
    (crmUnreadCounter) => counts.mutations.update({ crmUnreadCounter }),
    { immediate: true, flush: 'sync' },
  )

  /** Each is absent until its source's first load has ended. */
  const lists = computed(() => [crm.preparedMessages, notices.preparedCustomerMessages, operators.preparedMessages])
  const heldMessages = computed(() => newestFirst(lists.value.flatMap((list) => list ?? [])))
  const isComplete = computed(() => lists.value.every(Boolean))
  const isWaiting = computed(() => !isComplete.value && !isWaitOver.value)
  /** Absent until there is something to say: for a moment all sources are waited for, then any message is enough. */
  const allMessages = computed(() => {
    if (isWaiting.value || (!isComplete.value && heldMessages.value.length === 0)) return undefined
    return heldMessages.value
  })
  /** Of a source whose messages may be missing. */
  const failure = computed(() => (isWaiting.value ? undefined : (operators.failure ?? notices.failure)))
  const modalMessages = computed(() => {
    const messages = [...(crm.preparedMessages ?? []), ...(notices.preparedCustomerMessages ?? [])]
    return newestFirst(messages.filter(({ isModal, isRead }) => isModal && !isRead))
  })
  const latestUnreadMessage = computed(() => heldMessages.value.find(({ isModal, isRead }) => !isModal && !isRead))

  function messageByIdAndSource(wanted: { id: number | string; source: string }) {
    const wantedKey = keyOf(wanted)
    return heldMessages.value.find(({ key }) => key === wantedKey)
  }

  /** Loads all sources side by side and ends with the operators' list; the others may still be on their way. */
  async function loadMessages(silent = true): Promise<void> {
    if (!auth.isLoggedIn) return
    wait.start(longestWaitForSources)
    void crm.fetchMessages()
    const noticesLoad = notices.load()
    // Both come from one server: when both fail, the customer is told once.
    noticesLoad.catch(noop)
    await operators.load(silent)
    if (operators.messages?.length === 0) stopEditing()
    // Not waited for; its failure goes to the application's handler.
    void noticesLoad.then(noop)
  }

  /** Ends when every source has answered or failed, and tells of no failure. */
  async function settleSources(): Promise<void> {
    if (auth.isLoggedIn) await Promise.allSettled([crm.fetchMessages(), notices.load(), operators.load()])
  }

  function setRead(message: MessageRef): Promise<void> {
    if (message.source === CMS) return operators.setRead(message)
    if (message.source === FAST_TRACK) return crm.setMessageAsRead(message)
    return useFrontNotificationsStore().markNotification({ id: String(message.id) })
  }

  /** Only the notices' source counts clicks. */
  async function setClicked({ id, source }: MessageRef): Promise<void> {
    if (source === ALCR) await notices.markAsClicked({ id: String(id) })
  }

  /** A message that could not be deleted comes back without a word. */
  function deleteMessage(message: MessageRef): Promise<void> {
    return { [CMS]: operators, [FAST_TRACK]: crm, [ALCR]: notices }[message.source].deleteMessage(message)
  }

  /** Gives the messages that could not be deleted. */
  async function deleteWhere(isMeant: (message: MessageRef) => boolean): Promise<MessageRef[]> {
    const failed = await Promise.all([
      crm.deleteMultiple(crm.messages?.filter(({ MessageId: id }) => isMeant({ id, source: FAST_TRACK })) ?? []),
      notices.deleteMultiple(notices.alcrNotifications?.filter(({ id }) => isMeant({ id, source: ALCR })) ?? []),
      operators.deleteMultiple(operators.messages?.filter(({ id }) => isMeant({ id, source: CMS })) ?? []),
    ])
    return failed.flat()
  }

  function deleteChecked(): Promise<MessageRef[]> {
    const keys = new Set(checkedMessages.value.map(keyOf))
    clearChecked()
    return deleteWhere((message) => keys.has(keyOf(message)))
  }

  function toggleCheck({ id, source }: MessageRef) {
    const others = checkedMessages.value.filter((checked) => checked.id !== id || checked.source !== source)
    checkedMessages.value = others.length < checkedMessages.value.length ? others : [...others, { id, source }]
  }

  function clearChecked() {
    checkedMessages.value = []
  }

  function stopEditing() {
    isEditing.value = false
    clearChecked()
  }

  return {
    allMessages,
    failure,
    modalMessages,
    latestUnreadMessage,
    isEditing,
    checkedMessages,
    messageByIdAndSource,
    loadMessages,
    settleSources,
    setRead,
    setClicked,
    deleteMessage,
    deleteChecked,
    deleteAll: () => deleteWhere(() => true),
    toggleCheck,
    setChecked: ({ id, source }: MessageRef) => void (checkedMessages.value = [{ id, source }]),
    setEditing: (value: boolean) => void (isEditing.value = value),
    stopEditing,
  }
})
