import { noop } from '@/core/async'
import { useTimeout } from '@/core/utils/dom'
import { useCustomerMemory } from '@/customer/session'
import { computed, nextTick, shallowReadonly, shallowRef, watch } from 'vue'
import { LiveChatMessageType } from '../client/records'
import { useLiveChatStore } from '../store/liveChat.store'
import { LiveChatMode } from '../store/LiveChatMode'

/** The text area is enabled again by then, and takes the focus. */
const refocusDelay = 200

interface ReturnedText {
  text: string
  timesSent: number
}

interface DraftOptions {
  getDefaultSubject: () => string
  getBetId: () => string
  focusInput: () => void
}

/** The text in the footer, until the service has accepted it. */
export function useChatDraft({ getDefaultSubject, getBetId, focusInput }: DraftOptions) {
  const chat = useLiveChatStore()
  const rememberCustomer = useCustomerMemory()
  const message = shallowRef('')
  const isSending = shallowRef(false)
  const refocus = useTimeout(focusInput)
  /** A text that came back, and how often the chat had held it before. */
  const returned = shallowRef<ReturnedText>()
  /** Until the customer changes or sends it. */
  const isReturned = computed(() => !isSending.value && returned.value?.text === message.value)

  watch(message, (text) => text && chat.setUserTypingDate(Date.now()))
  watch(
    getDefaultSubject,
    (subject, before) => {
      // A page's subject gives way to the next page's. What the customer has typed stays.
      const isTyped = message.value !== '' && message.value !== before
      if (chat.mode !== LiveChatMode.started && !isTyped) message.value = subject
    },
    { immediate: true },
  )
  // A chat whose start seemed to have failed may turn up while the customer is typing on.
  watch(
    () => chat.mode,
    (mode) => mode === LiveChatMode.started && message.value === getDefaultSubject() && (message.value = ''),
  )

  function countSent(text: string): number {
    const { question, conversation } = chat.currentChat
    const written = conversation.filter(({ messageType }) => messageType === LiveChatMessageType.client)
    return [question, ...written.map(({ message }) => message)].filter((sent) => sent === text).length
  }

  // Perhaps only the answer was lost. Once the chat shows the text, the customer must not send it again.
  const hasArrived = ({ text, timesSent }: ReturnedText) => countSent(text) > timesSent
  watch([returned, () => chat.currentChat], () => {
    if (!returned.value || !hasArrived(returned.value)) return
    if (message.value === returned.value.text) message.value = ''
    returned.value = undefined
  })

  async function deliver(text: string, isSameCustomer: () => boolean): Promise<boolean> {
    if (chat.isInDoubt) {
      const before = returned.value
      await chat.catchUp()
      if (!isSameCustomer()) return false
      if (before?.text === text && hasArrived(before)) return true
    }
    if (chat.mode === LiveChatMode.opened) return chat.startChat({ question: text, betId: getBetId() })
    return chat.isChatLive && chat.message(text)
  }

  async function send(text: string): Promise<void> {
    if (isSending.value) return
    isSending.value = true
    message.value = ''
    void nextTick(focusInput)
    // A start leaves the chat before behind.
    const timesSent = chat.mode === LiveChatMode.opened ? 0 : countSent(text)
    const isSameCustomer = rememberCustomer()

    // The poll's failure is not the message's: put back, it would be sent twice.
    if (await deliver(text, isSameCustomer).catch(() => false)) {
      returned.value = undefined
      chat.getChat().catch(noop)
    } else if (isSameCustomer()) {
      message.value = text
      returned.value = { text, timesSent }
    }

    isSending.value = false
    await nextTick()
    refocus.start(refocusDelay)
  }

  return { message, isSending: shallowReadonly(isSending), isReturned, send }
}
