export type { PostMessageBusMessage } from './message'
export { PostMessageBus, type PostMessageBusOptions, type PostMessageCallback } from './PostMessageBus'
export { CookieCheckPostMessageEvent, PostMessageEvent } from './PostMessageEvent'
