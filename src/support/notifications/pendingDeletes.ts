import { useSessionEnd } from '@/customer/session'

/**
 * The ids of one source's messages that the customer has deleted. An answer that was under way still holds them, so
 * loads and pushes skip these. Only a failed delete takes its id out again.
 */
export function usePendingDeletes<Id>(): Set<Id> {
  const ids = new Set<Id>()
  useSessionEnd(() => ids.clear())
  return ids
}
