import { getLiveChatSettings } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { RequestOrder, sleep } from '@/core/async'
import { EnvKey, getEnv } from '@/core/env'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { watch } from 'vue'
import { reportSupport } from '../../reportSupport'
import { LiveChatApi } from '../client/LiveChatApi'
import { createChatRecord, isLive, LiveChatStatus, locateFile, type LiveChatSurveyAnswer } from '../client/records'
import type { LiveChatRecordReply } from '../client/replies'
import { applyRecord } from './applyRecord'
import { LiveChatMode } from './LiveChatMode'
import { playMessageSound } from './messageSound'
import { getOpenMode } from './openMode'
import { startedChat } from './startedChat'
import { useChatRequests, type ChatRequest } from './useChatRequests'
import { useChatSetters } from './useChatSetters'
import { useChatState } from './useChatState'

/** For so long after a key the operator is told that the customer is typing. */
const typingLasts = 1_000

/**
 * The customer's chat with support. Verbs that answer a boolean say whether the service has accepted; a failed request
 * rejects. What is answered after the session has ended changes nothing.
 */
export const useLiveChatStore = defineStore('live-chat', () => {
  const auth = useAuthStore()
  const customer = useCustomerDataStore()
  const rememberCustomer = useCustomerMemory()
  const api = new LiveChatApi()
  const state = useChatState()
  const setters = useChatSetters(state)
  const { ask, askOnce, isAccepted } = useChatRequests(state)
  const { mode, currentChat, lastChat, tempFiles, loadingFilesCounter } = state

  let opening: Promise<void> | undefined
  /** Polls and messages overtake each other. */
  const order = new RequestOrder()

  useSessionEnd(() => {
    opening = undefined
    setters.resetState()
  })
  watch(
    () => auth.isLoggedIn,
    () => loadSettings(true),
    { immediate: true },
  )

  const askToOpen = (silent: boolean) =>
    ask((sender) => api.openLiveChat({ ...sender, platform: getEnv(EnvKey.PLATFORM), silent }))

  /** For requests that are answered with the whole chat. */
  async function askForRecord(request: ChatRequest<LiveChatRecordReply>, askService = ask): Promise<boolean> {
    const counts = order.begin()
    // Reading and checking a long chat is one task, and drawing what is new in it another.
    const reply = await askService((sender) => request(sender).finally(() => sleep(0)))
    if (reply?.result !== 'OK') return false
    if (counts()) applyChatRecord(reply)
    return true
  }

  /** After a start, an end or a press on the bot's button, whatever is still on its way tells of the time before. */
  const dropRecordsUnderWay = () => order.dropAll()

  function applyChatRecord(reply: LiveChatRecordReply) {
    const isFirstRecord = !state.chatDataReceived.value
    const { chat, unseen, hasIncomingMessage } = applyRecord(currentChat.value, createChatRecord(reply), isFirstRecord)
    if (state.hidden.value) setters.addNewMessagesSize(unseen)
    else if (!isLive(chat)) startedChat.forget()
    if (hasIncomingMessage && !state.muted.value) playMessageSound()

    currentChat.value = chat
    state.chatDataReceived.value = true
    setters.forgetSentFiles()
    if (isLive(chat)) mode.value = LiveChatMode.started
    else {
      // Also one that nobody has answered: the customer can only begin anew.
      lastChat.value = chat
      mode.value = LiveChatMode.preopened
    }
  }

  async function loadSettings(silent = false): Promise<void> {
    if (auth.isLoggedIn) await fetchSettings(silent)
  }

  async function fetchSettings(silent = false): Promise<void> {
    const isSameCustomer = rememberCustomer()
    try {
      const { chatEnabled, chatData } = await getLiveChatSettings(
        getApiClient(),
        (data) => data.queries.liveChat.getDetails,
        { options: {} },
        { silent },
      )
      if (!isSameCustomer()) return
      state.enabled.value = chatEnabled ?? false
      setters.updateChatSettings(chatData)
    } catch (error) {
      if (!isSameCustomer()) return
      logger.error('Unable to get live chat settings:', error)
      state.enabled.value = false
    }
  }

  /** Asks what the window is to show. A second call joins the first, whose interim mode it would take for real. */
  function openChat(silent: boolean): Promise<void> {
    const isSameCustomer = rememberCustomer()
    state.loaded.value = false
    opening ??= findMode(silent, isSameCustomer).finally(() => {
      if (!isSameCustomer()) return
      opening = undefined
      state.loaded.value = true
    })
    return opening
  }

  async function findMode(silent: boolean, isSameCustomer: () => boolean): Promise<void> {
    await loadSettings(true)
    if (!isSameCustomer()) return
    const isFromPreviousChat = mode.value === LiveChatMode.preopened
    mode.value = isFromPreviousChat ? LiveChatMode.busy : LiveChatMode.preopened
    state.startText.value = ''
    try {
      const reply = await askToOpen(silent)
      if (!reply) return
      mode.value = getOpenMode(reply, isFromPreviousChat)
      if (reply.result !== 'OK') return
      if (reply.lastChat) lastChat.value = createChatRecord(reply.lastChat)
      if (reply.chatActive) setters.setStatus(reply.chatStatus)
      state.startText.value = reply.startText ?? ''
    } catch (error) {
      logger.error('Unable to open chat', error)
      mode.value = LiveChatMode.busy
    }
  }

  async function startChat({ question, betId }: { question: string; betId: string }): Promise<boolean> {
    reportSupport({ onlineChat: { startOnlineChat: true } })
    // The chat before is over. What `catchUp` may find must not be taken for a part of it.
    dropRecordsUnderWay()
    currentChat.value = createChatRecord()
    state.chatDataReceived.value = false
    const platform = getEnv(EnvKey.PLATFORM)
    const reply = await askOnce((sender) =>
      api.startLiveChat({ ...sender, question, platform, version: 'DUV2', betId }),
    )
    if (reply?.result !== 'OK') {
      if (reply?.errorStatus === 'LIVECHAT_BUSY') mode.value = LiveChatMode.busy
      return false
    }
    dropRecordsUnderWay()
    setters.clearFiles()
    currentChat.value = createChatRecord({ status: LiveChatStatus.INCOMING, question: reply.question })
    mode.value = LiveChatMode.started
    startedChat.note(customer.login)
    return true
  }

  function getChat(): Promise<boolean> {
    const typing = Date.now() - state.userTypingDate.value <= typingLasts
    return askForRecord((sender) => api.getLiveChat({ ...sender, typing, silent: true }))
  }

  /** Looks what the service holds after an answer was lost. It fails like the request before, and the doubt stays. */
  async function catchUp(): Promise<void> {
    if (!isLive(currentChat.value)) {
      const reply = await askToOpen(true)
      if (reply?.chatActive) setters.setStatus(reply.chatStatus)
    }
    if (isLive(currentChat.value)) await getChat()
    state.isInDoubt.value = false
  }

  async function closeChat(): Promise<boolean> {
    if (!(await isAccepted((sender) => api.closeLiveChat(sender)))) return false
    dropRecordsUnderWay()
    setters.setStatus(LiveChatStatus.ENDED)
    setters.clearFiles()
    return true
  }

  /** Takes the waiting files along; those uploaded meanwhile stay for the next message. */
  async function message(text: string): Promise<boolean> {
    const files = tempFiles.value.map(({ id }) => id)
    const isSent = await askForRecord((sender) => api.sendLiveChatMessage({ ...sender, message: text, files }), askOnce)
    if (isSent) for (const id of files) setters.removeFile(id)
    return isSent
  }

  /** The bot's buttons go at once, so that none is pressed twice. */
  async function doAction(payload: unknown): Promise<boolean> {
    const { actions } = currentChat.value
    dropRecordsUnderWay()
    currentChat.value = { ...currentChat.value, actions: [] }
    try {
      return await askForRecord((sender) => api.sendLiveChatAction({ ...sender, bot_payload: payload }))
    } catch (error) {
      currentChat.value = { ...currentChat.value, actions }
      throw error
    }
  }

  /** Rates the chat on the screen, which after a restart is the previous one. */
  async function surveySubmit({ rating, comment }: LiveChatSurveyAnswer): Promise<boolean> {
    const { started } = state.activeChat.value
    if (!(await isAccepted((sender) => api.surveyLiveChat({ ...sender, rating, comment })))) return false
    const rated = { hasSurvey: true, surveyRating: rating }
    if (currentChat.value.started === started) currentChat.value = { ...currentChat.value, ...rated }
    if (lastChat.value?.started === started) lastChat.value = { ...lastChat.value, ...rated }
    return true
  }

  async function upload(files: readonly File[]): Promise<boolean> {
    const isSameCustomer = rememberCustomer()
    loadingFilesCounter.value += files.length
    const reply = await ask((sender) => api.uploadLiveChat({ ...sender, files })).catch(() => undefined)
    if (reply?.result === 'OK') setters.addUploadedFiles((reply.files ?? []).map(locateFile))
    if (isSameCustomer()) loadingFilesCounter.value -= files.length
    return reply?.result === 'OK' || !isSameCustomer()
  }

  async function removeFileCallback(id: number): Promise<boolean> {
    const isRemoved = await isAccepted((sender) => api.removeFileLiveChat({ ...sender, id }))
    if (isRemoved) setters.removeFile(id)
    return isRemoved
  }

  return {
    ...state,
    ...setters,
    loadSettings,
    fetchSettings,
    openChat,
    startChat,
    getChat,
    catchUp,
    closeChat,
    message,
    doAction,
    surveySubmit,
    upload,
    removeFileCallback,
  }
})
