import type { WebSocket } from 'ws'
import type { Content } from './answer.ts'
import type { Call, OutsideCall, RouteCall } from './calls.ts'
import type { Section } from './sections.ts'

export { Content, Refusal } from './answer.ts'
export type { Call, OutsideCall, RouteCall } from './calls.ts'
export { keptFor } from './kept.ts'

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
