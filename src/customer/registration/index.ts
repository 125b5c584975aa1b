export { useRegistrationModule } from './registration.module'
export { useAcceptTsupisTermsModule } from './agreements/acceptTsupisTerms.module'
export { isTsupisAgreementError, TsupisAgreementType } from './agreements/vocabulary'
export { useResendSmsTime, type ResendSmsTimeEmits, type ResendSmsTimeProps } from './phone/resendSmsTime'
