/*
 * Confirms a phone with two mutations, one that asks for a code and one that verifies it.
 * requestPhoneValidation and acceptAgreements both end in requestCode, and an ApiError from either
 * mutation goes through proceedWithApiError, which turns it into a status. When the server asks
 * for agreements, their versions are loaded, and acceptAgreements repeats the request with them.
 * The count of wrong codes and the changed number are kept here, beside the state in own, and are
 * reset when the session ends.
 */
import {
  etsupisPhoneVerificationInit,
  etsupisPhoneVerificationVerify,
  type EtsupisPhoneVerificationRequest,
} from '@/api'
import { ApiError, getApiClient } from '@/api/client'
import { isTsupisAgreementError, useAcceptTsupisTermsModule } from '@/customer/registration'
import { formatPhoneNumber, useCustomerDataStore, useCustomerMemory, useSessionEnd } from '@/customer/session'
import { shallowRef } from 'vue'
import { PhoneValidationResultStatus as Status, RegulatorErrorModalPreset } from './enums'
import { sendOnce, useVariantState, type Outcome, type PhoneValidationVariant } from './variant'

const wrongCodeAttemptsLimit = 3

/** The interface with agreements and limits of its own. It needs no binding. */
export function useIapiPhoneValidation(): PhoneValidationVariant {
  const own = useVariantState()
  const rememberCustomer = useCustomerMemory()
  const status = own.phoneValidationResultStatus

  let currentCodeAttempt = 0
  /** The number that the server uses in place of the registered one; empty while nobody knows whether it took one. */
  let changedPhone: string | null = null

  useSessionEnd(() => {
    currentCodeAttempt = 0
    changedPhone = null
  })

  async function statusOfError(error: ApiError, smsCode?: string): Promise<Status> {
    const code = error.code.toString()
    if (code === 'LEGAL_AGREEMENTS_REQUIRED' || isTsupisAgreementError(code)) {
      // Loaded now, so that acceptAgreements finds the versions at hand.
      await useAcceptTsupisTermsModule().actions.fetchTsupisLegalAgreementsVersions()
      return Status.CHECK_AGREEMENTS_ERROR
    }
    switch (code) {
      // Arrives as an error, but counts as a confirmed phone.
      case 'ALREADY_REGISTERED':
        return Status.OK
      case 'BIND_PENDING':
        return Status.CHECK_NUMBER_IN_PROGRESS_ERROR
      case 'WRONG_CODE':
        own.wrongSmsCode.value = smsCode ?? null
        currentCodeAttempt += 1
        // With the limit of 3, the first and second wrong codes give WRONG_CODE_ERROR (1 < 3, 2 <
        // 3), and the third gives TOO_MANY_CODE_ATTEMPTS.
        return currentCodeAttempt < wrongCodeAttemptsLimit ? Status.WRONG_CODE_ERROR : Status.TOO_MANY_CODE_ATTEMPTS
      case 'EXPIRED_CODE':
        return Status.TOO_MANY_CODE_ATTEMPTS
      case 'SMS_LIMIT_EXCEEDED':
        return Status.SMS_LIMIT_EXCEEDED
      case 'DUPLICATE_PHONE':
        return Status.WRONG_NUMBER_ERROR
      default: {
        const { TSUPIS_TECH_ERROR, TSUPIS_UNKNOWN_ERROR } = RegulatorErrorModalPreset
        own.setRegulatorError(code === 'TECH' ? TSUPIS_TECH_ERROR : TSUPIS_UNKNOWN_ERROR, error.message)
        return Status.CHECK_NUMBER_ERROR
      }
    }
  }

  async function proceedWithApiError(error: ApiError, smsCode?: string): Outcome {
    const isSameCustomer = rememberCustomer()
    const found = await statusOfError(error, smsCode)
    // Loading the agreements takes time, and the customer may have changed meanwhile; the status
    // must not land in the state of the next one.
    if (!isSameCustomer()) return null
    // A check in progress leaves the held status as it was, and success clears it; the caller
    // still gets either one in the returned status.
    if (found !== Status.CHECK_NUMBER_IN_PROGRESS_ERROR) status.value = found === Status.OK ? null : found
    return { status: found, error }
  }

  async function requestCode(options: EtsupisPhoneVerificationRequest): Outcome {
    const answer = await own.settle(
      etsupisPhoneVerificationInit(
        getApiClient(),
        (data) => data.mutations.identification.phoneVerificationInit,
        { options },
        sendOnce,
      ),
    )
    if (!answer) return null
    if (answer instanceof ApiError) return proceedWithApiError(answer)

    // Only an answer without an error shows that the server took the number; later requests for
    // the same one leave it out.
    if (options.phone) changedPhone = options.phone
    if (answer.phoneCodeMethod) own.setPhoneValidationFormType(answer.phoneCodeMethod)
    // A new code starts with a full set of attempts, and clearing the status below lets codes be
    // checked again.
    currentCodeAttempt = 0
    status.value = null
    // When the server names no wait, or zero, a countdown that can be resumed goes on; failing
    // that, one is started without a given length.
    if (answer.canResendCodeAfterSeconds) await own.restartResendCodeTimeout(answer.canResendCodeAfterSeconds)
    else if (!(await own.resumeResendCodeTimeout())) await own.restartResendCodeTimeout()
    return null
  }

  return {
    ...own,
    wrongCodeAttemptsLimit: shallowRef(wrongCodeAttemptsLimit),

    requestPhoneValidation({ phone, formType }) {
      own.wrongSmsCode.value = null
      own.lastValidatedPhone.value = phone
      // An empty changedPhone is not replaced by ??, so after a change with an unknown end the
      // number differs from it and is sent again. With null, the registered number is the one
      // compared.
      const isChanged = phone !== (changedPhone ?? formatPhoneNumber(useCustomerDataStore().phone))
      // Emptied before the request, since a failure leaves open which number the server holds;
      // requestCode fills it in on success.
      if (isChanged) changedPhone = ''
      return requestCode({ ...(formType && { phoneCodeMethod: formType }), ...(isChanged && { phone }) })
    },

    async requestSmsCodeValidation({ phone, smsCode }) {
      // A code that is used up is not sent to the server at all; this holds until the status
      // changes, as it does when a new code is requested successfully.
      if (status.value === Status.TOO_MANY_CODE_ATTEMPTS) return null
      own.wrongSmsCode.value = null
      own.lastValidatedPhone.value = phone
      const answer = await own.settle(
        etsupisPhoneVerificationVerify(
          getApiClient(),
          (data) => data.mutations.identification.phoneVerificationVerify,
          { options: { code: smsCode } },
          sendOnce,
        ),
      )
      if (answer instanceof ApiError) return proceedWithApiError(answer, smsCode)
      return answer?.result === 'OK' ? { status: Status.OK } : null
    },

    async acceptAgreements() {
      const isSameCustomer = rememberCustomer()
      const { state, actions } = useAcceptTsupisTermsModule()
      if (!state.agreementVersions) await actions.fetchTsupisLegalAgreementsVersions()
      if (!isSameCustomer()) return null
      const { offer, personalDataAgreement } = state.agreementVersions ?? {}
      if (!offer || !personalDataAgreement) throw new Error('Agreements version is not loaded')
      // The request that was turned back for the agreements may have carried a new number, which the screen now names.
      const phone = changedPhone === '' ? own.lastValidatedPhone.value : null
      return requestCode({
        acceptedOffer: offer.version,
        acceptedPDA: personalDataAgreement.version,
        ...(phone && { phone }),
      })
    },
  }
}
