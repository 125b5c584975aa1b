/*
 * Carries a customer through password recovery by calling the API and recording in the shared
 * state how far they have come. On the email road a link is sent, its email and uid are checked,
 * and the new password goes out with the checked pair. On the phone road a code is sent and
 * checked, and the new password goes out with the checked phone. Later steps take the email, uid
 * or phone from the state and not from the form, so a step out of order throws before its request
 * is made.
 */
import {
  checkRestorePasswordSms,
  checkRestorePasswordUid,
  doRestorePasswordByEmail,
  doRestorePasswordByPhone,
  FormSchemaName,
  LoginType,
  PhoneCodeMethod,
  sendRestorePasswordLinkToEmail,
  sendRestorePasswordSmsOrCallToPhone,
  sendRestorePasswordSmsToPhone,
} from '@/api'
import { getApiClient, getWriteOutcome, WriteOutcome } from '@/api/client'
import { BaseModuleActions, createStoreModule, useStoreModule, type ContextOf } from '@/core/app/stores/modules'
import { CLEAR_PASSWORD_KEY } from '@/core/app/stores/session'
import { AppUnexpectedError, convertToBaseError } from '@/core/errors'
import { isString } from '@/core/guards'
import { localStorageManager } from '@/core/storage'
import { isPhoneInputValue } from '@/core/utils/form'
import type { PhoneValue } from '@/core/utils/phone'
import { useFormsStore } from '@/customer/session'
import type { FormOutput, FormValues } from '@/forms/engine/schema'
import { RestorePasswordFieldName } from './RestorePasswordFieldName'
import { RestorePasswordGetters, RestorePasswordMutations, RestorePasswordState } from './restorePasswordState'

type Filled = Pick<FormOutput, 'formData'>

interface CodeRequest {
  phone: PhoneValue
  captchaAnswer: string | null
}

/**
 * Rejects every falsy value: null when a step was skipped, false when the server refused the link,
 * and also an empty string.
 */
function required<T>(value: T | null | false, what: string): T {
  if (!value) throw new AppUnexpectedError({ originalError: new Error(`Couldn't find ${what}`) })
  return value
}

/**
 * A missing field or one that is not text becomes an empty string, so the server judges it and
 * nothing throws here.
 */
function textOf(formData: FormValues, field: string): string {
  const value = formData[field]
  return isString(value) ? value : ''
}

/**
 * The hidden captcha field starts as an empty string, which goes out as null, meaning no answer.
 */
const captchaOf = (formData: FormValues) => textOf(formData, RestorePasswordFieldName.CAPTCHA_TOKEN) || null

/** The login page must not offer the saved password once it may be the old one, as it is when an answer was lost. */
async function forgetSavedPasswordAfter(change: Promise<unknown>): Promise<void> {
  const forget = () => localStorageManager.setItem(CLEAR_PASSWORD_KEY, 'true')
  try {
    await change
    forget()
  } catch (error) {
    // After a definite refusal the old password still holds, so the saved one may stay. The error
    // is thrown on in both cases, because the form decides from it what to tell the customer.
    if (getWriteOutcome(error) !== WriteOutcome.NOT_CARRIED_OUT) forget()
    throw error
  }
}

class RestorePasswordActions extends BaseModuleActions<
  RestorePasswordState,
  RestorePasswordGetters,
  RestorePasswordMutations
> {
  /** Never fails: the page shows the message, and offers another try. */
  async fetchSendForms(): Promise<void> {
    const { fetchSchema } = useFormsStore()
    this.mutations.setFetchInitErrorMessage(null)
    try {
      await Promise.all([
        fetchSchema(FormSchemaName.RESTORE_PASSWORD_SEND_LINK_TO_EMAIL),
        fetchSchema(FormSchemaName.RESTORE_PASSWORD_SEND_SMS_TO_PHONE),
      ])
    } catch (error) {
      // The forms of an earlier visit serve as well.
      if (!this.getters.isMainFormReady) this.mutations.setFetchInitErrorMessage(convertToBaseError(error).message)
    }
  }

  /** Of the road that has been taken; once it is here it is not asked for again. */
  async fetchNewPasswordForm(): Promise<void> {
    const { restoreByEmail, restoreByPhone, fetchSchema } = useFormsStore()
    // Everything but the email road ends in the phone branch, also when no road is known yet.
    // RestorePasswordEnterNewPrefetch calls this only once there is a road.
    if (this.getters.restorePasswordLastStepType === LoginType.EMAIL) {
      if (!restoreByEmail) await fetchSchema(FormSchemaName.RESTORE_PASSWORD_BY_EMAIL)
    } else if (!restoreByPhone) await fetchSchema(FormSchemaName.RESTORE_PASSWORD_BY_PHONE)
  }

  async sendRestorePasswordLinkToEmail({ formData }: Filled): Promise<void> {
    const email = textOf(formData, RestorePasswordFieldName.EMAIL)
    // The bare API functions share their names with methods here; a call without "this" reaches
    // the import and does not recurse.
    await this.sendLink(email, formData)
    // Stored only after the sending succeeded, since a set email means that a link went out and
    // moves the top bar to EMAIL_INFO.
    this.mutations.setEmail(email)
  }

  async resendRestorePasswordLinkToEmail({ formData }: Filled): Promise<void> {
    // The form supplies just the captcha answer here; the address is the one used before.
    await this.sendLink(required(this.state.currentEmail, 'email for resend restore link'), formData)
  }

  async doRestorePasswordByEmail({ formData }: Filled): Promise<void> {
    // Null before the check and false after a refusal, so in both cases this throws and no
    // password is sent.
    const email = required(this.state.verifiedEmail, 'email for change password')
    const uid = required(this.state.verifiedUid, 'uid for change password')
    const options = { pwd: textOf(formData, 'pwd'), email, uid }
    await forgetSavedPasswordAfter(
      doRestorePasswordByEmail(getApiClient(), (data) => data.mutations.pwdRecoveryEmail.changePwdByEmail, { options }),
    )
  }

  async doRestorePasswordByPhone({ formData }: Filled): Promise<void> {
    const phone = required(this.state.verifiedPhone, 'phone for change password')
    const options = { phone, pwd: textOf(formData, 'pwd'), captchaAnswer: captchaOf(formData) }
    await forgetSavedPasswordAfter(
      doRestorePasswordByPhone(getApiClient(), (data) => data.mutations.pwdRecoveryPhone.changePwdByPhone, { options }),
    )
  }

  /** A refusal is no failure: it is kept for the page to show. */
  async verifyRestorePasswordUid(): Promise<void> {
    const email = required(this.state.willVerifiedEmail, 'email for verify uid')
    const uid = required(this.state.willVerifiedUid, 'uid for verify uid')
    // Both outcomes become a value, null or the error, so the check for a newer link below covers
    // them alike.
    const refusal = await checkRestorePasswordUid(
      getApiClient(),
      (data) => data.mutations.pwdRecoveryEmail.isValidUid,
      { options: { email, uid } },
    ).then(
      () => null,
      (error: unknown) => convertToBaseError(error),
    )
    // Another link has been opened meanwhile.
    if (uid !== this.state.willVerifiedUid) return
    // False differs from null: it makes the top bar show INVALID_LINK, where null would leave it
    // at EMAIL_INFO.
    this.mutations.setVerifiedUid(refusal ? false : uid)
    this.mutations.setVerifiedEmail(refusal ? false : email)
    this.mutations.setFetchInitErrorMessage(refusal?.message ?? null)
  }

  async checkRestorePasswordSms({ formData }: Filled): Promise<void> {
    const phone = required(this.state.currentPhone, 'phone for check sms')
    await checkRestorePasswordSms(getApiClient(), (data) => data.mutations.pwdRecoveryPhone.checkSms, {
      options: { phone, sms: textOf(formData, 'sms'), captchaAnswer: captchaOf(formData) },
    })
    // Opens the way to the new password. It is the phone read before the request, so the number
    // marked as verified is the one whose code was checked.
    this.mutations.setVerifiedPhone(phone)
  }

  async requestRestorePasswordSms({ formData }: Filled): Promise<void> {
    const typed = formData[RestorePasswordFieldName.PHONE]
    // An invalid value turns into false, which required rejects. Only prefix and suffix are passed
    // on, whatever else the field's value holds.
    const { prefix = '', suffix } = required(isPhoneInputValue(typed) && typed, 'phone for send code')
    await this.sendRestorePasswordSmsOrCallToPhone({ phone: { prefix, suffix }, captchaAnswer: captchaOf(formData) })
  }

  async resendRestorePasswordSms({
    method,
    captchaAnswer = null,
  }: {
    method?: PhoneCodeMethod | undefined
    captchaAnswer?: string | null
  }): Promise<void> {
    const request = { phone: required(this.state.currentPhone, 'phone for resend code'), captchaAnswer }
    // A method that is asked for wins over the way the last code went. If neither is SMS, or both
    // are missing, the server chooses again.
    if ((method ?? this.state.phoneCheckType) === PhoneCodeMethod.SMS) await this.sendRestorePasswordSmsToPhone(request)
    else await this.sendRestorePasswordSmsOrCallToPhone(request)
  }

  async sendRestorePasswordSmsToPhone(options: CodeRequest): Promise<void> {
    // Leaves the phone in the state alone, as resending takes it from there.
    await sendRestorePasswordSmsToPhone(getApiClient(), (data) => data.mutations.pwdRecoveryPhone.sendSms, { options })
    this.noteCodeSent(PhoneCodeMethod.SMS)
  }

  /** The server chooses between an SMS and a call. */
  async sendRestorePasswordSmsOrCallToPhone(options: CodeRequest): Promise<void> {
    const { formStep } = await sendRestorePasswordSmsOrCallToPhone(
      getApiClient(),
      (data) => data.mutations.pwdRecoveryPhone.sendPasswordResetVerificationCode,
      { options },
    )
    // Set after the request, so a failed sending does not bring the customer to the step that asks
    // for the code.
    this.mutations.setPhone(options.phone)
    this.noteCodeSent(formStep ?? null)
  }

  /** Begins the wait for the next code, of a password or a PIN. */
  noteCodeSent(method: PhoneCodeMethod | null): void {
    this.mutations.setPhoneCodeMethod(method)
    // The timer is in seconds and is stored as a point in time. With 60 the stamp lies 60,000 ms
    // ahead, and 1.5 seconds later retrySmsCodeTime gives 58.
    this.mutations.setRetrySmsCodeTime(this.getters.smsCodeTimer)
  }

  /**
   * Shared by the first sending and the repeated one; it leaves the state to its callers.
   */
  private async sendLink(email: string, formData: FormValues): Promise<void> {
    await sendRestorePasswordLinkToEmail(getApiClient(), (data) => data.mutations.pwdRecoveryEmail.sendUid, {
      options: { email, captchaAnswer: captchaOf(formData) },
    })
  }
}

const restorePasswordModule = createStoreModule(
  {
    state: RestorePasswordState,
    getters: RestorePasswordGetters,
    mutations: RestorePasswordMutations,
    actions: RestorePasswordActions,
  },
  'restorePassword',
)

export type RestorePasswordContext = ContextOf<typeof restorePasswordModule>

const getRestorePasswordModule = () => restorePasswordModule

export function useRestorePasswordModule(): RestorePasswordContext {
  return useStoreModule(getRestorePasswordModule)
}
