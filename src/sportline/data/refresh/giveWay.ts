import { sleep } from '@/core/async'

/** A slow phone deals with so many events without a pause that a finger would feel. */
export const eventsPerTask = 50

/** Between two steps of work on a long list, lets waiting taps and scrolling have their turn. */
export async function giveWay(events: readonly unknown[]): Promise<void> {
  if (events.length > eventsPerTask) await sleep(0)
}
