import { GqlApiServiceError, type GqlRequestOptions } from '@/api/client'
import { randomUuid } from '@/core/utils/text'
import { useSessionEnd } from '@/customer/session'
import { computed, shallowRef } from 'vue'
import { createUnansweredWrites } from './unansweredWrites'

/**
 * Sends writes that move points or money: one at a time, and never again by themselves. A write whose answer was lost
 * keeps its identifier for the customer's next try, which the server then answers from memory.
 *
 * Call it in a store, whose name it takes: a write outlasts the page.
 */
export function useMoveOnce(storeName: string) {
  const underWay = shallowRef<string>()
  const unanswered = createUnansweredWrites(`unanswered-${storeName}`)

  useSessionEnd(() => {
    underWay.value = undefined
    unanswered.clear()
  })

  /** Gives nothing, and sends nothing, while another write is under way. */
  async function moveOnce<Answer>(
    subject: string | number,
    send: (options: GqlRequestOptions) => Promise<Answer>,
  ): Promise<Answer | undefined> {
    if (underWay.value) return undefined
    const key = String(subject)
    const earlierId = unanswered.find(key)
    const id = earlierId ?? randomUuid()
    const forget = () => underWay.value === id && unanswered.forget(key)
    unanswered.keep(key, id)
    underWay.value = id
    try {
      // Silent, else the bar of the lost connection would offer to send it again.
      const answer = await send({ id, retry: 0, silent: true })
      forget()
      return answer
    } catch (error) {
      // The refusal of a later try does not say what became of the first.
      if (!earlierId && error instanceof GqlApiServiceError) forget()
      throw error
    } finally {
      if (underWay.value === id) underWay.value = undefined
    }
  }

  return { isMoving: computed(() => underWay.value !== undefined), moveOnce }
}
