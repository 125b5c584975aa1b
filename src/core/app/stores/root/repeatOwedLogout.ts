import { logout } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { AppBusEvent, useEventsBus } from '@/core/bus'

/** Ends a session that the customer has left while the server could not hear it. */
export async function repeatOwedLogout(isKnownToServer: boolean): Promise<void> {
  try {
    const options = { silent: true, isWanted: useAuthStore().isLogoutOwed }
    if (isKnownToServer) await logout(getApiClient(), (data) => data.mutations.auth.logout, {}, options)
  } catch {
    // It stays owed, and goes out again with the next refresh.
    return
  }
  if (useAuthStore().settleLogout()) useEventsBus().emit(AppBusEvent.USER_LOGOUT, {})
}
