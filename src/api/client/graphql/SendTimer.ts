/** In milliseconds. */
const settlingTime = 5
const longestSettlingTime = 10

/**
 * Wakes the client when a batch may be due. Changes of its queue that follow one another closely count as one, so that
 * the last of many calls still finds room in the batch of the first.
 */
export class SendTimer {
  private timer: ReturnType<typeof setTimeout> | undefined
  /** The first and the last of several changes in a row. */
  private changedSince: number | undefined
  private changedAt = 0

  /** `send` sends what is due and gives the wait for the next batch, which is infinite when nothing is left. */
  constructor(private readonly send: () => Promise<number>) {}

  noteChange(): void {
    this.changedAt = performance.now()
    if (this.changedSince !== undefined) return
    this.changedSince = this.changedAt
    this.wake(settlingTime)
  }

  private wake(delay: number): void {
    clearTimeout(this.timer)
    this.timer = setTimeout(() => void this.run(), delay)
  }

  private async run(): Promise<void> {
    if (this.changedSince !== undefined) {
      const settled = Math.min(this.changedAt + settlingTime, this.changedSince + longestSettlingTime)
      const rest = settled - performance.now()
      if (rest > 0) return this.wake(rest)
      this.changedSince = undefined
    }
    const wait = await this.send()
    if (wait < Infinity && this.changedSince === undefined) this.wake(wait)
  }
}
