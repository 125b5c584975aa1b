/** A promise that is settled from outside. The first settlement wins. */
export class Deferred<Value = void> {
  readonly promise: Promise<Value>
  private state: 'pending' | 'resolved' | 'rejected' = 'pending'
  private value: Value | undefined
  private fulfil!: (value: Value) => void
  private fail!: (reason: unknown) => void

  constructor() {
    this.promise = new Promise((resolve, reject) => {
      this.fulfil = resolve
      this.fail = reject
    })
  }

  // Arrow functions, because both are passed on as callbacks.
  readonly resolve = (value: Value): void => {
    if (this.finished) return
    this.state = 'resolved'
    this.value = value
    this.fulfil(value)
  }

  readonly reject = (reason?: unknown): void => {
    if (this.finished) return
    this.state = 'rejected'
    this.fail(reason)
  }

  get resolved(): boolean {
    return this.state === 'resolved'
  }

  get rejected(): boolean {
    return this.state === 'rejected'
  }

  get finished(): boolean {
    return this.state !== 'pending'
  }

  /** What it was resolved with. */
  get result(): Value | undefined {
    return this.value
  }
}
