export { isSameOrigin, type PostMessageBusMessage } from './message'
export { PostMessageBus, type PostMessageBusOptions } from './PostMessageBus'
export { CookieCheckPostMessageEvent, PostMessageEvent } from './PostMessageEvent'
