/**
 * Counts failures in a row: Completed ends the run and starts again from zero, Ignore leaves the
 * count alone, and Next or no verdict counts one more.
 */
export enum CheckState {
  Completed = 1,
  Ignore,
  Next,
}

export interface RequestsCounterOptions<Payload> {
  max: number
  checkState?: (count: number, payload: Payload) => CheckState | undefined
  onCompleted?: (payload: Payload) => void
  onReset?: () => void
}

/** Counts failures of one kind that follow each other, up to a maximum. */
export class RequestsCounter<Payload = void> {
  private count = 0

  constructor(private readonly options: RequestsCounterOptions<Payload>) {}

  next(payload: Payload): void {
    const { max, checkState, onCompleted } = this.options
    const count = this.count + 1
    // The maximum is tested before `checkState`: with a `max` of 3 and only Next as verdicts, the
    // third call completes without asking it.
    const state = count === max ? CheckState.Completed : checkState?.(count, payload)
    if (state === CheckState.Ignore) return
    if (state === CheckState.Completed) onCompleted?.(payload)
    this.count = state === CheckState.Completed ? 0 : count
  }

  reset(): void {
    this.options.onReset?.()
    this.count = 0
  }
}
