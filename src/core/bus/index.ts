export { EventBus, resetEventsBus, useEventsBus } from './EventBus'
export { AppBusEvent, BusEvent, type PayloadOf } from './events'
export type * from './payloads'
export { useEventBusSubscription } from './useEventBusSubscription'
