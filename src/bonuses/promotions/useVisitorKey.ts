import { useAuthStore } from '@/core/app/stores/session'

/** Changes whenever the store drops the answers under way and the page has to ask again: at a login and a logout. */
export function useVisitorKey(): () => string {
  const auth = useAuthStore()
  return () => `${auth.isLoggedIn} ${auth.endedSessions}`
}
