import { createHash } from 'node:crypto'
import type { Run } from './operations.ts'
import type { Session } from './sessions.ts'

interface Write {
  readonly content: string
  readonly session: Session
  readonly at: number
  readonly run: Promise<Run>
}

const keptFor = 10 * 60_000

/**
 * Remembers the writes that were carried out, by the identifier that the client gave them.
 * A client that lost the answer sends the same write again; it gets that answer, and nothing happens twice.
 *
 * An identifier counts within its session only, so nobody reads another's answers with it. A visitor without a
 * session who loses the first answer has also lost the cookie that came with it; such writes share one space.
 */
export class Writes {
  private readonly writes = new Map<string, Write>()

  constructor(private readonly now: () => number) {}

  /** The earlier run of a write, also while it is still under way; "forged" when the identifier had another content. */
  find(id: string, content: string, session: Session): Write | 'forged' | undefined {
    const write = this.current(`${session.id} ${id}`) ?? this.current(` ${id}`)
    if (!write || write.content === traceOf(content)) return write
    return write.session === session ? 'forged' : undefined
  }

  keep(id: string, content: string, session: Session, isNewSession: boolean, run: Promise<Run>): void {
    this.forgetOld()
    const key = `${isNewSession ? '' : session.id} ${id}`
    this.writes.set(key, { content: traceOf(content), session, at: this.now(), run })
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

/** Contents hold passwords and card data, so only their trace is kept. */
function traceOf(content: string): string {
  return createHash('sha256').update(content).digest('base64')
}
