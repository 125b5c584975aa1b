import { PhoneCheckType, type IdentState, type TsupisBindingRequestStatus } from '@/api'
import { ApiError, isTransportError, type GqlRequestOptions } from '@/api/client'
import { localStorageManager } from '@/core/storage'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { shallowRef, type Ref } from 'vue'
import { PhoneValidationStorageKey, RegulatorErrorModalPreset, type PhoneValidationResultStatus } from './enums'
import { useResendCodeTimeout } from './useResendCodeTimeout'

export interface PhoneValidationResult {
  status: PhoneValidationResultStatus
  error?: ApiError
}

/** Null where nothing follows but the code form. */
export type Outcome = Promise<PhoneValidationResult | null>

/** One of the payment centre's two interfaces. Phones are whole texts: "+79120000001". */
export interface PhoneValidationVariant extends ReturnType<typeof useVariantState> {
  wrongCodeAttemptsLimit: Readonly<Ref<number>>
  requestPhoneValidation(request: { phone: string; formType?: PhoneCheckType | undefined }): Outcome
  requestSmsCodeValidation(request: { phone: string; smsCode: string }): Outcome
  acceptAgreements?(): Outcome
  requestBindPhone?(request: { status?: TsupisBindingRequestStatus | null | undefined }): Promise<IdentState | null>
  setForceTryBindNumber?(isForced: boolean): void
}

/** A repeat would send another SMS, or call a code wrong that the first attempt has used up. */
export const sendOnce: GqlRequestOptions = { timeout: 60_000, retry: 0 }

const toPhoneCheckType = (value: string | null) =>
  Object.values(PhoneCheckType).find((type) => type === value) ?? PhoneCheckType.SMS

/** What both variants keep, each for itself. They share only the two values in local storage. */
export function useVariantState() {
  const rememberCustomer = useCustomerMemory()
  const countdown = useResendCodeTimeout()

  const phoneValidationResultStatus = shallowRef<PhoneValidationResultStatus | null>(null)
  const isPhoneValidationSuspended = shallowRef(false)
  const lastValidatedPhone = shallowRef<string | null>(null)
  const wrongSmsCode = shallowRef<string | null>(null)
  const regulatorErrorText = shallowRef<string | null>(null)
  const regulatorErrorModalPreset = shallowRef(RegulatorErrorModalPreset.NONE)
  const phoneValidationFormType = shallowRef(
    toPhoneCheckType(localStorageManager.getItem(PhoneValidationStorageKey.LastFormType)),
  )

  useSessionEnd(() => {
    countdown.clearResendCodeTimeout()
    phoneValidationResultStatus.value = lastValidatedPhone.value = wrongSmsCode.value = null
    isPhoneValidationSuspended.value = false
    setRegulatorError(RegulatorErrorModalPreset.NONE)
  })

  function setPhoneValidationFormType(value: string): void {
    phoneValidationFormType.value = toPhoneCheckType(value)
    localStorageManager.setItem(PhoneValidationStorageKey.LastFormType, phoneValidationFormType.value)
  }

  function setRegulatorError(preset: RegulatorErrorModalPreset, text?: string): void {
    regulatorErrorText.value = text || null
    regulatorErrorModalPreset.value = preset
  }

  /**
   * Gives a refusal of the payment centre as a value, and null for whatever comes after the session has ended. A lost
   * connection says nothing about the check, so it fails like any other request, and the customer stays where they are.
   */
  async function settle<Answer>(request: Promise<Answer>): Promise<Answer | ApiError | null> {
    const isSameCustomer = rememberCustomer()
    const answer = await request.catch((error: unknown) => {
      if (error instanceof ApiError && !(isSameCustomer() && isTransportError(error))) return error
      throw error
    })
    return isSameCustomer() ? answer : null
  }

  return {
    ...countdown,
    phoneValidationResultStatus,
    isPhoneValidationSuspended,
    lastValidatedPhone,
    wrongSmsCode,
    regulatorErrorText,
    regulatorErrorModalPreset,
    phoneValidationFormType,
    setPhoneValidationFormType,
    setRegulatorError,
    settle,
  }
}
