/*
 * Builds the writes to the chat state that send no request: most replace a single ref, while the
 * rest keep several refs in step. The refs are shallow, so records and file lists are replaced by
 * new objects here; a change inside one would not reach the computed values of useChatState.
 */
import type { LiveChatData } from '@/api'
import { isSecureAddress } from '@/core/utils/text'
import type { Ref } from 'vue'
import {
  createChatRecord,
  type LiveChatRecord,
  type LiveChatStatus,
  type LiveChatUploadedFile,
} from '../client/records'
import { LiveChatMode } from './LiveChatMode'
import { startedChat } from './startedChat'
import type { ChatState } from './useChatState'

const setter =
  <Value>(member: Ref<Value>) =>
  (value: Value) =>
    void (member.value = value)

/** The verbs of the store `live-chat` that ask no server. */
export function useChatSetters(state: ChatState) {
  const { currentChat, lastChat, mode, tempFiles, messagesSize } = state
  // Merges over the current record, so the fields that are not named keep their values.
  const changeChat = (change: Partial<LiveChatRecord>) => void (currentChat.value = { ...currentChat.value, ...change })

  function updateChatSettings(chatData: LiveChatData | null) {
    const endpoint = chatData?.endpoint ?? ''
    // An address that fails the check is stored as '', and `ask` in useChatRequests then gives
    // undefined without calling the service.
    state.endpoint.value = isSecureAddress(endpoint) ? endpoint : ''
    state.code.value = chatData?.code ?? ''
    state.session.value = chatData?.session ?? ''
    if (!state.endpoint.value) state.enabled.value = false
  }

  function setHiddenCallback(hidden: boolean) {
    state.hidden.value = hidden
    // Hiding changes only the flag. Showing clears the unseen count, but a live chat keeps its
    // mark on the device.
    if (hidden) return
    messagesSize.value = 0
    if (!state.isChatLive.value) startedChat.forget()
  }

  /** After a lost answer the chat may show files that still seem to wait. */
  function forgetSentFiles() {
    if (tempFiles.value.length === 0) return
    // Files are matched by url: with a and b waiting and a in the conversation, only b stays.
    const sent = new Set(currentChat.value.conversation.flatMap(({ files }) => files.map(({ url }) => url)))
    tempFiles.value = tempFiles.value.filter(({ url }) => !sent.has(url))
  }

  /** The chat on the screen stays there, as the previous one. */
  function showAsPreviousChat() {
    // Must come before the mode changes: in preopened mode activeChat would give an older
    // lastChat, if there is one.
    lastChat.value = state.activeChat.value
    mode.value = LiveChatMode.preopened
  }

  // The endpoint, the code and openOnCreated are left alone; useChatOpening sets the last when the
  // widget goes and reads it at the next mount.
  function resetState() {
    // A guest has no chat, whatever the last customer had.
    state.enabled.value = false
    state.session.value = ''
    state.hidden.value = true
    state.chatDataReceived.value = false
    state.isInDoubt.value = false
    state.loadingFilesCounter.value = 0
    mode.value = LiveChatMode.opened
    currentChat.value = createChatRecord()
    lastChat.value = undefined
    tempFiles.value = []
    messagesSize.value = 0
  }

  return {
    setEnabled: setter(state.enabled),
    setCurrentChat: setter(currentChat),
    setLoaded: setter(state.loaded),
    setMode: setter(mode),
    setHidden: setter(state.hidden),
    setChatDataReceived: setter(state.chatDataReceived),
    setLoadingFilesCounter: setter(state.loadingFilesCounter),
    setIsOpened: setter(state.isOpened),
    setUserTypingDate: setter(state.userTypingDate),
    setOpenOnCreated: setter(state.openOnCreated),
    setMuted: setter(state.muted),
    setQuestion: (question: string) => changeChat({ question }),
    setStatus: (status: LiveChatStatus) => changeChat({ status }),
    setHasSurvey: (hasSurvey: boolean) => changeChat({ hasSurvey }),
    addUploadedFiles: (files: readonly LiveChatUploadedFile[]) =>
      void (tempFiles.value = [...tempFiles.value, ...files]),
    removeFile: (id: number) => void (tempFiles.value = tempFiles.value.filter((file) => file.id !== id)),
    clearFiles: () => void (tempFiles.value = []),
    addNewMessagesSize: (count: number) => void (messagesSize.value += count),
    clearNewMessagesSize: () => void (messagesSize.value = 0),
    forgetSentFiles,
    updateChatSettings,
    setHiddenCallback,
    showAsPreviousChat,
    resetState,
  }
}
