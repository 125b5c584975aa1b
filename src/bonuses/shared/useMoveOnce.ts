import { GqlApiServiceError, type GqlRequestOptions } from '@/api/client'
import { randomUuid } from '@/core/utils/text'
import { useSessionEnd } from '@/customer/session'
import { computed, shallowRef } from 'vue'

/**
 * Sends writes that move points or money: one at a time, and never again by themselves. A write whose answer was lost
 * keeps its identifier for the customer's next try, which the server then answers from memory.
 *
 * Call it in a store: the identifier must outlast the page.
 */
export function useMoveOnce() {
  const underWay = shallowRef<string>()
  /** Identifiers by what the write is about. */
  const unanswered = new Map<string, string>()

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
    const isFirstTry = !unanswered.has(key)
    const id = unanswered.get(key) ?? randomUuid()
    const forget = () => underWay.value === id && unanswered.delete(key)
    unanswered.set(key, id)
    underWay.value = id
    try {
      // Silent, else the bar of the lost connection would offer to send it again.
      const answer = await send({ id, retry: 0, silent: true })
      forget()
      return answer
    } catch (error) {
      // The refusal of a later try does not say what became of the first.
      if (isFirstTry && error instanceof GqlApiServiceError) forget()
      throw error
    } finally {
      if (underWay.value === id) underWay.value = undefined
    }
  }

  return { isMoving: computed(() => underWay.value !== undefined), moveOnce }
}
