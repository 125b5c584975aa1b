import { LoginType, PhoneCodeMethod } from '@/api'
import { BaseModuleGetters, BaseModuleMutations, BaseModuleState } from '@/core/app/stores/modules'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import type { PhoneValue } from '@/core/utils/phone'
import { CaptchaRequesterStrategy, useCaptchaStore, useFormsStore, type CaptchaSettings } from '@/customer/session'

export class RestorePasswordState extends BaseModuleState {
  activeTab: LoginType = LoginType.EMAIL
  /** From when on another code may be asked for. */
  retrySmsCodeTimestamp = 0
  /** Where a link was sent during this visit. */
  currentEmail: string | null = null
  /** Where a code was sent during this visit. */
  currentPhone: PhoneValue | null = null
  /** From an opened link, not checked yet. */
  willVerifiedUid: string | null = null
  willVerifiedEmail: string | null = null
  /** False once the server has refused the link. */
  verifiedUid: string | null | false = null
  verifiedEmail: string | null | false = null
  verifiedPhone: PhoneValue | null = null
  /** How the last code was sent. */
  phoneCheckType: PhoneCodeMethod | null = null
  /** Why a page cannot show its form. */
  fetchInitErrorMessage: string | null = null
}

export class RestorePasswordGetters extends BaseModuleGetters<RestorePasswordState> {
  get captchaSettings(): CaptchaSettings {
    return useCaptchaStore().captchaSettingsForStrategy(CaptchaRequesterStrategy.RESTORE_PASSWORD).value
  }

  /** In seconds. Where a countdown starts; it does not tick. */
  get retrySmsCodeTime(): number | null {
    const left = this.state.retrySmsCodeTimestamp - Date.now()
    return left > 0 ? Math.floor(left / 1000) : null
  }

  /** The road whose form for the new password is due. */
  get restorePasswordLastStepType(): LoginType | null {
    if (this.state.willVerifiedEmail && this.state.willVerifiedUid) return LoginType.EMAIL
    return this.state.verifiedPhone ? LoginType.PHONE : null
  }

  /** The code comes with a call. */
  get isNewTel(): boolean {
    return this.state.phoneCheckType === PhoneCodeMethod.CALL_PASSWORD_CODE
  }

  get smsCodeTimer(): number {
    return useSiteConfigStore().smsResendCodeTimer
  }

  get captchaEnabled(): boolean {
    return this.captchaSettings.isEnabledToShow
  }

  get isPhoneTabEnabled(): boolean {
    return useSiteConfigStore().isPhoneTabEnabledOnPasswordRestorePage
  }

  get isMainFormReady(): boolean {
    const forms = useFormsStore()
    return Boolean(forms.restoreBySendSms && forms.restoreBySendLinkToEmail)
  }
}

export class RestorePasswordMutations extends BaseModuleMutations<RestorePasswordState> {
  setActiveTab(tab: LoginType): void {
    this.state.activeTab = tab
  }

  /** Without seconds the wait ends now. */
  setRetrySmsCodeTime(seconds = 0): void {
    this.state.retrySmsCodeTimestamp = Date.now() + seconds * 1000
  }

  setEmail(email: string | null): void {
    this.state.currentEmail = email
  }

  setPhone(phone: PhoneValue | null): void {
    this.state.currentPhone = phone
  }

  setWillVerifiedUid(uid: string | null): void {
    this.state.willVerifiedUid = uid
  }

  setWillVerifiedEmail(email: string | null): void {
    this.state.willVerifiedEmail = email
  }

  setVerifiedEmail(email: string | null | false): void {
    this.state.verifiedEmail = email
  }

  setVerifiedPhone(phone: PhoneValue | null): void {
    this.state.verifiedPhone = phone
  }

  setVerifiedUid(uid: string | null | false): void {
    this.state.verifiedUid = uid
  }

  setPhoneCodeMethod(method: PhoneCodeMethod | null): void {
    this.state.phoneCheckType = method
  }

  setFetchInitErrorMessage(message: string | null): void {
    this.state.fetchInitErrorMessage = message
  }

  clearCurrentRestoreData(): void {
    this.state.currentEmail = null
    this.state.currentPhone = null
    this.state.phoneCheckType = null
  }

  clearVerifiedData(): void {
    this.state.willVerifiedUid = null
    this.state.willVerifiedEmail = null
    this.state.verifiedUid = null
    this.state.verifiedPhone = null
    this.state.verifiedEmail = null
  }
}
