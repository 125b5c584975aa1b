export { EmailConfirmationState } from './email/EmailConfirmationState'
export {
  IdentificationLoadPageParameter,
  IdentificationNotificationStatus,
  IdentificationNotificationType,
  IdentificationPhase,
  IdentificationStatusModalPreset,
  PassportStatus,
  TsupisErrorCode,
} from './state/enums'
export { useIdentificationStateStore } from './state/identificationState.store'
export { useIdentificationState } from './state/useIdentificationState'
export { useIdentifiedUser } from './state/useIdentifiedUser'
export { useCustomerVerification } from './verification/useCustomerVerification'
