import { type BusEvent, useEventsBus } from '@/core/bus'

/**
 * Refreshes when one of the events comes. Events of one turn of the event loop make one refresh, right after it: a
 * login may come together with the call to resynchronise. It is silent when all of them are.
 */
export function refreshOnEvents(
  events: readonly BusEvent<{ silent?: boolean }>[],
  refresh: (silent: boolean) => Promise<unknown>,
): void {
  let planned: { silent: boolean } | undefined

  async function run(plan: { silent: boolean }): Promise<void> {
    await Promise.resolve()
    planned = undefined
    await refresh(plan.silent)
  }
  useEventsBus().on(events, ({ silent = false }) => {
    if (planned) {
      planned.silent &&= silent
      return
    }
    planned = { silent }
    void run(planned)
  })
}
