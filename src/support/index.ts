export { ActiveOrderFilter } from './ActiveOrderFilter'
export {
  getCustomerNotificationsModule,
  useCustomerNotificationsModule,
  type CustomerNotificationsContext,
} from './notifications/customerNotifications.module'
export { useFrontNotificationsStore } from './notifications/frontNotifications.store'
export { BetOutcomePushChoice } from './push/BetOutcomePushChoice'
export { usePushNotificationsStore } from './push/pushNotifications.store'
export { usePushNotificationSettingsStore } from './push/pushNotificationSettings.store'
export {
  subscribePushNotifications,
  syncPushNotificationsConfig,
  usePushService,
  type PushSubscriptionOptions,
} from './push/pushService.store'
