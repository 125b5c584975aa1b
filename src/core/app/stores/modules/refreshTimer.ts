import { Timer } from '@/core/async'

/** `setTimeout` does not wait at all for a longer delay. */
const longestWait = 2 ** 31 - 1

/**
 * Refreshes again and again. The next wait begins when the last refresh has ended, whether it succeeded or not, so
 * refreshes never overlap and one failure does not leave a store with old data for good.
 *
 *     stopped ──start──▶ waiting ──time is up──▶ refreshing ──▶ waiting …
 *        ▲                  │                        │
 *        └───────stop───────┴──(when it has ended)───┘
 */
export class RefreshTimer {
  /** Of the pending timer; 0 while there is none. */
  id = 0
  private running = false
  private refreshing = false

  /** An interval that is not above 0 plans nothing. */
  constructor(
    private readonly refresh: (silent: boolean) => Promise<unknown>,
    private readonly getInterval: () => number,
  ) {}

  /** Begins a new wait, with the interval of this moment. */
  start(): void {
    this.running = true
    if (!this.refreshing) this.plan()
  }

  stop(): void {
    this.running = false
    this.cancel()
  }

  private cancel(): void {
    Timer.clearTimeout(this.id)
    this.id = 0
  }

  private plan(): void {
    this.cancel()
    const interval = this.getInterval()
    if (interval > 0) this.id = Timer.setTimeout(() => void this.run(), Math.min(interval, longestWait))
  }

  /** A failure goes on to the application's handler of unhandled failures. */
  private async run(): Promise<void> {
    this.id = 0
    this.refreshing = true
    try {
      await this.refresh(true)
    } finally {
      this.refreshing = false
      if (this.running) this.plan()
    }
  }
}
