/** What subjects add to the frame, each as a file of this name in a `route` folder. */
export const frameParts = [
  'CustomerNotificationsModalController',
  'IdentificationRedirectsController',
  'IdentificationStatusNotification',
  'SportEventsBackButton',
  'TheBetSlipRouteComponent',
  'VideoVerificationAlert',
] as const

export type FramePart = (typeof frameParts)[number]
