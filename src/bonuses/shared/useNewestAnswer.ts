import type { GqlRequestOptions } from '@/api/client'
import { randomUuid } from '@/core/utils/text'
import { useSessionEnd } from '@/customer/session'

/** Equal reads share one answer. A read with an identifier of its own cannot join one from before a write. */
export const freshRead = (silent: boolean): GqlRequestOptions => ({ silent, id: randomUuid() })

/**
 * For loads that overlap. Call `ask` before the request, and what it gives when the answer is there: that is false
 * when a later request has been answered, the session has ended or `dropAsked` was called in between.
 */
export function useNewestAnswer() {
  let lastAsked = 0
  let lastDropped = 0
  const dropAsked = () => void (lastDropped = lastAsked)
  useSessionEnd(dropAsked)

  function ask(): () => boolean {
    const turn = (lastAsked += 1)
    return () => {
      if (turn <= lastDropped) return false
      lastDropped = turn - 1
      return true
    }
  }

  return { ask, dropAsked }
}
