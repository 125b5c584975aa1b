import { doLogin } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'

/** Logs a ready-made customer in and loads nothing of them, as right after a login. */
export async function logIn(username: string): Promise<void> {
  const options = { username, password: 'Pass-1234' }
  await doLogin(getApiClient(), ({ mutations }) => mutations.auth.login, { options })
  useAuthStore().setLoggedIn(true)
}
