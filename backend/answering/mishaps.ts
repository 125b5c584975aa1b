/** What can be made to go wrong, and what then happens. */
export const mishapKinds = {
  slow: 'answers come late, by "ms" milliseconds (3000 unless told otherwise)',
  offline: 'every connection breaks before anything is done; with the operation "/subscriptions" only the socket',
  http502: 'HTTP 502 with a page instead of an answer',
  http503: 'HTTP 503 with a page instead of an answer',
  lost: 'the work is done, but the connection breaks before the answer arrives',
  malformed: 'the answer cannot be read; with an operation named, only that one is spoilt',
  nulls: 'the named operation answers null for all that its type lets be null',
  answer: 'the named operation or path answers what "answer" holds, and nothing is done',
  'session-ended': 'at once: every login is forgotten',
  'socket-dropped': 'at once: every open socket breaks',
} as const

export type MishapKind = keyof typeof mishapKinds

export interface Mishap {
  readonly kind: MishapKind
  /** The operation or REST path that it strikes ("getBalance", "/api-2/time"); without one it strikes all. */
  readonly operation?: string
  /** How many exchanges it strikes before it is over. */
  readonly times?: number
  /** Strikes only this share of the exchanges, from 0 to 1. */
  readonly share?: number
  readonly ms?: number
  /** A batch item without its id: {data} or {errors}, sent as it is. For a path its whole body; with `errorCode` a refusal. */
  readonly answer?: unknown
}

export class Mishaps {
  private readonly left = new Map<Mishap, number>()

  constructor(
    private readonly random: () => number,
    private readonly endSessions: () => void,
    private readonly dropSockets: () => void,
  ) {}

  get all(): readonly Mishap[] {
    return [...this.left.keys()]
  }

  get isSocketOffline(): boolean {
    return this.all.some(
      ({ kind, operation = '/subscriptions' }) => kind === 'offline' && operation === '/subscriptions',
    )
  }

  add(mishap: Mishap): void {
    const { kind, times = Infinity } = mishap
    if (kind === 'session-ended') this.endSessions()
    else if (kind === 'socket-dropped') this.dropSockets()
    else this.left.set(mishap, times)
    if (this.isSocketOffline) this.dropSockets()
  }

  /** Adds what somebody typed or sent; gives back what is wrong with it. */
  addAsTold(value: Readonly<Record<string, unknown>>): string | undefined {
    const mishap = readMishap(value)
    if (typeof mishap === 'string') return mishap
    this.add(mishap)
    return undefined
  }

  clear(): void {
    this.left.clear()
  }

  /** The mishaps that strike an exchange with these operations in it. */
  strike(names: readonly string[]): Mishap[] {
    const struck = this.all.filter(
      ({ operation, share = 1 }) =>
        (operation === undefined || names.includes(operation)) && (share === 1 || this.random() < share),
    )
    for (const mishap of struck) {
      const left = (this.left.get(mishap) ?? 0) - 1
      if (left > 0) this.left.set(mishap, left)
      else this.left.delete(mishap)
    }
    return struck
  }
}

function readMishap(value: Readonly<Record<string, unknown>>): Mishap | string {
  const { kind, operation, times, share, ms, answer } = value
  const kinds = Object.keys(mishapKinds)
  if (typeof kind !== 'string' || !kinds.includes(kind)) {
    return `There is no mishap "${String(kind)}". Choose one of: ${kinds.join(', ')}.`
  }
  if (operation !== undefined && typeof operation !== 'string') return '"operation" must be a text.'
  const isAmount = (amount: unknown) => amount === undefined || (typeof amount === 'number' && amount >= 0)
  if (![times, share, ms].every(isAmount)) return '"times", "share" and "ms" must be numbers from 0.'
  if (kind === 'answer' && (operation === undefined || typeof answer !== 'object' || answer === null)) {
    return 'An "answer" needs the "operation" that it is for, and "data" or "errors" in it.'
  }
  return value as unknown as Mishap
}
