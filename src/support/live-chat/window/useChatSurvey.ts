import { shallowReadonly, shallowRef } from 'vue'
import type { LiveChatSurveyAnswer } from '../client/records'
import { useLiveChatStore } from '../store/liveChat.store'
import { LiveChatMode } from '../store/LiveChatMode'

export function useChatSurvey() {
  const chat = useLiveChatStore()
  const surveyProcessing = shallowRef(false)

  async function submitSurvey(answer: LiveChatSurveyAnswer): Promise<void> {
    surveyProcessing.value = true
    // After a failed request the form stays, and a new chat is offered all the same.
    const isOver = await chat.surveySubmit(answer).catch(() => true)
    // The customer may have gone on to a new chat meanwhile.
    if (isOver && chat.mode === LiveChatMode.started && !chat.isChatLive) chat.showAsPreviousChat()
    surveyProcessing.value = false
  }

  return { surveyProcessing: shallowReadonly(surveyProcessing), submitSurvey }
}
