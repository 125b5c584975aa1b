import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useAuthStore } from '@/core/app/stores/session'
import { onScopeDispose, watch } from 'vue'

/**
 * Runs whenever a customer's session ends: what belongs to one customer must not be there for the next. It may run
 * twice for one end, since the server's settings lower the flag without any event, and a logout does both.
 */
export function useSessionEnd(handler: () => void): void {
  const auth = useAuthStore()
  const bus = useEventsBus()
  // The bus removes by handler, which others may have given as well.
  const end = () => handler()

  bus.on(AppBusEvent.USER_LOGOUT, end)
  onScopeDispose(() => bus.off(AppBusEvent.USER_LOGOUT, end), true)
  // At once: nothing may be drawn, sent or stored in between.
  watch(
    () => auth.isLoggedIn,
    (isLoggedIn) => {
      if (!isLoggedIn) end()
    },
    { flush: 'sync' },
  )
}

/**
 * For answers that come late. Call the result before a request, and what that gives when the answer is there: it is
 * false when the session has ended in between.
 *
 *     const isSameSession = rememberSession()
 *     const answer = await ask()
 *     if (isSameSession()) keep(answer)
 */
export function useSessionMemory(): () => () => boolean {
  let session = 0
  useSessionEnd(() => (session += 1))
  return () => {
    const remembered = session
    return () => remembered === session
  }
}
