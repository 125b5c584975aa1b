/*
 * Maps an error code or a verification to an `Obstacle`, without translating, navigating or
 * touching any state. Both functions begin with a common part and let the case at hand add to it
 * or override it.
 */
import { VerificationStatus, VerificationType } from '@/api'
import { RouteName } from '@/core/routing'
import { IconName } from '@/ui-kit/enums'
import { WithdrawalSystemsErrorCode } from '../records'

/** Why the customer cannot withdraw, and the way on. The texts are translation keys. */
export interface Obstacle {
  /**
   * Absent for an error code that has no case of its own.
   */
  title?: string | undefined
  message?: string | undefined
  button: string
  icon: IconName
  /**
   * Without it the button has nowhere to lead.
   */
  routeName?: RouteName | undefined
}

export function describeWithdrawalError(errorCode: string | null): Obstacle {
  const common = { icon: IconName.ATTENTION_OUTLINE, button: 'DUV2_NOTIFICATION_VERIFICATION_BUTTON' }
  const toVerification = { ...common, routeName: RouteName.CUSTOMER_VERIFICATION }
  switch (errorCode) {
    case WithdrawalSystemsErrorCode.PAYOUT_BLOCKED:
      return {
        ...common,
        title: 'DUV2_NOTIFICATION_PAYOUT_BLOCKED_TITLE',
        button: 'DUV2_NOTIFICATIONS_SUPPORT_BTN',
        routeName: RouteName.SUPPORT,
      }
    case WithdrawalSystemsErrorCode.VERIFICATION_NEEDED:
      return { ...toVerification, title: 'DUV2_NOTIFICATION_VERIFICATION_NEEDED_TITLE' }
    case WithdrawalSystemsErrorCode.IDENT_NEEDED:
      return { ...common, title: 'DUV2_NOTIFICATION_IDENT_NEEDED_TITLE', routeName: RouteName.IDENTIFICATION }
    // Null and unknown codes get just the icon and the button, with neither title nor route.
    default:
      return common
  }
}

interface Verification {
  verificationType: VerificationType | null
  verificationStatus: VerificationStatus | null | undefined
  isVerificationPurseCheck: boolean
}

const { STARTED, IN_PROCESS, RETRY, FAILED } = VerificationStatus

/**
 * Route and icon depend on the status alone, whichever texts are chosen: FAILED leads to support
 * even when the texts ask for documents.
 */
export function describeVerification(verification: Verification): Obstacle {
  const { verificationType, verificationStatus: status, isVerificationPurseCheck } = verification
  const common = {
    icon: status === IN_PROCESS || status === RETRY ? IconName.CLOCK : IconName.ATTENTION_OUTLINE,
    routeName: status === FAILED ? RouteName.SUPPORT : RouteName.CUSTOMER_VERIFICATION,
  }
  // Only these four statuses have translations of their own. Null, undefined and the others must
  // not reach the key built below, which would then name no text.
  const hasOwnTexts = status === STARTED || status === IN_PROCESS || status === RETRY || status === FAILED
  // Documents that are being checked are not asked for again.
  const isByDocuments = verificationType === VerificationType.INTERNAL && status !== IN_PROCESS
  if (isByDocuments || !hasOwnTexts) {
    return {
      ...common,
      title: 'DUV2_VERIFY_YOUR_IDENTITY',
      message: 'DUV2_DOCUMENTS_VERIFICATION',
      button: 'DUV2_UPLOAD_DOCUMENTS',
    }
  }
  // The status becomes part of the key: RETRY with a purse check gives
  // 'DUV2_PAYMENTS_PURSE_CHECK_RETRY', to which _TITLE, _DESC and _BTN are added. A new status in
  // the list above therefore needs all three texts, for both kinds of check.
  const key = `DUV2_PAYMENTS_${isVerificationPurseCheck ? 'PURSE_CHECK' : 'VERIFY'}_${status}`
  return { ...common, title: `${key}_TITLE`, message: `${key}_DESC`, button: `${key}_BTN` }
}
