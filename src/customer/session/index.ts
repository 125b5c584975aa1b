import type { useFormatMoney } from './money/currency.store'

export { useCaptchaStore } from './captcha/captcha.store'
export { CaptchaServiceError } from './captcha/CaptchaServiceError'
export type { CaptchaSettings } from './captcha/captchaSettings'
export {
  captchaChallengeWasShown,
  CaptchaRequesterStrategy,
  ReCaptchaSize,
  ReCaptchaTheme,
  ReCaptchaWidgetType,
  type CaptchaModalResult,
} from '@/forms/core/captchaVocabulary'
export { useCasAuthStore } from './login/casAuth.store'
export { DEFAULT_CURRENCY, getCoinIconCurrency, getCurrencySymbol, POINTS_CURRENCY } from './money/currencies'
export { useCurrency, useCurrencyStore, useFormatMoney } from './money/currency.store'
export { useBalance, useCustomerFinanceStore, type WalletBalance } from './money/customerFinance.store'
export type { MoneyFormat } from './money/formatMoneyAmount'
export { findOpenWrite, forgetOpenWrite, keepOpenWrite, type OpenWrite } from './money/openWrites'
export { tellOutcome } from './money/tellOutcome'
export { useUnreadResultStore } from './money/unreadResult.store'
export {
  AlreadyCarriedOutError,
  mayBeDone,
  OutcomeUnknownError,
  toOutcomeError,
  useMoneyWrites,
  useOutcomeTexts,
  type MoneyWrite,
} from './money/useMoneyWrites'
export { PinCodeStep } from './pin/PinCodeStep'
export { endTemporarySession } from './pin/temporarySession'
export { useAbandonOnLeave } from './pin/useAbandonOnLeave'
export { usePinCodeScreen } from './pin/usePinCodeScreen'
export { RegistrationErrorCode } from './RegistrationErrorCode'
export { useCountryStore, type CountryData } from './state/country.store'
export { useCustomerDataStore } from './state/customerData.store'
export { deviceCustomerLoginStorage, handDeviceOver, useDeviceCustomerStore } from './state/deviceCustomerLogin'
export { useFormsStore } from './state/forms.store'
export { formatPhoneNumber, getLoginTypeByLogin, splitPhoneNumber } from './state/phone'
export { useSavingInTurn } from './state/saveInTurn'
export { useCustomerMemory, useSessionEnd } from './state/sessionEnd'
export { useSessionRequestOrder } from './state/useSessionRequestOrder'
export { LoginMethod } from './user/logIn'
export { useUserStore } from './user/user.store'
export { useNavigationFailure } from './visit/useNavigationFailure'
export { usePageLoad } from './visit/usePageLoad'
export { useVisit } from './visit/useVisit'

declare module 'vue' {
  interface ComponentCustomProperties {
    /** Writes an amount of money as the customer reads it. The shell installs it for every template. */
    $formatMoney: ReturnType<typeof useFormatMoney>
  }
}
