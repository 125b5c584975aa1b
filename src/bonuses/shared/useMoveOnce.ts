import { ApiError, GqlApiServiceError, type GqlRequestOptions } from '@/api/client'
import { useEarlyTexts } from '@/core/app/composables/useEarlyTexts'
import { AppError } from '@/core/errors'
import { randomUuid } from '@/core/utils/text'
import { useCustomerDataStore, useSessionEnd, useSessionMemory, useUserStore } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'
import { createUnansweredWrites } from './unansweredWrites'

type Send<Answer> = (options: GqlRequestOptions) => Promise<Answer>

const OUTCOME_UNKNOWN_TEXT = 'DUV2_PAYMENT_OUTCOME_UNKNOWN'

/** The write may have been carried out all the same. */
export const isAnswerLost = (error: unknown): error is ApiError =>
  error instanceof ApiError && !(error instanceof GqlApiServiceError)

/**
 * Sends writes that move points or money: one at a time, and never again by themselves. A write whose answer was lost
 * keeps its identifier for the customer's next try, which the server then answers from memory.
 *
 * Call it in a store, whose name it takes: a write outlasts the page.
 */
export function useMoveOnce(storeName: string) {
  const customer = useCustomerDataStore()
  const rememberSession = useSessionMemory()
  const isMoving = shallowRef(false)
  const unanswered = createUnansweredWrites(`unanswered-${storeName}`)
  useEarlyTexts(OUTCOME_UNKNOWN_TEXT)

  useSessionEnd(() => {
    isMoving.value = false
    unanswered.clear()
  })

  /** Sends it under the identifier of the same customer's earlier try, if the answer to that was lost. */
  async function sendOnce<Answer>(key: string, send: Send<Answer>, isSameSession: () => boolean): Promise<Answer> {
    const earlierId = unanswered.find(key)
    const id = earlierId ?? randomUuid()
    const forget = () => isSameSession() && unanswered.forget(key)
    unanswered.keep(key, id)
    try {
      // Silent, else the bar of the lost connection would offer to send it again.
      const answer = await send({ id, retry: 0, silent: true })
      forget()
      return answer
    } catch (error) {
      // The refusal of a later try does not say what became of the first.
      if (!earlierId && error instanceof GqlApiServiceError) forget()
      // "Try again" would read as if nothing had happened.
      if (isAnswerLost(error)) throw new AppError({ message: `BTR_${OUTCOME_UNKNOWN_TEXT}`, originalError: error })
      throw error
    }
  }

  /** Gives nothing, and sends nothing, while another write is under way. */
  async function moveOnce<Answer>(subject: string | number, send: Send<Answer>): Promise<Answer | undefined> {
    if (isMoving.value) return undefined
    const isSameSession = rememberSession()
    isMoving.value = true
    try {
      // After a restart the record may be late. Without the name the next customer on this phone could be answered
      // with what the last one has bought.
      if (!customer.login) await useUserStore().loadCustomerData(true)
      return isSameSession() ? await sendOnce(`${customer.login} ${subject}`, send, isSameSession) : undefined
    } finally {
      if (isSameSession()) isMoving.value = false
    }
  }

  return { isMoving: shallowReadonly(isMoving), moveOnce }
}
