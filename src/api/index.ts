export * from './generated'
export type {
  AlcrNotification,
  BonusActivationNotification,
  CustomerBonus,
  FrontNotification,
  VideoVerificationNotification,
} from './records'
export { PhoneCheckType as PhoneCodeMethod, VideoVerificationStatus as VideoNotificationStatus } from './generated'
