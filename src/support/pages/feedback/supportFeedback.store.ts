/*
 * Loads the topics for a letter to support and sends the letter, and passes on sendUserResponse
 * from useUserResponse, so that the feedback pages find all of it in one store.
 */
import { doSendFeedback, getFeedbackTypes, type FeedbackType } from '@/api'
import { getApiClient } from '@/api/client'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { useUserResponse } from './useUserResponse'

/** A letter to support. */
export interface FeedbackMessage {
  email: string
  description: string
  /** The key of the chosen topic. */
  type: string
  betId?: string | undefined
}

export const useSupportFeedbackStore = defineStore('supportFeedback', () => {
  const { sendUserResponse } = useUserResponse()
  const feedbackTypes = shallowRef<readonly FeedbackType[]>([])

  async function fetchTypes(silent = false): Promise<void> {
    const answer = await getFeedbackTypes(
      getApiClient(),
      (data) => data.queries.feedback.getDetails,
      { options: {} },
      { silent },
    )
    // An answer without topics empties the list, while a failed request throws earlier and leaves
    // the old topics.
    feedbackTypes.value = answer.feedbackTypes ?? []
  }

  /** False when the server did not take the letter. */
  async function sendFeedback({ email, betId, description, type }: FeedbackMessage): Promise<boolean> {
    // The chosen topic's key travels as feedbackUniqKey.
    const { result } = await doSendFeedback(getApiClient(), (data) => data.mutations.feedback.send, {
      options: { doAction: '1', email, betId, description, failedResponsesLogs: '', feedbackUniqKey: type },
    })
    // Any other result gives false; a request that fails rejects instead, so callers have both
    // cases to handle.
    return result === 'OK'
  }

  return { feedbackTypes, fetchTypes, sendFeedback, sendUserResponse }
})
