import { useAuthStore } from '@/core/app/stores/session'
import { useUserStore } from '../user/user.store'

/** Opens the pages that restore a PIN, which are for customers only, to one whose login still waits for that PIN. */
export function beginTemporarySession(): void {
  const auth = useAuthStore()
  if (auth.isLoggedIn) return
  // The flag opens every customer's page, and the record of the customer before may still be here.
  useUserStore().forgetCustomer()
  // This one first, and last at the end: with it the server's refusals are not taken for an expired session.
  auth.setIsTemporarySession(true)
  auth.setLoggedIn(true)
}

/** Leaves a real session alone. */
export function endTemporarySession(): void {
  const auth = useAuthStore()
  if (!auth.isTemporarySession) return
  auth.setLoggedIn(false)
  auth.setIsTemporarySession(false)
}
