import { isRecord, type Language } from '../demo.ts'
import type { Journal } from './journal.ts'
import type { Mishap } from './mishaps.ts'
import { invalid, type Answer, type Operation, type Operations } from './operations.ts'
import type { Session } from '../sessions.ts'
import type { Writes } from './writes.ts'

/** The answer to a batch that could not be taken as a whole. */
export interface BatchRefusal {
  errorCode: string
  message: string
  maxSize?: number
}

/** One operation of a batch; "settled" when its answer stands before anything has run. */
export type Item = { readonly id: string | undefined } & (
  | { readonly operation: Operation; readonly options: unknown; readonly hasNulls?: boolean; readonly settled?: never }
  | { readonly settled: Answer }
)

export const maxBatchSize = 20

export function readBatch(body: string, operations: Operations): Item[] | BatchRefusal {
  let batch: unknown
  try {
    batch = JSON.parse(body)
  } catch {
    return { errorCode: 'TECHNICAL_ERROR', message: 'The body is not JSON.' }
  }
  if (!Array.isArray(batch)) return { errorCode: 'TECHNICAL_ERROR', message: 'A list of operations is expected.' }
  if (batch.length > maxBatchSize) {
    return { errorCode: 'INVALID_REQUESTS_NUMBER', message: 'too many requests', maxSize: maxBatchSize }
  }
  return batch.map((item: unknown) => readItem(item, operations))
}

function readItem(item: unknown, operations: Operations): Item {
  const { id, query, variables } = isRecord(item) ? item : {}
  if (typeof query !== 'string' || !['string', 'undefined'].includes(typeof id)) {
    return { id: undefined, settled: { errors: [invalid('An item needs the texts "id" and "query".')] } }
  }
  const read = { id: id as string | undefined }
  const operation = operations.prepare(query)
  if (Array.isArray(operation)) return { ...read, settled: { errors: operation } }
  if (operation.kind !== 'query') return { ...read, settled: { errors: [invalid('Only queries are taken here.')] } }
  return { ...read, operation, options: isRecord(variables) ? variables['options'] : undefined }
}

export function nameOf(item: Item): string {
  return item.settled ? '' : item.operation.name
}

/** Lets mishaps that name an operation decide its answer. */
export function settleByMishaps(items: readonly Item[], mishaps: readonly Mishap[]): Item[] {
  return items.map((item) => {
    const mishap = mishaps.find(({ operation }) => operation === nameOf(item))
    if (mishap?.kind === 'answer') return { id: item.id, settled: mishap.answer as Answer }
    if (mishap?.kind === 'malformed') return { id: item.id, settled: { data: 'nothing of use' } }
    return mishap?.kind === 'nulls' && !item.settled ? { ...item, hasNulls: true } : item
  })
}

export interface BatchContext {
  readonly session: Session
  readonly isNewSession: boolean
  readonly language: Language
  readonly operations: Operations
  readonly writes: Writes
  readonly journal: Journal
}

/** Under this identifier something else was done: the client has sent a changed form after a lost answer. */
const alreadyProcessed = {
  message: 'refused',
  extensions: {
    errorCode: 'REQUEST_ALREADY_PROCESSED',
    message: 'This identifier belongs to another write.',
    classification: 'DataFetchingException',
  },
}

/** Runs a batch one operation after another: a login at its head already counts for those behind it. */
export async function runBatch(items: readonly Item[], context: BatchContext) {
  const { isNewSession, language, operations, writes, journal } = context
  // The repeat of a visitor's first write brings back the session that was lost with its answer.
  let { session } = context
  const answers = []
  for (const item of items) answers.push({ id: item.id, ...(item.settled ?? (await run(item))) })
  return { answers, session }

  async function run({ id, operation, options, hasNulls }: Exclude<Item, { settled: Answer }>): Promise<Answer> {
    const content = JSON.stringify([operation.name, options])
    const earlier = operation.isWrite && id !== undefined ? await writes.find(id, content, session) : undefined
    if (earlier === 'used') return { errors: [alreadyProcessed] }
    if (earlier && !session.customer) session = earlier.session

    const running = earlier?.run ?? operations.run(operation, options, session, language, hasNulls)
    if (!earlier && operation.isWrite && id !== undefined) writes.keep(id, content, session, isNewSession, running)
    const finished = await running
    journal.note(operation, session, finished, earlier !== undefined)
    return finished.answer
  }
}
