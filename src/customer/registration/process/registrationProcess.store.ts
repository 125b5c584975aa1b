import { FormFieldName, PhoneCodeMethod, type DoRegistrationData } from '@/api'
import { GqlApiCaptchaRequiredError } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import type { FormExternalErrors } from '@/core/utils/form'
import { RegistrationErrorCode, useSessionEnd } from '@/customer/session'
import type { FormValues } from '@/forms/engine/schema'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { useAcceptTsupisTermsModule } from '../agreements/acceptTsupisTerms.module'
import { isTsupisAgreementError, TsupisAgreementError } from '../agreements/vocabulary'
import type { RegistrationForm } from '../forms/serverForm'
import { RegistrationFormStep, RegistrationResultState, RegistrationStage } from '../forms/vocabulary'
import { useRegistrationPhoneValidation } from './phoneValidation.store'
import { requestDoRegistration } from './requestDoRegistration'
import { useRegistrationAnalytics } from './useRegistrationAnalytics'
import { useRegistrationCompletion } from './useRegistrationCompletion'
import { normalizeForCountry, useRegistrationForms } from './useRegistrationForms'
import { useRegistrationStages } from './useRegistrationStages'

/** The steps that ask for a code, by the name that the server's form gives them. */
const codeSteps = new Map<unknown, { method: PhoneCodeMethod; stage: RegistrationStage }>([
  [RegistrationFormStep.Sms, { method: PhoneCodeMethod.SMS, stage: RegistrationStage.PhoneCheck }],
  [
    RegistrationFormStep.CallPasswordCode,
    { method: PhoneCodeMethod.CALL_PASSWORD_CODE, stage: RegistrationStage.PhoneCheckByCall },
  ],
])

/** The refusals of the main form that are about one field. */
const refusedFields = new Map<string, string>([
  [RegistrationErrorCode.UNDER_MIN_BIRTH_YEAR, FormFieldName.BIRTH_DATE],
  ...Object.values(TsupisAgreementError).map((code) => [code, FormFieldName.TERMS_CHECKBOX] as const),
])

/**
 * One registration, from the main form over the code to the new customer. The three submits fail only with the server's
 * demand for a captcha; every other failure ends at a field or in `registrationError`.
 */
export const useRegistrationProcess = defineStore('registration-process', () => {
  const log = logger.createNamespace('RegistrationActions')
  const phone = useRegistrationPhoneValidation()
  const stages = useRegistrationStages()
  const { mainForm, loadMainForm, ...forms } = useRegistrationForms()

  const regState = shallowRef(RegistrationResultState.ANONYM)
  const registrationError = shallowRef('')
  const registrationErrorCode = shallowRef('')
  /** Of the main form. */
  const customErrors = shallowRef<FormExternalErrors>({})
  /** What was typed into the main form, by data path. It holds the password, so it lives in memory only. */
  const formFilledFields = shallowRef<ReadonlyMap<string, unknown>>(new Map())
  const handleRegistrationComplete = useRegistrationCompletion(regState)

  /** Counts the resets: an answer to an earlier attempt must not move the present one. */
  let attempt = 0

  function resetRegistrationState() {
    attempt += 1
    regState.value = RegistrationResultState.ANONYM
    stages.registrationStage.value = RegistrationStage.Main
    formFilledFields.value = new Map()
    phone.forgetCheck()
  }
  useSessionEnd(resetRegistrationState)

  function saveFormFilledFields(values: ReadonlyMap<string, unknown>) {
    if (!useAuthStore().isLoggedIn) formFilledFields.value = values
  }

  function setState(state: RegistrationResultState, { message = '', code = '' } = {}) {
    regState.value = state
    registrationError.value = message
    registrationErrorCode.value = code
  }

  function describe(failure: unknown) {
    const { message, code } = convertToBaseError(failure)
    return { message, code: code.toString() }
  }

  /** Makes the main form ready to be sent, also after an error. */
  async function register(): Promise<void> {
    const begun = attempt
    setState(forms.isFormLoaded.value ? RegistrationResultState.FORM_READY : RegistrationResultState.ANONYM)
    try {
      await loadMainForm()
      if (begun === attempt) setState(RegistrationResultState.FORM_READY)
    } catch (error) {
      if (begun === attempt) setState(RegistrationResultState.ERROR_SERVER, { message: describe(error).message })
    }
  }

  function handleGeneralRegistrationError(failure: unknown) {
    log.error('doRegistration error', failure)
    const error = describe(failure)
    useRegistrationAnalytics().registrationError(error)
    setState(RegistrationResultState.FORM_ERROR, error)
  }

  /** Gives the stage that the form belongs to. */
  function switchPhoneMethodByFormData(form: RegistrationForm): RegistrationStage {
    const { schemaId, formStep } = form
    const step = codeSteps.get(formStep)
    if (step) phone.beginCheck(normalizeForCountry(form), step.method)
    else if (formStep !== RegistrationFormStep.Initial) log.error('Unknown formData', { schemaId, formStep })
    return step?.stage ?? RegistrationStage.Main
  }

  function goToFormDataStage(form: RegistrationForm | null) {
    if (!form) throw new Error('The answer to a registration holds neither a form nor a customer')
    const stage = switchPhoneMethodByFormData(form)
    stages.goToStage({ stage, clearHistory: stage === RegistrationStage.Main })
  }

  /** The request answers null when it has dealt with a refusal itself. */
  async function submit(formData: FormValues, request: () => Promise<DoRegistrationData | null>): Promise<void> {
    const begun = attempt
    try {
      const answer = await request()
      // The server has logged the newcomer in, also when the page has been left meanwhile.
      if (answer?.customerData) {
        formFilledFields.value = new Map()
        phone.forgetForm()
        handleRegistrationComplete(answer.customerData, formData, begun === attempt)
      } else if (answer && begun === attempt) goToFormDataStage(answer.form)
    } catch (error) {
      if (error instanceof GqlApiCaptchaRequiredError) throw error
      if (begun === attempt) handleGeneralRegistrationError(error)
    }
  }

  async function sendMainForm(formData: FormValues): Promise<DoRegistrationData | null> {
    if (!mainForm.value) throw new Error('Registration form corrupted: Form config is empty')
    const { registrationType, schemaId, uiFormSchema } = mainForm.value
    try {
      return await requestDoRegistration(formData, { registrationType, schemaId, addFingerprint: true })
    } catch (error) {
      const { code, message } = describe(error)
      if (isTsupisAgreementError(code)) await useAcceptTsupisTermsModule().actions.fetchTsupisLegalAgreementsVersions()
      const field = refusedFields.get(code)
      const isShown = field && uiFormSchema.order.includes(field) && formData[field] !== undefined
      if (!isShown) throw error
      customErrors.value = { [field]: [{ message, value: formData[field] }] }
      return null
    }
  }

  async function doRegistration(formData: FormValues): Promise<void> {
    if (regState.value === RegistrationResultState.FORM_READY) await submit(formData, () => sendMainForm(formData))
    else setState(RegistrationResultState.FORM_ERROR, { message: 'INCORRECT_STATE' })
  }

  /** The stage stays, whichever way the new code comes. Failures are the caller's. */
  async function resendPhoneCodeByType(method = phone.phoneCheckType, captcha: FormValues = {}): Promise<void> {
    const asked = phone.phoneCheckForm
    const { form } = await phone.resendCode(method, captcha)
    // Not when the check has ended, or is about another number by now.
    if (form && asked === phone.phoneCheckForm) switchPhoneMethodByFormData(form)
  }

  return {
    ...stages,
    ...forms,
    regState,
    registrationError,
    registrationErrorCode,
    customErrors,
    formFilledFields,
    register,
    doRegistration,
    confirmPhoneNumberBySms: (formData: FormValues) =>
      submit(phone.getFullFormData(formData), () => phone.checkSmsCode(formData)),
    changePhone: (formData: FormValues) => submit(phone.getFullFormData(formData), () => phone.changePhone(formData)),
    resendPhoneCodeByType,
    saveFormFilledFields,
    resetCustomErrors: () => void (customErrors.value = {}),
    resetRegistrationState,
  }
})
