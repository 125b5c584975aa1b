import { isRecord } from '@/core/guards'
import type { GqlSubRequest } from '../errors'
import type { Headers } from '../headers'
import type { AnswerSelector, RequestPriority } from '../types'

/** One of those who wait for an operation's answer. */
export interface GqlCaller {
  readonly selector: AnswerSelector<unknown, unknown>
  readonly silent: boolean
  resolve(data: unknown): void
  reject(error: unknown): void
}

/** What a call asks for. It keeps its `id` over all attempts, so that the server can tell a repeat from a second call. */
export interface GqlCall extends GqlSubRequest {
  /** Equal for calls that one request can answer. */
  readonly key: string
  /** In which it was asked. */
  readonly session: number
  /** When the customer asked for it, however often it has been sent since. */
  readonly createdAt: number
  /** How often it went out before the customer chose to try again. */
  readonly sentBefore: number
  readonly query: string
  /** The input as JSON, taken at the moment of the call: a form that changes later must not change a repeat. */
  readonly input: string
  readonly headers: Headers
  readonly priority: RequestPriority
  readonly timeout: number
  readonly retry: number
  readonly isWanted: () => boolean
}

/** One operation from its first call to its answer. */
export interface GqlOperation extends GqlCall {
  priority: RequestPriority
  timeout: number
  retry: number
  attempts: number
  queuedAt: number
  readonly callers: GqlCaller[]
}

function sortMembers(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(sortMembers)
  // Dates and the like know their own JSON form.
  if (!isRecord(value) || 'toJSON' in value) return value
  const sorted: Record<string, unknown> = {}
  for (const name of Object.keys(value).sort()) sorted[name] = sortMembers(value[name])
  return sorted
}

/** JSON that is equal for equal values, whatever the order of their members. */
export const toStableJson = (value: unknown): string => JSON.stringify(sortMembers(value))

const byUrgency = (a: GqlOperation, b: GqlOperation): number =>
  b.priority - a.priority || Number(b.mutation) - Number(a.mutation) || a.queuedAt - b.queuedAt

const isSilent = ({ callers }: GqlOperation): boolean => callers.every(({ silent }) => silent)

/**
 * What goes out next, and what goes on waiting. The server takes one write at a time. It answers a batch as a whole, so
 * what nobody waits for travels apart: else one service that hangs would hold up the page.
 */
export function takeBatch(
  waiting: readonly GqlOperation[],
  size: number,
): { batch: GqlOperation[]; rest: GqlOperation[] } {
  const batch: GqlOperation[] = []
  const rest: GqlOperation[] = []
  let hasWrite = false
  for (const operation of [...waiting].sort(byUrgency)) {
    const isAlike = !batch[0] || isSilent(batch[0]) === isSilent(operation)
    const fits = batch.length < size && isAlike && !(operation.mutation && hasWrite)
    if (fits && operation.mutation) hasWrite = true
    ;(fits ? batch : rest).push(operation)
  }
  return { batch, rest }
}

/** The body of a batch's request. */
export function writeBatch(batch: readonly GqlOperation[]): string {
  const items = batch.map(({ id, operationName, query, input }) => {
    const item = JSON.stringify({ id, operationName, query })
    return `${item.slice(0, -1)},"variables":{"options":${input}}}`
  })
  return `[${items.join(',')}]`
}
