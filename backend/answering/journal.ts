import type { Operation, Run } from './operations.ts'
import type { Session } from '../sessions.ts'

export interface Entry {
  readonly at: number
  readonly operation: string
  readonly customer: string | undefined
  readonly outcome: string
  readonly isRepeat: boolean
}

/** What the clients asked for lately, and how often each operation was carried out. */
export class Journal {
  readonly latest: Entry[] = []
  private readonly counts = new Map<string, number>()

  constructor(private readonly now: () => number) {}

  clear(): void {
    this.latest.length = 0
    this.counts.clear()
  }

  /** How often an operation was carried out; repeats that were answered from memory do not count. */
  count(operation: string): number {
    return this.counts.get(operation) ?? 0
  }

  note({ name }: Operation, session: Session, { answer, isMadeUp }: Run, isRepeat: boolean): void {
    const refusal = answer.errors?.[0]?.extensions
    if (!refusal && !isRepeat) this.counts.set(name, this.count(name) + 1)
    this.latest.unshift({
      at: this.now(),
      operation: name,
      customer: session.customer?.login,
      outcome: refusal ? String(refusal['errorCode'] ?? refusal['classification']) : isMadeUp ? 'made up' : 'ok',
      isRepeat,
    })
    this.latest.length = Math.min(this.latest.length, 200)
  }
}
