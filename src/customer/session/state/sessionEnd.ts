import { useAuthStore } from '@/core/app/stores/session'
import { watch } from 'vue'

/**
 * Runs whenever a customer's session ends: what belongs to one customer must not be there for the next. Not by the event
 * of the logout: the server may confirm one long after it, and by then what is there belongs to the next visitor.
 */
export function useSessionEnd(handler: () => void): void {
  const auth = useAuthStore()
  watch(
    () => auth.isLoggedIn,
    (isLoggedIn) => {
      if (!isLoggedIn) handler()
    },
    // At once: nothing may be drawn, sent or stored in between.
    { flush: 'sync' },
  )
}

/**
 * For answers that come late. Call the result before a request, and what that gives when the answer is there: it is
 * false when a customer has gone in between. A guest who has logged in still counts as the same.
 *
 *     const isSameCustomer = rememberCustomer()
 *     const answer = await ask()
 *     if (isSameCustomer()) keep(answer)
 */
export function useCustomerMemory(): () => () => boolean {
  const auth = useAuthStore()
  return () => {
    const remembered = auth.endedSessions
    return () => remembered === auth.endedSessions
  }
}
