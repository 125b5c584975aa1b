import { CommonErrorCode } from '@/api'
import { GqlApiServiceError } from '@/api/client'
import { ServerTime } from '@/core/utils/date'
import { RegistrationErrorCode } from '../RegistrationErrorCode'

const banCodes: readonly string[] = [RegistrationErrorCode.TOO_MANY_ATTEMPTS, CommonErrorCode.PIN_CODE_IS_BANNED]

/** When the ban that an error tells of ends, by the phone's clock, which may run ahead of the server's or behind. */
export function readBanEnd(error: unknown): number | undefined {
  if (!(error instanceof GqlApiServiceError) || !banCodes.includes(error.code.toString())) return undefined
  const { bannedUntil } = error.extensions
  // A time stamp or a date-time string.
  const end = Number(bannedUntil) || Date.parse(typeof bannedUntil === 'string' ? bannedUntil : '')
  return end > 0 ? end - ServerTime.getTimeShift() : undefined
}
