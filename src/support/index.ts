export { ActiveOrderFilter } from './ActiveOrderFilter'
export {
  useCustomerNotificationsModule,
  type CustomerNotificationsContext,
} from './notifications/customerNotifications.module'
export { useFrontNotificationsStore } from './notifications/frontNotifications.store'
export { FeedbackErrorCode } from './pages/feedback/FeedbackErrorCode'
export { useUserResponse, type UserResponse } from './pages/feedback/useUserResponse'
export { BetOutcomePushChoice } from './push/BetOutcomePushChoice'
export { usePushNotificationsStore } from './push/pushNotifications.store'
export { usePushNotificationSettingsStore } from './push/pushNotificationSettings.store'
export { subscribePushNotifications, syncPushNotificationsConfig, usePushService } from './push/pushService.store'
