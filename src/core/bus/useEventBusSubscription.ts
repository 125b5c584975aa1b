import { onActivated, onBeforeMount, onBeforeUnmount, onDeactivated } from 'vue'
import type { Handler } from './Emitter'
import { useEventsBus } from './EventBus'
import type { BusEvent, PayloadOf } from './events'

/** Hears events while the screen is mounted and, unless it shall keep hearing them, not put aside by `KeepAlive`. */
export function useEventBusSubscription<Event extends BusEvent>(
  events: Event | readonly Event[],
  handler: Handler<PayloadOf<Event>>,
  keepWhenDeactivated = false,
): void {
  const bus = useEventsBus()
  // The bus removes by handler: with the function itself, one screen would silence others that share it.
  const ownHandler: Handler<PayloadOf<Event>> = (payload) => handler(payload)
  let subscribed = false

  function subscribe(): void {
    if (subscribed) return
    bus.on(events, ownHandler)
    subscribed = true
  }
  function unsubscribe(): void {
    if (!subscribed) return
    bus.off(events, ownHandler)
    subscribed = false
  }

  onBeforeMount(subscribe)
  onActivated(subscribe)
  onBeforeUnmount(unsubscribe)
  onDeactivated(() => {
    if (!keepWhenDeactivated) unsubscribe()
  })
}
