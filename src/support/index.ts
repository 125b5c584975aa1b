export { deviceCustomerLoginStorage } from '@/customer/session'
export { usePushNotificationsStore } from './push/pushNotifications.store'
export { usePushNotificationSettingsStore } from './push/pushNotificationSettings.store'
export {
  subscribePushNotifications,
  syncPushNotificationsConfig,
  usePushService,
  type PushSubscriptionOptions,
} from './push/pushService.store'
