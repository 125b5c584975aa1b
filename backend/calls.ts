import type { Customer } from './customers.ts'
import type { Language } from './demo.ts'
import type { Received } from './http.ts'
import type { Session } from './sessions.ts'
import type { World } from './world.ts'

export interface Call<Input = unknown> {
  /** What the client sent; the schema has checked its form. */
  readonly input: Input
  readonly session: Session
  /** Who is logged in. Reading it for a guest refuses the operation with "ACCESS_DENIED". */
  readonly customer: Customer
  readonly language: Language
  readonly world: World
  /** Gives any demonstration data in the caller's language. */
  say<Content>(value: unknown): Content
  /** A file of demonstration data in the caller's language. */
  demo<Content>(file: string): Content
}

export interface RouteCall extends Call, Received {
  /** The parts of the path that the route writes with a colon: "/betline/event/:line". */
  readonly params: Readonly<Record<string, string>>
  readonly query: URLSearchParams
}

/** Another company knows nothing of the session: only what the address and the body tell it. */
export type OutsideCall = Pick<RouteCall, 'world' | 'params' | 'query' | 'body' | 'language'>
