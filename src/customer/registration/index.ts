export { useRegistrationModule, type RegistrationModuleContext } from './registration.module'
export { useAcceptTsupisTermsModule, type AcceptTsupisTermsContext } from './agreements/acceptTsupisTerms.module'
export { isTsupisAgreementError, TsupisAgreementError, TsupisAgreementType } from './agreements/vocabulary'
export { useResendSmsTime, type ResendSmsTimeEmits, type ResendSmsTimeProps } from './phone/resendSmsTime'
