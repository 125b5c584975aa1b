export { isPushWaiting, receivePushes, registerFirebaseMessaging, type Push } from './messaging'
export {
  getFirebasePushNotificationsPermission,
  isFirebasePushNotificationsSupported,
  openFirebasePushNotificationSettings,
  PushNotificationPermission,
  requestFirebasePushNotificationsPermission,
  setPushSettingsDialog,
  type PushSettingsQuestion,
} from './permission'
