/*
 * Picks the icon, label and button of the verification hint from four facts. The cases are tried
 * in a fixed order: a due video, then a request for documents, and last the texts for the status
 * of the purse or identity check. The function keeps no state, so equal facts give an equal hint.
 */
import { VerificationStatus, VerificationType } from '@/api'
import { IconName } from '@/ui-kit/enums'

export interface VerificationFacts {
  isVideoDue: boolean
  verificationType: VerificationType | null
  verificationStatus: VerificationStatus | null | undefined
  isPurseCheck: boolean
}

/** Translation keys; either may be absent. */
interface HintTexts {
  label?: string
  button?: string
}

/**
 * A status may lack an entry, and its hint then has an icon but no texts.
 */
type TextsByStatus = Partial<Record<VerificationStatus, HintTexts>>

/**
 * Only `STARTED` has a button, here and in the identity texts.
 */
const purseCheckTexts: TextsByStatus = {
  [VerificationStatus.STARTED]: {
    label: 'DUV2_PROFILE_PURSE_CHECK_STARTED_LABEL',
    button: 'DUV2_PROFILE_PURSE_CHECK_STARTED_BTN',
  },
  [VerificationStatus.IN_PROCESS]: { label: 'DUV2_PROFILE_PURSE_CHECK_IN_PROCESS_LABEL' },
  [VerificationStatus.RETRY]: { label: 'DUV2_PROFILE_PURSE_CHECK_RETRY_LABEL' },
  [VerificationStatus.FAILED]: { label: 'DUV2_PROFILE_PURSE_CHECK_FAILED_LABEL' },
}

const identityTexts: TextsByStatus = {
  [VerificationStatus.STARTED]: {
    label: 'DUV2_PROFILE_VERIFY_STARTED_LABEL',
    button: 'DUV2_PROFILE_VERIFY_STARTED_BTN',
  },
  [VerificationStatus.IN_PROCESS]: { label: 'DUV2_PROFILE_VERIFY_IN_PROCESS_LABEL' },
  [VerificationStatus.RETRY]: { label: 'DUV2_PROFILE_VERIFY_RETRY_LABEL' },
  [VerificationStatus.FAILED]: { label: 'DUV2_PROFILE_VERIFY_FAILED_LABEL' },
}

export function getVerificationHint(facts: VerificationFacts): HintTexts & { icon: IconName } {
  const { isVideoDue, verificationType, verificationStatus, isPurseCheck } = facts
  // Comes first because it overrides the rest: even a check that is in process shows the video
  // hint.
  if (isVideoDue) {
    return { icon: IconName.PERSON, label: 'DUV2_VERIFY_PAGE_TITLE', button: 'DUV2_VV_MORE_BUTTON' }
  }
  const icon = IconName.INFO_OUTLINE
  // A type of `null` counts as not by the service. With `STARTED`, or with no status, it asks for
  // documents; with `IN_PROCESS` it goes on to the texts by status.
  const isByService = verificationType === VerificationType.CUSTOMER_VERIFICATION_SERVICE
  // Documents that are being checked are not asked for again.
  if (!isByService && verificationStatus !== VerificationStatus.IN_PROCESS) {
    return { icon, label: 'DUV2_ADDITIONAL_DOCS', button: 'DUV2_VERIFY_PAGE_UPLOAD' }
  }
  const texts = isPurseCheck ? purseCheckTexts : identityTexts
  // Spreading `null` or `undefined` adds nothing, so a missing status leaves just the icon.
  return { icon, ...(verificationStatus && texts[verificationStatus]) }
}
