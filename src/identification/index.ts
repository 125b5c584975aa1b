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
export { useCustomerVerification } from './state/useCustomerVerification'
export { useIdentificationState } from './state/useIdentificationState'
export { useIdentifiedUser } from './state/useIdentifiedUser'
