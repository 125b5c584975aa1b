import { computed, shallowRef } from 'vue'
import { createChatRecord, isLive, type LiveChatRecord, type LiveChatUploadedFile } from '../client/records'
import { LiveChatMode } from './LiveChatMode'

/** The state of the store `live-chat`, and what follows from it. */
export function useChatState() {
  const mode = shallowRef(LiveChatMode.opened)
  const currentChat = shallowRef(createChatRecord())
  const lastChat = shallowRef<LiveChatRecord>()
  /** Messages that came while the window was hidden. */
  const messagesSize = shallowRef(0)

  return {
    mode,
    currentChat,
    lastChat,
    messagesSize,
    /** False while the service is being asked what to show. */
    loaded: shallowRef(false),
    enabled: shallowRef(false),
    muted: shallowRef(false),
    /** The widget shows the window. */
    isOpened: shallowRef(false),
    /** The window's own word on that; messages count as unseen while it holds. */
    hidden: shallowRef(true),
    /** The window opens as soon as the widget is there, which is after the login. */
    openOnCreated: shallowRef(false),
    code: shallowRef(''),
    session: shallowRef(''),
    endpoint: shallowRef(''),
    startText: shallowRef(''),
    /** A record has come since the chat was started. */
    chatDataReceived: shallowRef(false),
    /** The answer to a start or a message was lost, and either may have arrived all the same. */
    isInDoubt: shallowRef(false),
    userTypingDate: shallowRef(Date.now()),
    tempFiles: shallowRef<readonly LiveChatUploadedFile[]>([]),
    loadingFilesCounter: shallowRef(0),

    /** The chat on the screen. */
    activeChat: computed(() => (mode.value === LiveChatMode.preopened && lastChat.value) || currentChat.value),
    isChatLive: computed(() => isLive(currentChat.value)),
    staffTyping: computed(() => currentChat.value.typing && isLive(currentChat.value)),
    isChatActive: computed(() => mode.value === LiveChatMode.started || messagesSize.value > 0),
    newMessagesSize: computed(() => Math.max(0, messagesSize.value)),
  }
}

export type ChatState = ReturnType<typeof useChatState>
