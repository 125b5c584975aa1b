import { FormFieldName, InvalidPhoneErrorCode, PhoneCodeMethod, type DoRegistrationData } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { convertToBaseError } from '@/core/errors'
import { PersistentCountdownTimer } from '@/core/utils/date'
import { isPhonePrefixSuffix, updateFieldErrorByFormError, type FormExternalErrors } from '@/core/utils/form'
import type { PhoneValue } from '@/core/utils/phone'
import { RegistrationErrorCode } from '@/customer/session'
import type { FormValues } from '@/forms/engine/schema'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { chooseMainForm, getFormDefaultValues, type RegistrationForm } from '../forms/serverForm'
import { RegistrationFieldName, RegistrationFormStep } from '../forms/vocabulary'
import { useRegistrationModule } from '../registration.module'
import { requestDoRegistration, type StepOptions } from './requestDoRegistration'

/** With this step the server sends a new code instead of checking one. */
const newCode = { [RegistrationFieldName.STEP]: RegistrationFormStep.Initial }

/** The step of a registration that confirms the phone, and the wait for another code. */
export const useRegistrationPhoneValidation = defineStore('registration-phone-validation', () => {
  const siteConfig = useSiteConfigStore()
  const { state: forms } = useRegistrationModule()

  const phoneCheckForm = shallowRef<RegistrationForm | null>(null)
  const phoneCheckType = shallowRef<PhoneCodeMethod>(PhoneCodeMethod.SMS)
  const phoneValue = shallowRef<PhoneValue | null>(null)
  /** Of the change of the number. */
  const customErrors = shallowRef<FormExternalErrors>({})
  const wrongSmsCustomError = shallowRef<{ message: string; value: string } | null>(null)
  const lastReceivedValidationError = shallowRef<{ code: RegistrationErrorCode; message: string } | null>(null)

  const resendSmsTimeOut = shallowRef(0)
  const stopwatch = new PersistentCountdownTimer((left) => (resendSmsTimeOut.value = left), 'registrationSmsTimeOut')
  const runCountdown = () => void stopwatch.run(siteConfig.smsResendCodeTimer)

  /** Says whether there was time left. */
  function resumeResendSmsTimeout(): boolean {
    const left = stopwatch.getCurrentTimeFromLocalStorage()
    if (left > 0) void stopwatch.run(left)
    return left > 0
  }

  /** Says whether a new code may be asked for, and then begins the wait for the one after it. */
  function isTimerRestarted(): boolean {
    if (resumeResendSmsTimeout()) return false
    runCountdown()
    return true
  }

  /** The server has sent a code. */
  function beginCheck(form: RegistrationForm, method: PhoneCodeMethod) {
    phoneCheckForm.value = form
    phoneCheckType.value = method
    const field = form.uiFormSchema.fields.find(({ id }) => id === FormFieldName.PHONE_INPUT)
    if (field) {
      const { prefix = '', suffix = '' } = isPhonePrefixSuffix(field.defaultValue) ? field.defaultValue : {}
      phoneValue.value = { prefix, suffix }
    }
    stopwatch.clear()
    runCountdown()
  }

  /** It holds the password. The number stays on the screen until the next page is there. */
  function forgetForm() {
    phoneCheckForm.value = null
  }

  /** The next visitor may be somebody else. */
  function forgetCheck() {
    forgetForm()
    phoneValue.value = null
    wrongSmsCustomError.value = null
    resetCustomErrors()
  }

  function resetCustomErrors() {
    customErrors.value = {}
  }

  const getFullFormData = (formData: FormValues) => ({ ...getFormDefaultValues(phoneCheckForm.value), ...formData })

  function send(what: string, formData: FormValues, options: Omit<StepOptions, 'registrationType' | 'schemaId'>) {
    const schemaId = phoneCheckForm.value?.schemaId
    const registrationType = chooseMainForm(forms.availableForms)?.registrationType
    if (!schemaId || !registrationType) throw new Error(`${what} Phone Check Form corrupted`)
    return requestDoRegistration(getFullFormData(formData), { registrationType, schemaId, ...options })
  }

  /** Null for a refused code, and after too many of them. */
  async function checkSmsCode(formData: FormValues): Promise<DoRegistrationData | null> {
    const asked = phoneCheckForm.value
    lastReceivedValidationError.value = null
    try {
      return await send('checkSmsCode', formData, { addFingerprint: true })
    } catch (error) {
      const { code: refusal, message } = convertToBaseError(error)
      const { REG, TOO_MANY_ATTEMPTS } = RegistrationErrorCode
      const code = [REG, TOO_MANY_ATTEMPTS].find((known) => refusal.equals(known))
      if (!code) throw error
      // The check has ended meanwhile, and its refusal must not open a dialog over another page.
      if (asked !== phoneCheckForm.value) return null
      lastReceivedValidationError.value = { code, message }
      if (code === REG) wrongSmsCustomError.value = { message, value: String(formData[RegistrationFieldName.SMS_CODE]) }
      return null
    }
  }

  /** Null for a refused number. */
  async function changePhone(formData: FormValues): Promise<DoRegistrationData | null> {
    const asked = phoneCheckForm.value
    try {
      return await send('changePhone', { ...newCode, ...formData }, { addFingerprint: false })
    } catch (error) {
      const { code, message } = convertToBaseError(error)
      if (!code.equals(InvalidPhoneErrorCode.INVALID_PHONE)) throw error
      if (asked !== phoneCheckForm.value) return null
      customErrors.value = updateFieldErrorByFormError(formData, FormFieldName.PHONE_INPUT, null, {}, message)
      runCountdown()
      return null
    }
  }

  function resendCode(method: PhoneCodeMethod, captcha: FormValues): Promise<DoRegistrationData> {
    const extraFormParams = [{ key: 'phoneVerificationType', value: method }]
    return send('resendSmsCode', { ...newCode, ...captcha }, { addFingerprint: false, extraFormParams })
  }

  return {
    phoneCheckForm,
    phoneCheckType,
    phoneValue,
    customErrors,
    wrongSmsCustomError,
    lastReceivedValidationError,
    resendSmsTimeOut,
    phoneCheckConfirmationCodeLength: computed(() => siteConfig.phoneCodeLengthSettings[phoneCheckType.value] || 6),
    resumeResendSmsTimeout,
    pauseResendSmsTimeout: () => stopwatch.pause(),
    isTimerRestarted,
    beginCheck,
    forgetForm,
    forgetCheck,
    resetCustomErrors,
    getFullFormData,
    checkSmsCode,
    changePhone,
    resendCode,
  }
})
