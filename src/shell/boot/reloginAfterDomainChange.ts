import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useAuthStore } from '@/core/app/stores/session'
import { isActiveDomainVerified, isDomainUpdated, setDomainUpdated } from '@/device/services/domains'

/** Another domain has no session of ours: the customer is logged in there again with the saved login. */
export async function reloginAfterDomainChange(isTrusted = isActiveDomainVerified): Promise<void> {
  if (!isDomainUpdated()) return
  // This domain may have been ours before, and still hold the session of whoever was in then.
  const auth = useAuthStore()
  auth.askForNewLogin()
  // A password goes to no domain that has not proved to be ours. After a start without a connection the next one may.
  if (!isTrusted()) {
    // Whoever logs in by hand has a session of their own here.
    useEventsBus().once(AppBusEvent.USER_LOGIN, () => setDomainUpdated(false))
    return
  }
  // First of all, so that a start that fails here does not fail for ever.
  setDomainUpdated(false)
  // The login by finger keeps the password after a logout.
  if (!auth.staysLoggedIn()) return
  // Hardly any start needs it.
  const { logInAgain } = await import('./logInAgain')
  await logInAgain()
}
