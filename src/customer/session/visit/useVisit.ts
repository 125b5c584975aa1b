import { noop } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { watch } from 'vue'
import { useSessionEnd } from '../state/sessionEnd'

/**
 * An answer belongs to the page, the record and the customer that asked. Call the result before a wait, and what that
 * gives after it: it is false when one of the three has changed in between.
 *
 *     const isSameVisit = rememberVisit()
 *     await ask()
 *     if (isSameVisit()) showDialog(…)
 */
export function useVisit(getRecordId?: () => unknown): () => () => boolean {
  let visit = 0
  const end = () => void (visit += 1)

  useWhileShown(noop, end)
  useSessionEnd(end)
  if (getRecordId) watch(getRecordId, end, { flush: 'sync' })

  return () => {
    const remembered = visit
    return () => remembered === visit
  }
}
