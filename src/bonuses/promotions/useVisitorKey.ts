import { useAuthStore } from '@/core/app/stores/session'
import { useSessionEnd } from '@/customer/session'
import { shallowRef } from 'vue'

/** Changes whenever the store drops the answers under way and the page has to ask again: at a login and a logout. */
export function useVisitorKey(): () => string {
  const auth = useAuthStore()
  const endedSessions = shallowRef(0)
  useSessionEnd(() => (endedSessions.value += 1))
  return () => `${auth.isLoggedIn} ${endedSessions.value}`
}
