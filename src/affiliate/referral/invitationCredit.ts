import { getRootSettings } from '@/api'
import { getApiClient } from '@/api/client'
import { QueryParameterName, useQueryParameters } from '@/core/routing'
import { useSessionEnd } from '@/customer/session'

/**
 * The server learns of an invitation only from a header of the root settings, which the application sends at its
 * start. For a link that is opened later they are asked for once more, just to carry the code.
 */
export function useInvitationCredit(): (code: string) => Promise<void> {
  let toldCode = useQueryParameters().getParameter(QueryParameterName.REFTAG)
  useSessionEnd(() => (toldCode = ''))

  return async (code) => {
    if (code === toldCode) return
    toldCode = code
    const options = { silent: true, headers: { 'X-REFTAG': encodeURIComponent(code) } }
    try {
      await getRootSettings(getApiClient(), (data) => data.queries.system.rootSettings, { options: {} }, options)
    } catch {
      // The next opening of the link tries again.
      toldCode = ''
    }
  }
}
