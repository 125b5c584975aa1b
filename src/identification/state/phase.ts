/*
 * Reduces the server's many identification fields to one phase, which then picks the dialog preset
 * for a customer who may not bet. getIdentificationPhase tries its rules in a fixed order and the
 * first that fits wins, so a state that meets several still gets one phase. The predicates are
 * pure functions of the state; those exported can also be asked alone, without the precedence that
 * the phase adds.
 */
import {
  IdentificationLevel,
  IdentificationStage,
  IdentificationStatus,
  IdentIncorrectType,
  type IdentState,
} from '@/api'
import { IdentificationPhase, IdentificationStatusModalPreset, TsupisErrorCode } from './enums'

/** By the payment centre, or because the identification that it holds is locked. */
export const isBlocked = ({ tsupis2ErrorCode, blocked, incorrectType }: IdentState): boolean =>
  tsupis2ErrorCode === TsupisErrorCode.CLIENT_BLOCKED ||
  (blocked === true && incorrectType === IdentIncorrectType.LOCKED)

/**
 * A blocked record never counts here, even with an expired passport: the block decides what
 * follows.
 */
const hasExpiredPassport = ({ identificationStage, isPassportExpired, blocked }: IdentState): boolean =>
  identificationStage === IdentificationStage.ALREADY_IDENTIFIED && isPassportExpired === true && !blocked

/** Identified, and yet without the permission to bet. */
export const isHeldBack = ({ identificationStatus: status, canGamble, blocked }: IdentState): boolean =>
  status === IdentificationStatus.CANNOT_GAMBLE ||
  (canGamble === false && (blocked === true || status === IdentificationStatus.COMPLETE))

/** The customer can only wait. Whoever must do something is not told that the identification is under way. */
export function isUnderReview(state: IdentState): boolean {
  const { identificationStatus: status, confirmedPhoneAuth } = state
  if (state.identificationLevel === IdentificationLevel.NONE && state.esiaResultPending) return true
  switch (state.identificationStage) {
    case IdentificationStage.EXISTING_IDENT_BINDING_PENDING:
      return true
    case IdentificationStage.PHONE_NOT_VERIFIED:
      return confirmedPhoneAuth === true
    case IdentificationStage.FORM_IS_SUBMITTED:
      return status !== IdentificationStatus.REJECTED_BY_SUPPORT && status !== IdentificationStatus.REJECTED_BY_TSUPIS
    case IdentificationStage.ALREADY_IDENTIFIED:
      // LOCKED also gives true here; getIdentificationPhase has turned it into Blocked before it
      // asks.
      if (state.blocked) return state.incorrectType !== IdentIncorrectType.SUSPEND
      // CANNOT_GAMBLE with an unconfirmed phone gives false, as the customer still has to act, and
      // the phase becomes Allowed.
      return status !== IdentificationStatus.CANNOT_GAMBLE || confirmedPhoneAuth === true
    default:
      return false
  }
}

export function getIdentificationPhase(state: IdentState | null): IdentificationPhase {
  if (!state) return IdentificationPhase.Allowed
  // The code is the payment centre's last word, which may be older than the permission.
  if (state.canGamble) return IdentificationPhase.Complete
  if (isBlocked(state)) return IdentificationPhase.Blocked
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_REMOVED) return IdentificationPhase.RemovedAccount
  if (state.tsupis2ErrorCode === TsupisErrorCode.UNREGISTERED_WALLET_ID) return IdentificationPhase.UnregisteredWalletId
  // Must precede the review check: an identified COMPLETE record with an expired passport would
  // otherwise come out as InProgress.
  if (hasExpiredPassport(state)) return IdentificationPhase.PassportExpired
  return isUnderReview(state) ? IdentificationPhase.InProgress : IdentificationPhase.Allowed
}

/**
 * Allowed means free to go through identification, not to bet, hence its preset. The Record type
 * makes a new phase a compile error until it has one.
 */
export const modalPresetOfPhase: Record<IdentificationPhase, IdentificationStatusModalPreset> = {
  Allowed: IdentificationStatusModalPreset.IDENTIFICATION_NEEDED,
  Complete: IdentificationStatusModalPreset.NONE,
  InProgress: IdentificationStatusModalPreset.IDENTIFICATION_IN_PROGRESS,
  UnregisteredWalletId: IdentificationStatusModalPreset.UNREGISTERED_WALLET_ID,
  Blocked: IdentificationStatusModalPreset.CUSTOMER_BLOCKED,
  RemovedAccount: IdentificationStatusModalPreset.REMOVED_ACCOUNT,
  PassportExpired: IdentificationStatusModalPreset.PASSPORT_EXPIRED,
}
