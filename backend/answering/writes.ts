import { createHash } from 'node:crypto'
import type { Customer } from '../customers.ts'
import type { Run } from './operations.ts'
import type { Session } from '../sessions.ts'

interface Write {
  readonly content: string
  readonly session: Session
  readonly customer: Customer | undefined
  readonly at: number
  readonly run: Promise<Run>
}

const keptFor = 10 * 60_000

/**
 * Remembers the writes that were carried out, by the identifier that the client gave them.
 * A client that lost the answer sends the same write again; it gets that answer, and nothing happens twice.
 *
 * An identifier counts for its customer, whatever session asks, and for a guest within the session, so nobody reads
 * another's answers with it. A visitor without a session who loses the first answer has also lost the cookie that came
 * with it; such writes share one space.
 */
export class Writes {
  private readonly writes = new Map<string, Write>()

  constructor(private readonly now: () => number) {}

  /**
   * The earlier run of a write, also while it is still under way; "used" when something else was done under the
   * identifier.
   */
  async find(id: string, content: string, session: Session): Promise<Write | 'used' | undefined> {
    const keys = [...ownersOf(session), ''].map((owner) => `${owner} ${id}`)
    const write = keys.map((key) => this.current(key)).find(Boolean)
    if (!write || write.content === traceOf(content)) return write
    const isOwn = write.session === session || (session.customer && write.customer === session.customer)
    const wasRefused = await write.run.then(
      ({ answer }) => Boolean(answer.errors),
      () => true,
    )
    return isOwn && !wasRefused ? 'used' : undefined
  }

  keep(id: string, content: string, session: Session, isNewSession: boolean, run: Promise<Run>): void {
    this.forgetOld()
    const [owner] = isNewSession ? [''] : ownersOf(session)
    const key = `${owner} ${id}`
    const { customer } = session
    this.writes.set(key, { content: traceOf(content), session, customer, at: this.now(), run })
    const forget = () => this.writes.delete(key)
    // A refused write changed nothing, so it may be tried again.
    run.then(({ answer }) => answer.errors && forget(), forget)
  }

  private current(key: string): Write | undefined {
    const write = this.writes.get(key)
    return write && this.isCurrent(write) ? write : undefined
  }

  private forgetOld(): void {
    for (const [key, write] of this.writes) {
      if (this.isCurrent(write)) return
      this.writes.delete(key)
    }
  }

  private isCurrent({ at }: Write): boolean {
    return at + keptFor >= this.now()
  }
}

const ownersOf = ({ customer, id }: Session): string[] => [...(customer ? [customer.login] : []), id]

/** Contents hold passwords and card data, so only their trace is kept. */
function traceOf(content: string): string {
  return createHash('sha256').update(content).digest('base64')
}
