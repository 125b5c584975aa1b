import { ApiError, GqlApiServiceError, type GqlRequestOptions } from '@/api/client'
import { useEarlyTexts } from '@/core/app/composables/useEarlyTexts'
import { AppError } from '@/core/errors'
import { OutcomeUnknownError, useMoneyWrites, useSessionEnd, useSessionMemory } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'

type Send<Answer> = (options: GqlRequestOptions) => Promise<Answer>

const OUTCOME_UNKNOWN_TEXT = 'DUV2_PAYMENT_OUTCOME_UNKNOWN'

/** The write may have been carried out all the same. */
export const isAnswerLost = (error: unknown): error is ApiError =>
  error instanceof ApiError && !(error instanceof GqlApiServiceError)

/**
 * Sends writes that move points or money: one at a time, and never again by themselves.
 *
 * Call it in a store, whose name it takes: a write outlasts the page.
 */
export function useMoveOnce(storeName: string) {
  const { sendOnce } = useMoneyWrites()
  const rememberSession = useSessionMemory()
  const isMoving = shallowRef(false)
  useEarlyTexts(OUTCOME_UNKNOWN_TEXT)
  useSessionEnd(() => (isMoving.value = false))

  /** Gives nothing, and sends nothing, while another write is under way. */
  async function moveOnce<Answer>(subject: string | number, send: Send<Answer>): Promise<Answer | undefined> {
    if (isMoving.value) return undefined
    const isSameSession = rememberSession()
    isMoving.value = true
    try {
      return await sendOnce(`${storeName} ${subject}`, ({ requestOptions }) =>
        send({ ...requestOptions, silent: true }),
      )
    } catch (error) {
      // "Try again" would read as if nothing had happened.
      if (!(error instanceof OutcomeUnknownError)) throw error
      throw new AppError({ message: `BTR_${OUTCOME_UNKNOWN_TEXT}`, originalError: error })
    } finally {
      if (isSameSession()) isMoving.value = false
    }
  }

  return { isMoving: shallowReadonly(isMoving), moveOnce }
}
