export { isPushWaiting, providePushHandler, receivePushes, registerFirebaseMessaging, type Push } from './messaging'
export {
  getFirebasePushNotificationsPermission,
  isFirebasePushNotificationsSupported,
  openFirebasePushNotificationSettings,
  PushNotificationPermission,
  requestFirebasePushNotificationsPermission,
  providePushSettingsDialog,
  type PushSettingsQuestion,
} from './permission'
