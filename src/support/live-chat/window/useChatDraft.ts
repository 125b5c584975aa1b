import { noop } from '@/core/async'
import { useTimeout } from '@/core/utils/dom'
import { nextTick, shallowReadonly, shallowRef, watch } from 'vue'
import { LiveChatMessageType } from '../client/records'
import { useLiveChatStore } from '../store/liveChat.store'
import { LiveChatMode } from '../store/LiveChatMode'

/** The text area is enabled again by then, and takes the focus. */
const refocusDelay = 200

interface DraftOptions {
  getDefaultSubject: () => string
  getBetId: () => string
  focusInput: () => void
}

/** The text in the footer, until the service has accepted it. */
export function useChatDraft({ getDefaultSubject, getBetId, focusInput }: DraftOptions) {
  const chat = useLiveChatStore()
  const message = shallowRef('')
  const isSending = shallowRef(false)
  const refocus = useTimeout(focusInput)
  /** The last text that came back, and how often the chat held it before. */
  const returned = shallowRef({ text: '', timesSent: 0 })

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
  watch(
    () => chat.mode,
    (mode) => mode === LiveChatMode.started && (message.value = ''),
  )

  const countSent = (text: string) =>
    chat.currentChat.conversation.filter(
      ({ messageType, message }) => messageType === LiveChatMessageType.client && message === text,
    ).length

  // Perhaps only the answer was lost. Once the chat shows the message, the customer must not send it again.
  watch([returned, () => chat.currentChat], () => {
    const { text, timesSent } = returned.value
    if (text === message.value && countSent(text) > timesSent) message.value = ''
  })

  async function deliver(text: string): Promise<boolean> {
    if (chat.mode === LiveChatMode.opened) return chat.startChat({ question: text, betId: getBetId() })
    return chat.isChatLive && chat.message(text)
  }

  async function send(text: string): Promise<void> {
    if (isSending.value) return
    isSending.value = true
    message.value = ''
    void nextTick(focusInput)
    const timesSent = countSent(text)

    // The poll's failure is not the message's: put back, it would be sent twice.
    if (await deliver(text).catch(() => false)) chat.getChat().catch(noop)
    else {
      message.value = text
      returned.value = { text, timesSent }
    }

    isSending.value = false
    await nextTick()
    refocus.start(refocusDelay)
  }

  return { message, isSending: shallowReadonly(isSending), send }
}
