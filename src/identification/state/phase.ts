import { IdentificationStage, type IdentState } from '@/api'
import { IdentificationPhase, IdentificationStatusModalPreset, TsupisErrorCode } from './enums'

export function getIdentificationPhase(state: IdentState | null): IdentificationPhase {
  if (!state) return IdentificationPhase.Allowed
  // The code is the payment centre's last word, which may be older than the permission.
  if (state.canGamble) return IdentificationPhase.Complete
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_BLOCKED) return IdentificationPhase.Blocked
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_REMOVED) return IdentificationPhase.RemovedAccount
  if (state.tsupis2ErrorCode === TsupisErrorCode.UNREGISTERED_WALLET_ID) return IdentificationPhase.UnregisteredWalletId

  switch (state.identificationStage) {
    case IdentificationStage.ALREADY_IDENTIFIED:
      return state.isPassportExpired ? IdentificationPhase.PassportExpired : IdentificationPhase.InProgress
    case IdentificationStage.FORM_IS_SUBMITTED:
      return IdentificationPhase.InProgress
    default:
      return IdentificationPhase.Allowed
  }
}

export const modalPresetOfPhase: Record<IdentificationPhase, IdentificationStatusModalPreset> = {
  Allowed: IdentificationStatusModalPreset.IDENTIFICATION_NEEDED,
  Complete: IdentificationStatusModalPreset.NONE,
  InProgress: IdentificationStatusModalPreset.IDENTIFICATION_IN_PROGRESS,
  UnregisteredWalletId: IdentificationStatusModalPreset.UNREGISTERED_WALLET_ID,
  Blocked: IdentificationStatusModalPreset.CUSTOMER_BLOCKED,
  RemovedAccount: IdentificationStatusModalPreset.REMOVED_ACCOUNT,
  PassportExpired: IdentificationStatusModalPreset.PASSPORT_EXPIRED,
}
