import { doSendDuv2Feedback, FeedbackChannel, type PromotionRating } from '@/api'
import { getApiClient } from '@/api/client'

/** What a customer has to say about the application, a promotion or their self-exclusion. */
export interface UserResponse {
  body: string
  channel?: FeedbackChannel | undefined
  actionId?: string | undefined
  lbType?: string | undefined
  rating?: PromotionRating | undefined
  email?: string | undefined
}

export function useUserResponse() {
  const client = getApiClient()

  /** A refusal carries the server's code, among them those of `FeedbackErrorCode`. */
  async function sendUserResponse(response: UserResponse): Promise<void> {
    const { body, channel = FeedbackChannel.DEFAULT, actionId, lbType, rating, email } = response
    await doSendDuv2Feedback(client, (data) => data.mutations.feedback.sendDuv2Feedback, {
      options: { body, channel, actionId, lbType, rating, email },
    })
  }

  return { sendUserResponse }
}
