import type { IncomingHttpHeaders } from 'node:http'
import type { WebSocket } from 'ws'
import type { Customer } from './customers.ts'
import type { Language, Text } from './demo.ts'
import type { Section } from './sections.ts'
import type { Session } from './sessions.ts'
import type { World } from './world.ts'

/**
 * One area of the server: a file in the folder areas/, found by itself.
 * Operations are named by their way through the schema ("finance.getBalance"), routes by method and path.
 */
export interface Area {
  queries?: Record<string, Resolver>
  mutations?: Record<string, Resolver>
  routes?: Record<string, Route>
  /** Pages of other companies (payment providers, games, state services), served on another origin. */
  outside?: Record<string, OutsideRoute>
  /** Sockets of its own, named like routes: "GET /app/:key". */
  sockets?: Record<string, SocketRoute>
  /** Its tabs on the page /backend. */
  sections?: readonly Section[]
}

export type Resolver = (call: Call<never>) => unknown
export type Route = (call: RouteCall) => unknown
export type SocketRoute = (socket: WebSocket, call: Pick<RouteCall, 'world' | 'params'>) => void
export type OutsideRoute = (call: OutsideCall) => Content | Promise<Content>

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

export interface RouteCall extends Call {
  readonly headers: IncomingHttpHeaders
  /** The parts of the path that the route writes with a colon: "/betline/event/:line". */
  readonly params: Readonly<Record<string, string>>
  readonly query: URLSearchParams
  /** Refuses bodies above this many bytes; a megabyte unless told otherwise. */
  body(maxSize?: number): Promise<Buffer>
}

/** Another company knows nothing of the session: only what the address and the body tell it. */
export type OutsideCall = Pick<RouteCall, 'world' | 'params' | 'query' | 'body' | 'language'>

/** An expected no: the client gets the code, the text for the customer, and what else it needs to go on. */
export class Refusal extends Error {
  override readonly name = 'Refusal'

  constructor(
    readonly code: string,
    readonly text: string | Text,
    readonly more: Readonly<Record<string, unknown>> = {},
  ) {
    super(code)
  }
}

/** What a route answers when it is not JSON. */
export class Content {
  constructor(
    readonly type: string,
    readonly body: string | Buffer,
    readonly status = 200,
    /** A picture that no browser may keep. */
    readonly isPrivate = false,
  ) {}
}

/**
 * State of an area, made anew for each owner (a customer, a session, the world) and gone with it,
 * so that two back ends in one process never share any.
 */
export function keptFor<Owner extends object, State>(begin: (owner: Owner) => State): (owner: Owner) => State {
  const states = new WeakMap<Owner, State>()
  return (owner) => {
    const state = states.has(owner) ? (states.get(owner) as State) : begin(owner)
    states.set(owner, state)
    return state
  }
}
