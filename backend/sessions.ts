import { randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { Customer } from './customers.ts'
import { originOf } from './http.ts'

/** What the server remembers of one browser. */
export interface Session {
  readonly id: string
  /** Where this browser finds the application; another company's page leads back there. */
  readonly origin: string
  customer?: Customer | undefined
  /** A login with the right password that still waits for a code: until then nobody is logged in. */
  heldBack?: { readonly customer: Customer; readonly for: 'twoFactor' | 'pinCode' } | undefined
  /** Whose link brought the visitor: the code of an invitation, the login of a partner. */
  cameBy?: { readonly invitation?: string; readonly partner?: string } | undefined
  readonly cookies: Map<string, string>
}

export class Sessions {
  private readonly kept = new Map<string, Session>()

  /** The session that the request's cookie names, else a new one that is only kept once something is in it. */
  of(request: IncomingMessage): Session {
    const wanted = `${cookieName(request)}=`
    const pairs = (request.headers.cookie ?? '').split(/; */)
    const id = pairs.find((pair) => pair.startsWith(wanted))?.slice(wanted.length)
    return this.kept.get(id ?? '') ?? { id: randomUUID(), origin: originOf(request), cookies: new Map() }
  }

  /** For a request that may be slow: once somebody else is logged in there, it is a guest's, and nothing is kept of it. */
  askedNow(request: IncomingMessage): () => Session {
    const { customer, origin } = this.of(request)
    return () => {
      const session = this.of(request)
      const isOvertaken = customer && session.customer && session.customer !== customer
      return isOvertaken ? { id: '', origin, cookies: new Map() } : session
    }
  }

  has(session: Session): boolean {
    return this.kept.has(session.id)
  }

  /** Keeps a session that has something to remember, and gives the cookie that the browser needs for it. */
  keep(session: Session, request: IncomingMessage): string | undefined {
    const isEmpty = !session.customer && !session.heldBack && !session.cameBy && session.cookies.size === 0
    if (!session.id || (isEmpty && !this.has(session))) return undefined
    this.kept.set(session.id, session)
    // A packaged client's page is of another site. Browsers let the cookie travel from there only if it is a secure one.
    const reach = 'encrypted' in request.socket ? 'SameSite=None; Secure' : 'SameSite=Lax'
    return `${cookieName(request)}=${session.id}; Path=/; HttpOnly; ${reach}`
  }

  /** Forgets every login, as when sessions run out on the server. */
  end(): void {
    for (const session of this.kept.values()) {
      session.customer = undefined
      session.heldBack = undefined
    }
  }
}

/** Browsers share cookies between the ports of one host; two clients started side by side must not. */
function cookieName({ socket }: IncomingMessage): string {
  return `session-${socket.localPort}`
}
