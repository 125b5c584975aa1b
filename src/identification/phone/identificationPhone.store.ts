/*
 * Runs the phone check as a chain of requests whose results pick the next identification step.
 * Apart from the binding of a number, which has a path of its own, requests pass through
 * `submitPhoneValidation`: it counts them, holds back the periodic refresh of the identification
 * state, and then finishes the check on OK or shows the result. The variant that sends a request
 * is looked up anew at each use, so the returned refs follow a change of the customer's interface.
 * Navigation is tied to the visit: an answer that arrives after the page was left may still update
 * data, but moves no step.
 */
import { EtsupisApiType, type PhoneCheckType } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { logger } from '@/core/logging'
import type { FormExternalErrors } from '@/core/utils/form'
import type { PhoneValue } from '@/core/utils/phone'
import { MaskedValue } from '@/core/utils/text'
import {
  formatPhoneNumber,
  splitPhoneNumber,
  useCustomerDataStore,
  useCustomerMemory,
  useSessionEnd,
  useUserStore,
} from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { TsupisErrorCode } from '../state/enums'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { IdentificationStepName as Step } from '../steps/enums'
import { useIdentificationStepStore } from '../steps/identificationStep.store'
import { initIdentificationApplication } from '../steps/initIdentificationApplication'
import { needsPhoneCheck } from '../steps/resolveStep'
import { useBapiPhoneValidation } from './bapi'
import { PhoneValidationResultStatus as Status, RegulatorErrorModalPreset } from './enums'
import { useIapiPhoneValidation } from './iapi'
import type { Outcome, PhoneValidationResult } from './variant'

/**
 * Applies where the site settings hold no length for the form type, and also where they hold 0,
 * because the lookup falls back with `||`.
 */
const defaultCodeLength = 6

/** After every other result the code form shows, or the view that takes its place. */
const stepsOfResults: Partial<Record<Status, Step>> = {
  [Status.WRONG_NUMBER_ERROR]: Step.WRONG_NUMBER,
  [Status.CHECK_NUMBER_IN_PROGRESS_ERROR]: Step.CHECK_NUMBER_IN_PROGRESS,
  [Status.EXTERNAL_REGISTRATION_REQUIRED_ERROR]: Step.EXTERNAL_REGISTRATION_REQUIRED,
}

const decode = (phone: string) => new MaskedValue(phone).toDecodedString()

/** The phone check with the payment centre: sends its requests through the customer's variant, and picks the steps. */
export const useIdentificationPhoneStore = defineStore('identification-phone', () => {
  const identification = useIdentificationStateStore()
  const steps = useIdentificationStepStore()
  const rememberCustomer = useCustomerMemory()
  // Both variants are set up whatever the customer's interface is, since `variant` may switch
  // between them while the store lives.
  const iapi = useIapiPhoneValidation()
  const bapi = useBapiPhoneValidation()

  // Null until a phone is typed in. From then on it takes precedence over the registered phone, up
  // to the end of the session.
  const enteredPhone = shallowRef<PhoneValue | null>(null)
  const customErrors = shallowRef<FormExternalErrors>({})
  /** More than one only while a request of an earlier visit is still under way. */
  const runningRequests = shallowRef(0)

  const state = computed(() => identification.identificationState)
  // Anything but IAPI gets the other variant, and so does a state that is not loaded yet.
  const variant = computed(() => (state.value?.etsupisApiType === EtsupisApiType.IAPI ? iapi : bapi))
  const registeredPhone = computed(() => formatPhoneNumber(useCustomerDataStore().phone))
  /** As the server gave it, with its marks for hidden digits. */
  const phoneAsString = computed(() =>
    enteredPhone.value ? formatPhoneNumber(enteredPhone.value) : registeredPhone.value,
  )
  // The inner `.value` is the variant's own ref, so this follows both a switch of variant and a
  // change within it.
  const phoneValidationFormType = computed(() => variant.value.phoneValidationFormType.value)
  const hasStatus = (status: Status) => computed(() => variant.value.phoneValidationResultStatus.value === status)

  // Left in place, the typed phone would take precedence over the registered phone of the next
  // customer.
  useSessionEnd(() => {
    enteredPhone.value = null
    customErrors.value = {}
  })

  const goTo = (stepName: Step) => steps.goToStep({ stepName })
  // Given no text, the call empties the error text along with the preset.
  const clearErrorInfo = () => variant.value.setRegulatorError(RegulatorErrorModalPreset.NONE)

  function showResult(result: PhoneValidationResult | null): void {
    if (result?.status === Status.WRONG_NUMBER_ERROR && result.error) {
      const { suffix } = splitPhoneNumber(phoneAsString.value)
      customErrors.value = { 'phone/suffix': [{ message: result.error.message, value: suffix }] }
    }
    // Null and a status without an entry, such as TOO_MANY_CODE_ATTEMPTS, both fall through to the
    // code form.
    goTo((result && stepsOfResults[result.status]) ?? Step.CONFIRM_NUMBER)
  }

  // An application that fails still reloads the state before its error reaches the caller. The
  // reload is forced, because a state that is already loaded would otherwise be kept.
  async function finishPhoneValidation(isSameVisit: () => boolean): Promise<void> {
    variant.value.clearResendCodeTimeout()
    if (isSameVisit()) goTo(Step.LOADING_STEP)
    try {
      await initIdentificationApplication()
    } finally {
      // The phone is confirmed in any case, and the loader must give way to whatever comes next.
      await identification.initState({ force: true })
      if (isSameVisit()) steps.initStepForCurrentState()
    }
  }

  async function submitPhoneValidation(request: () => Outcome): Promise<void> {
    const isSameVisit = steps.rememberVisit()
    runningRequests.value += 1
    // No periodic refresh starts meanwhile, which could replace the state that `variant` depends
    // on.
    identification.setBackgroundUpdateEnabled(false)
    // An error that came after the page was left has had no dialog.
    clearErrorInfo()
    try {
      const result = await request()
      // An OK is carried through even after the page was left: the application and the reload run,
      // and just the steps are spared. Other results, null included, matter to the open page
      // alone.
      if (result?.status === Status.OK) await finishPhoneValidation(isSameVisit)
      else if (isSameVisit()) showResult(result)
    } catch (error) {
      // That step is only a loader; the code form can ask again.
      if (isSameVisit() && steps.currentStep === Step.CHECK_NUMBER) goTo(Step.CONFIRM_NUMBER)
      throw error
    } finally {
      // A count and not a flag: when one of two overlapping requests ends, 2 falls to 1 and the
      // check stays pending.
      runningRequests.value -= 1
      identification.setBackgroundUpdateEnabled(true)
    }
  }

  /** For the customer's taps: one tap, one SMS. */
  async function submitUnlessPending(request: () => Outcome): Promise<void> {
    // A tap during a request is dropped, not queued, and its promise resolves at once. Entering
    // the check step bypasses this test, so a request left over from an earlier visit does not
    // block it.
    if (runningRequests.value === 0) await submitPhoneValidation(request)
  }

  // Reads the phone at the moment of the call, so a new phone has to be taken before it.
  const requestCode = (formType?: PhoneCheckType) =>
    variant.value.requestPhoneValidation({ phone: phoneAsString.value, formType })

  function takePhone(phone: PhoneValue): void {
    variant.value.clearResendCodeTimeout()
    enteredPhone.value = phone
  }

  async function onCheckNumberStepEnter(): Promise<void> {
    // `requestCode` is called without arguments here, which leaves the form type undefined.
    if (state.value && needsPhoneCheck(state.value)) await submitPhoneValidation(requestCode)
    else logger.warn('Invalid identification state for check number state')
  }

  function confirmPhoneNumber(smsCode: string): Promise<void> {
    return submitUnlessPending(() => variant.value.requestSmsCodeValidation({ phone: phoneAsString.value, smsCode }))
  }

  function retryPhoneValidation({ formType }: { formType?: PhoneCheckType | undefined } = {}): Promise<void> {
    // The update of the phone is part of the request, so a second tap is dropped during it as
    // well.
    return submitUnlessPending(async () => {
      const isSameCustomer = rememberCustomer()
      await useUserStore().updateCustomerPhone({ silent: false })
      // If the session ended during the update, null stands in for the request, and no code is
      // asked for on behalf of someone else.
      return isSameCustomer() ? requestCode(formType) : null
    })
  }

  function changePhone(phone: PhoneValue): Promise<void> {
    return submitUnlessPending(() => {
      // Runs only once the tap is admitted, so a dropped tap leaves the former phone and its
      // countdown untouched.
      takePhone(phone)
      return requestCode()
    })
  }

  /** The step that follows asks for the code. */
  function fixWrongNumber(phone: PhoneValue): void {
    takePhone(phone)
    goTo(Step.CHECK_NUMBER)
  }

  function acceptAgreements(): Promise<void> {
    // A variant without agreements gives undefined, which becomes null and so leads to the code
    // form.
    return submitUnlessPending(async () => (await variant.value.acceptAgreements?.()) ?? null)
  }

  async function onBindNumberStepEnter(): Promise<void> {
    const isSameVisit = steps.rememberVisit()
    const { requestBindPhone } = variant.value
    // The server has changed the customer's interface meanwhile, and nothing is left to bind.
    if (!requestBindPhone) return steps.initStepForCurrentState()
    // The handler rethrows after changing the step, so a failure never reaches the lines below.
    // The step changes only if the customer is still on the binding loader.
    const answered = await requestBindPhone({ status: state.value?.tsupisBindingRequestStatus }).catch(
      (error: unknown) => {
        if (isSameVisit() && steps.currentStep === Step.BIND_USER_PHONE) goTo(Step.BIND_USER_PHONE_ERROR)
        throw error
      },
    )
    if (!answered) return
    // Stored even if the page was left, since the answer concerns the customer and not the visit.
    identification.setIdentificationState(answered)
    // A binding that fails as the one before changes nothing that the page watches.
    if (isSameVisit()) steps.initStepForCurrentState()
  }

  function tryAgainBindNumber(): void {
    // Comes before the step change, so the flag is already set when the binding step is entered.
    variant.value.setForceTryBindNumber?.(true)
    goTo(Step.BIND_USER_PHONE)
  }

  return {
    customErrors,
    phoneAsString,
    phoneValidationFormType,
    decodedPhoneAsString: computed(() => decode(phoneAsString.value)),
    lastValidatedPhoneAsString: computed(() => decode(variant.value.lastValidatedPhone.value ?? registeredPhone.value)),
    phoneInputValue: computed((): PhoneValue => enteredPhone.value ?? { prefix: '7', suffix: '' }),
    confirmationCodeLength: computed(
      () => useSiteConfigStore().phoneCodeLengthSettings[phoneValidationFormType.value] || defaultCodeLength,
    ),
    canChangeNumber: computed(() => state.value?.phoneChangeAllowed === true),
    isUserRestorePhoneBinding: computed(() => state.value?.tsupis2ErrorCode === TsupisErrorCode.UNREGISTERED_WALLET_ID),
    isNeededToAcceptTermsOfAgreement: hasStatus(Status.CHECK_AGREEMENTS_ERROR),
    isTooManyAttempts: hasStatus(Status.TOO_MANY_CODE_ATTEMPTS),
    isSmsLimitExceeded: hasStatus(Status.SMS_LIMIT_EXCEEDED),
    isPhoneValidationPending: computed(() => runningRequests.value > 0),
    isPhoneValidationSuspended: computed(() => variant.value.isPhoneValidationSuspended.value),
    wrongCodeAttemptsLimit: computed(() => variant.value.wrongCodeAttemptsLimit.value),
    resendSmsTimeOut: computed(() => variant.value.resendCodeTimeout.value),
    wrongSmsCode: computed(() => variant.value.wrongSmsCode.value),
    regulatorErrorModalPreset: computed(() => variant.value.regulatorErrorModalPreset.value),
    regulatorErrorText: computed(() => variant.value.regulatorErrorText.value),
    onCheckNumberStepEnter,
    onBindNumberStepEnter,
    confirmPhoneNumber,
    retryPhoneValidation,
    changePhone,
    fixWrongNumber,
    acceptAgreements,
    tryAgainBindNumber,
    clearErrorInfo,
    goToChangePersonalData: () => goTo(Step.MANUAL_INPUT),
    // The variant is looked up at each call. A direct reference to its method would stay with the
    // variant chosen at setup.
    resumeResendSmsTimeout: () => variant.value.resumeResendCodeTimeout(),
    pauseResendSmsTimeout: () => variant.value.pauseResendCodeTimeout(),
  }
})
