import { getRootSettings } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { Timer } from '@/core/async'
import { QueryParameterName, useQueryParameters } from '@/core/routing'
import { useSessionEnd } from '@/customer/session'

const pause = 5_000

/**
 * The server learns of an invitation only from a header of the root settings, which the application sends at its
 * start. For a link that is opened later they are asked for once more, just to carry the code.
 */
export function useInvitationCredit(): (code: string) => void {
  const auth = useAuthStore()
  let latestCode = useQueryParameters().getParameter(QueryParameterName.REFTAG)
  useSessionEnd(() => (latestCode = ''))

  async function tell(code: string) {
    const options = { silent: true, headers: { 'X-REFTAG': encodeURIComponent(code) } }
    try {
      await getRootSettings(getApiClient(), (data) => data.queries.system.rootSettings, { options: {} }, options)
    } catch {
      // The guest sees nothing of this and fills in the registration form: both friends would lose their reward.
      Timer.setTimeout(() => {
        if (code === latestCode && !auth.isLoggedIn) void tell(code)
      }, pause)
    }
  }

  return (code) => {
    if (code === latestCode) return
    latestCode = code
    void tell(code)
  }
}
