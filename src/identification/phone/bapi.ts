/*
 * Confirms a phone through a single mutation: without a code it asks for one, with a code it
 * checks it. Both ways run through authorize, which sorts the answer or the ApiError by kind.
 * Success, a wrong number and a needed external registration are returned as a status, while the
 * rest is written to the state in own and gives null. Binding is a separate call, made only when
 * its status is NOT_CALLED or when it has been forced.
 */
import { bind, processTsupisAuth, TsupisBindingRequestStatus, type ProcessTsupisQiwiAuthRequest } from '@/api'
import { ApiError, getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useSessionEnd } from '@/customer/session'
import { computed } from 'vue'
import { classifyTsupisAuth, TsupisAuthKind as Kind } from './classifyTsupisAuth'
import { PhoneValidationResultStatus as Status, RegulatorErrorModalPreset as Preset } from './enums'
import { sendOnce, useVariantState, type Outcome, type PhoneValidationVariant } from './variant'

/** The interface with one operation for asking and checking codes, after which the phone is bound. */
export function useBapiPhoneValidation(): PhoneValidationVariant {
  const own = useVariantState()
  // Makes requestBindPhone go ahead whatever status it is given.
  let isBindForced = false

  useSessionEnd(() => (isBindForced = false))

  async function authorize(options: ProcessTsupisQiwiAuthRequest): Outcome {
    own.lastValidatedPhone.value = options.cupurse
    const answer = await own.settle(
      processTsupisAuth(
        getApiClient(),
        (data) => data.mutations.identification.processTsupisAuth,
        { options },
        sendOnce,
      ),
    )
    if (!answer) return null
    // An answer of either sort, even an error, lifts an earlier suspension; only TSUPIS_DISABLED
    // below sets it again.
    own.isPhoneValidationSuspended.value = false
    const error = answer instanceof ApiError ? answer : undefined

    switch (classifyTsupisAuth(answer)) {
      case Kind.NUMBER_CONFIRMED:
      case Kind.VALIDATED_BY_SMS:
        return { status: Status.OK }
      case Kind.WRONG_NUMBER:
        return { status: Status.WRONG_NUMBER_ERROR, ...(error && { error }) }
      case Kind.EXTERNAL_REGISTRATION_REQUIRED:
        return { status: Status.EXTERNAL_REGISTRATION_REQUIRED_ERROR }
      case Kind.VALIDATED_BY_PHONE:
        // This kind also comes from an ApiError, PREVIOUS_REQUEST_HAS_NOT_EXPIRED, which need not
        // carry a formStep; the form type then stays as it was.
        if ('formStep' in answer && answer.formStep) own.setPhoneValidationFormType(answer.formStep)
        await own.restartResendCodeTimeout()
        break
      case Kind.WRONG_SMS_CODE:
        // No status is returned for a refused code: the code itself, kept here, marks the failure.
        own.wrongSmsCode.value = options.smsCode ?? null
        break
      case Kind.TSUPIS_DISABLED:
        await own.restartResendCodeTimeout()
        own.isPhoneValidationSuspended.value = true
        break
      case Kind.TECH_ERROR:
        own.setRegulatorError(Preset.TSUPIS_TECH_ERROR, error?.message)
        break
      case Kind.WRONG_API_USAGE:
        own.setRegulatorError(Preset.WRONG_API_USAGE, error?.message)
        break
      case Kind.TSUPIS_DOCUMENT_EXPIRED:
        logger.info('Tsupis auth state is TSUPIS_DOCUMENT_EXPIRED', { customerLogin: useCustomerDataStore().login })
        own.setRegulatorError(Preset.TSUPIS_DOCUMENT_EXPIRED)
        break
      default:
        own.setRegulatorError(Preset.TSUPIS_UNKNOWN_ERROR, error?.message)
    }
    return null
  }

  return {
    ...own,
    wrongCodeAttemptsLimit: computed(() => useSiteConfigStore().phoneWrongAttemptsLimit),

    async requestPhoneValidation({ phone, formType }) {
      // The code that was sent before still counts.
      if (await own.resumeResendCodeTimeout()) return null
      // The null smsCode makes this a request for a code, and the form type is left out altogether
      // when none is given.
      return authorize({ cupurse: phone, smsCode: null, ...(formType && { phoneVerificationType: formType }) })
    },

    requestSmsCodeValidation({ phone, smsCode }) {
      // Cleared before the check, so that a code refused earlier does not still count as wrong
      // while this one is under way.
      own.wrongSmsCode.value = null
      return authorize({ cupurse: phone, smsCode })
    },

    async requestBindPhone({ status }) {
      if (status !== TsupisBindingRequestStatus.NOT_CALLED && !isBindForced) return null
      const answer = await own.settle(
        bind(getApiClient(), (data) => data.mutations.identification.bind, { options: {} }, { retry: 0 }),
      )
      const hasFailed = answer instanceof ApiError
      // Thrown before the flag is cleared, so a forced binding that fails this way stays forced
      // for the next try. WRONG_API_USAGE does clear it, and ends as a regulator error instead of
      // a rejection.
      if (hasFailed && classifyTsupisAuth(answer) !== Kind.WRONG_API_USAGE) throw answer
      isBindForced = false
      if (!hasFailed) return answer?.identState ?? null
      own.setRegulatorError(Preset.WRONG_API_USAGE, answer.message)
      return null
    },

    setForceTryBindNumber(isForced) {
      isBindForced = isForced
    },
  }
}
