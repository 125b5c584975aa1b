import { noop } from '@/core/async'
import { useTimeout } from '@/core/utils/dom'
import { nextTick, shallowReadonly, shallowRef, watch } from 'vue'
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

  watch(message, (text) => text && chat.setUserTypingDate(Date.now()))
  watch(getDefaultSubject, (subject) => chat.mode === LiveChatMode.started || (message.value = subject), {
    immediate: true,
  })
  watch(
    () => chat.mode,
    (mode) => mode === LiveChatMode.started && (message.value = ''),
  )

  async function deliver(text: string): Promise<boolean> {
    if (chat.mode === LiveChatMode.opened) return chat.startChat({ question: text, betId: getBetId() })
    return chat.isChatLive && chat.message(text)
  }

  async function send(text: string): Promise<void> {
    if (isSending.value) return
    isSending.value = true
    message.value = ''
    void nextTick(focusInput)

    // The poll's failure is not the message's: put back, it would be sent twice.
    if (await deliver(text).catch(() => false)) chat.getChat().catch(noop)
    else message.value = text

    isSending.value = false
    await nextTick()
    refocus.start(refocusDelay)
  }

  return { message, isSending: shallowReadonly(isSending), send }
}
