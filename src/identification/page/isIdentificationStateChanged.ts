import type { IdentState } from '@/api'
import { TsupisErrorCode } from '../state/enums'

const watchedFields = [
  'blocked',
  'canGamble',
  'gambleStatus',
  'identificationLevel',
  'identificationStage',
  'identificationStatus',
  'confirmedPhoneAuth',
  'phoneIdentificationRequired',
  'tsupisBindingRequestStatus',
] as const

function isErrorCodeChanged(now: string | null, before: string | null): boolean {
  // The code of an unknown wallet goes away while the customer binds the phone again, in the middle of that flow.
  const isRebinding =
    before === TsupisErrorCode.UNREGISTERED_WALLET_ID && (!now || now === TsupisErrorCode.NOT_AUTHORIZED)
  return now !== before && !isRebinding
}

/** Whether the step must be resolved again. What the customer has typed or uploaded does not count. */
export function isIdentificationStateChanged(now: IdentState | null, before: IdentState | null | undefined): boolean {
  if (!now || !before) return Boolean(now) !== Boolean(before)
  return (
    watchedFields.some((field) => now[field] !== before[field]) ||
    isErrorCodeChanged(now.tsupis2ErrorCode, before.tsupis2ErrorCode) ||
    now.esiaLoginData?.status !== before.esiaLoginData?.status ||
    now.esiaLoginData?.loginError !== before.esiaLoginData?.loginError
  )
}
