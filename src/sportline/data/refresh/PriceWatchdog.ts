import { Timer } from '@/core/async'
import type { SportEventsResponse } from '../wire/types'

/** Tells a store when its prices can no longer be vouched for: a refresh has failed, or a whole one was missed. */
export class PriceWatchdog {
  private confirmedAt = 0
  private timer = 0

  constructor(
    private readonly getInterval: () => number,
    private readonly setStale: (isStale: boolean) => void,
  ) {}

  confirm(): void {
    this.confirmedAt = Date.now()
    Timer.clearTimeout(this.timer)
    this.timer = Timer.setTimeout(() => this.setStale(true), this.lifetime())
    this.setStale(false)
  }

  /** Timers stand still while the phone sleeps, so every load begins by asking the clock. */
  check(): void {
    if (Math.abs(Date.now() - this.confirmedAt) > this.lifetime()) this.setStale(true)
  }

  private lifetime(): number {
    return 2 * this.getInterval() + 5_000
  }
}

/** The same list with every event suspended, which locks all its prices. */
export function withLockedPrices(list: SportEventsResponse): SportEventsResponse {
  return { ...list, events: list.events.map((event) => ({ ...event, open: false })) }
}
