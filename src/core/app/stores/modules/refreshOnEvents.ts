import { type BusEvent, useEventsBus } from '@/core/bus'

/**
 * Refreshes when one of the events comes. Events of one turn of the event loop make one refresh, right after it: a
 * login may come together with the call to resynchronise. It is silent: nobody on the screen has asked for it.
 */
export function refreshOnEvents(
  events: readonly BusEvent<object>[],
  refresh: (silent: true) => Promise<unknown>,
): void {
  let isPlanned = false

  async function run(): Promise<void> {
    await Promise.resolve()
    isPlanned = false
    await refresh(true)
  }
  useEventsBus().on(events, () => {
    if (isPlanned) return
    isPlanned = true
    void run()
  })
}
