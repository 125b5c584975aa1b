/*
 * Works out the title, the way back and the prefix of the top bar from the current step and the
 * stores behind the steps. All three are computed, so the bar follows those stores by itself and
 * writes nothing to them. An ESIA login in progress goes first: it sets the title and rules out
 * stepping back.
 */
import { computed } from 'vue'
import { useIdentificationEsia } from '../esia/identificationEsia.store'
import { useIdentificationManualInputStore } from '../manual/identificationManualInput.store'
import { useIdentificationUploadPassportStore } from '../passport/identificationUploadPassport.store'
import { useIdentificationPhoneStore } from '../phone/identificationPhone.store'
import { IdentificationStepName as Step } from '../steps/enums'
import { useIdentificationStepStore } from '../steps/identificationStep.store'

/**
 * A step without an entry gets the general caption, JS_IDENT_CAPTION.
 */
const titleKeys: Partial<Record<Step, string>> = {
  [Step.CHECK_NUMBER]: 'JS_IDENT_STEP1_PHONE_VERIFICATION',
  [Step.CONFIRM_NUMBER]: 'DUV2_IDENTIFICATION_STEP_CONFIRM_NUMBER_TITLE',
  [Step.CHANGE_PHONE_NUMBER]: 'DUV2_CHANGING_NUMBER',
  [Step.LOADING_STEP]: 'JS_LOADING_M',
  [Step.WRONG_NUMBER]: 'DUV2_WRONG_NUMBER',
  [Step.EXTERNAL_REGISTRATION_REQUIRED]: 'DUV2_MOBILE_IDENT_HUB_TTL',
}

/** What the top bar says and offers on the current step. */
export function useTopBar() {
  const steps = useIdentificationStepStore()
  const phone = useIdentificationPhoneStore()
  const esia = useIdentificationEsia()
  const manual = useIdentificationManualInputStore()
  const passport = useIdentificationUploadPassportStore()

  const isLoggingIn = computed(() => steps.currentStep === Step.ESIA_LOGIN && esia.isExternalLoginInProcess)

  const titleKey = computed(() => {
    if (isLoggingIn.value) return 'DUV2_IDENTIFICATION_TITLE_ESIA_LOGIN'
    // While the validation is suspended, CONFIRM_NUMBER borrows the title of CHECK_NUMBER,
    // JS_IDENT_STEP1_PHONE_VERIFICATION.
    const isSuspended = steps.currentStep === Step.CONFIRM_NUMBER && phone.isPhoneValidationSuspended
    return titleKeys[isSuspended ? Step.CHECK_NUMBER : steps.currentStep] ?? 'JS_IDENT_CAPTION'
  })

  const canStepBack = computed(() => {
    if (isLoggingIn.value || !steps.isPreviousStepAvailable) return false
    // Even with a previous step at hand, manual input and the passport photo can refuse through
    // their own stores; the passport one does so while a photo is loading or uploaded.
    if (steps.currentStep === Step.MANUAL_INPUT) return manual.canSelectAnotherIdentificationMethod
    return steps.currentStep !== Step.PASSPORT_PHOTO || passport.canSelectAnotherIdentificationMethod
  })

  const showPrefix = computed(() => {
    if (steps.currentStep === Step.CHANGE_PHONE_NUMBER) return steps.isPreviousStepAvailable
    if (steps.currentStep === Step.CHECK_NUMBER) return !phone.isPhoneValidationPending
    // On CONFIRM_NUMBER the prefix stays away until the resend countdown has reached 0.
    return steps.currentStep !== Step.CONFIRM_NUMBER || phone.resendSmsTimeOut === 0
  })

  return { titleKey, canStepBack, showPrefix }
}
