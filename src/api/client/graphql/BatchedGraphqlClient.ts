import { LogLevel, toError } from '@/core/errors'
import { isRecord } from '@/core/guards'
import { logger } from '@/core/logging'
import { randomHex } from '@/core/utils/text'
import { BaseClient, type BaseClientOptions } from '../BaseClient'
import {
  ApiConnectionError,
  ApiError,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
  GqlApiBatchedError,
  GqlApiBatchSizeError,
  GqlApiHashingDisabledError,
  GqlApiResponseError,
  GqlApiSubRequestError,
  GqlApiUnknownHashError,
} from '../errors'
import { exchange } from '../exchange'
import { mergeHeaders } from '../headers'
import { createPace } from '../pace'
import { RequestPriority, type AnswerSelector, type GqlRequestOptions, type GraphqlRequester } from '../types'
import { writeLifetime } from '../writeLifetime'
import { matchItems, readBatchAnswer, readData, readItemError, type AnswerItem } from './answers'
import { readDocument } from './document'
import { takeBatch, toStableJson, writeBatch, type GqlCall, type GqlCaller, type GqlOperation } from './operation'
import { SendTimer } from './SendTimer'

const log = logger.createNamespace('BatchedGraphqlClient')

const defaultTimeout = 15_000
const defaultRetry = 3
/** How long an operation waits for others that could travel with it. */
const gatheringTime = 20

const repeatable = [
  ApiConnectionError,
  ApiTechnicalError,
  ApiServiceUnavailableError,
  GqlApiUnknownHashError,
  GqlApiHashingDisabledError,
  GqlApiBatchSizeError,
]

interface SentBatch {
  readonly operations: readonly GqlOperation[]
  readonly abort: AbortController
}

/** Unique over all pages and phones; the server remembers the writes of everybody. */
const idPrefix = randomHex(16)
let lastId = 0
const createId = (): string => `${idPrefix}-${(lastId += 1)}`

const toLostConnection = (originalError: Error): ApiError =>
  // The client's own aborts never come here: who makes them has already told the callers.
  new (originalError.name === 'AbortError' ? ApiRequestAbortedError : ApiConnectionError)({ originalError })

/**
 * Gathers operations for a moment and sends them together.
 *
 *   call ──▶ queue ──▶ sent ──▶ answered or failed
 *              ▲         │
 *              └─────────┘ repeat
 *
 * `open` holds every operation on this way. One that is no longer there is over, whatever still arrives for it.
 */
export class BatchedGraphqlClient extends BaseClient implements GraphqlRequester {
  private readonly open = new Map<string, GqlOperation>()
  private readonly sent = new Set<SentBatch>()
  private queue: GqlOperation[] = []
  private maxBatchSize = 5
  /** Reads are joined within one generation only. */
  private generation = 0
  private readonly sendTimer = new SendTimer(() => this.sendWhatIsDue())
  private readonly givenErrors = new WeakSet<ApiError>()

  constructor(options: BaseClientOptions = {}) {
    super({ method: 'POST', ...options })
  }

  async requestGraphql<Answer, Data>(
    document: string,
    variables: { options?: unknown },
    selector: AnswerSelector<Answer, Data>,
    requestOptions: GqlRequestOptions = {},
  ): Promise<Data> {
    const { result } = this.attempt(this.createCall(document, variables, requestOptions), selector, requestOptions)
    return result
  }

  /** Sends what waits, without the wait for further operations. */
  async flush(): Promise<void> {
    await this.sendWhile(() => {
      for (const operation of this.queue) operation.priority = RequestPriority.HIGH
      return this.queue.length > 0
    })
  }

  /** Ends everything that is under way, reads included: nothing may hold up a login or logout. */
  clearQueue(): void {
    this.changeSession()
    for (const operation of this.dropAll()) this.abandon(operation)
  }

  /** Forgets everything that is under way and tells nobody; gives the operations whose callers still wait. */
  dropAll(): GqlOperation[] {
    const dropped = [...this.open.values()]
    const batches = [...this.sent]
    this.open.clear()
    this.sent.clear()
    this.queue = []
    for (const { abort } of batches) abort.abort()
    return dropped
  }

  /** Somebody else asks from now on: a read that is under way may be answered for the visitor before. */
  separateReads(): void {
    this.generation += 1
  }

  setMaxBatchQueueSize(size: number): void {
    if (!Number.isInteger(size) || size < 1) return
    this.maxBatchSize = size
    this.sendTimer.noteChange()
  }

  protected createCall(text: string, variables: { options?: unknown }, settings: GqlRequestOptions): GqlCall {
    const document = readDocument(text)
    const options = variables.options ?? {}
    const input = toStableJson(document.mutation || !isRecord(options) ? options : { ts: 0, ...options })
    const headers = mergeHeaders(settings.headers)
    const { session } = BaseClient
    // Nobody's call waits for the answer to that of another customer.
    const asker = document.mutation ? session : this.generation
    return {
      ...document,
      id: settings.id || createId(),
      key: [document.query, input, toStableJson(headers), settings.id, asker].join('\n'),
      session,
      createdAt: Date.now(),
      sentBefore: 0,
      options,
      input,
      headers,
      priority: settings.priority ?? RequestPriority.NORMAL,
      timeout: settings.timeout || defaultTimeout,
      retry: settings.retry ?? defaultRetry,
      isWanted: settings.isWanted ?? (() => true),
    }
  }

  /** Joins the operation that already asks the same, or queues a new one. */
  protected attempt<Answer, Data>(
    call: GqlCall,
    selector: AnswerSelector<Answer, Data>,
    { silent = false }: GqlRequestOptions,
  ): { operation: GqlOperation; result: Promise<Data> } {
    let operation = this.open.get(call.key)
    if (operation) {
      if (call.priority > operation.priority) operation.priority = call.priority
      operation.timeout = Math.max(operation.timeout, call.timeout)
      // What must not be repeated is not repeated for the sake of others who ask the same.
      if (call.retry === 0) operation.retry = 0
    } else {
      operation = { ...call, attempts: 0, queuedAt: 0, callers: [] }
      this.open.set(call.key, operation)
      this.enqueue(operation)
    }
    const { callers } = operation
    const result = new Promise<Data>((resolve, reject) => {
      callers.push({ selector, silent, resolve, reject } as GqlCaller)
    })
    return { operation, result }
  }

  private enqueue(operation: GqlOperation): void {
    operation.queuedAt = performance.now()
    this.queue.push(operation)
    this.sendTimer.noteChange()
  }

  /** Milliseconds until a batch should go: 0 or less when it is due, infinite when nothing waits. */
  private getWait(): number {
    if (this.queue.length >= this.maxBatchSize) return 0
    const oldest = this.queue.reduce((moment, { queuedAt }) => Math.min(moment, queuedAt), Infinity)
    return oldest + gatheringTime - performance.now()
  }

  private async sendWhatIsDue(): Promise<number> {
    await this.sendWhile(() => this.getWait() <= 0)
    return this.getWait()
  }

  private async sendWhile(isDue: () => boolean): Promise<void> {
    const pace = createPace()
    // Before each batch: more may have joined the queue meanwhile, and somebody may have come.
    for (this.giveUpWrites(); isDue(); this.giveUpWrites()) {
      const { batch, rest } = takeBatch(this.queue, this.maxBatchSize)
      this.queue = rest
      void this.send(batch)
      await pace()
    }
  }

  /** Sent now, it would be done in the name of whoever has come since. */
  protected isLeftBehind({ mutation, session, isWanted }: GqlCall): boolean {
    return mutation && (session !== BaseClient.session || !isWanted())
  }

  /** Takes the writes that must not go out any more from the queue. */
  private giveUpWrites(): void {
    // After a long wait for the customer, or a sleep of the phone, the server would take a repeat for a second write.
    // By `Date.now()`, since `performance.now()` stands still during a sleep.
    const isTooOld = ({ mutation, createdAt }: GqlOperation) => mutation && Date.now() - createdAt > writeLifetime
    this.queue = this.queue.filter((operation) => {
      if (this.isLeftBehind(operation)) this.abandon(operation)
      else if (isTooOld(operation)) this.end(operation, new ApiConnectionError(), { isMutation: true })
      else return true
      return false
    })
  }

  private abandon(operation: GqlOperation): void {
    // A refresh that a login or logout overtakes is no failure for the log; a write without an answer is one.
    const logLevel = operation.mutation ? LogLevel.ERROR : LogLevel.DEBUG
    this.end(operation, new ApiRequestAbortedError({ logLevel }))
  }

  /** Nobody may repeat it, the customer included. */
  private end(operation: GqlOperation, error: ApiError, { isMutation = false } = {}): void {
    operation.retry = 0
    this.open.delete(operation.key)
    this.reject(operation, error, { isMutation })
  }

  private async send(operations: readonly GqlOperation[]): Promise<void> {
    const batch = { operations, abort: new AbortController() }
    this.sent.add(batch)
    for (const operation of operations) operation.attempts += 1
    let items: readonly unknown[] = []
    let failure: ApiError | undefined
    try {
      items = await this.exchange(batch)
    } catch (reason) {
      failure = reason instanceof ApiError ? reason : new GqlApiBatchedError({ batch, originalError: toError(reason) })
      if (failure instanceof GqlApiBatchSizeError) this.setMaxBatchQueueSize(failure.batchMaxSize)
    }
    this.sent.delete(batch)
    const itemOf = matchItems(operations, items)
    const pace = createPace()
    for (const operation of operations) {
      if (this.open.get(operation.key) !== operation) continue
      if (failure) this.fail(operation, failure)
      else this.answer(operation, batch, itemOf(operation))
      await pace()
    }
  }

  private async exchange(batch: SentBatch): Promise<readonly unknown[]> {
    const { operations, abort } = batch
    const request = {
      address: this.getAddress(),
      method: this.getDefaultMethod() ?? 'POST',
      credentials: this.getCredentials(),
      // A fresh record each time: the client remembers its headers for each record that it was given.
      headers: this.getHeaders(mergeHeaders(...operations.map(({ headers }) => headers))),
      body: writeBatch(operations),
    }
    const timeout = Math.max(...operations.map((operation) => operation.timeout))
    let status: number | undefined
    try {
      const answer = await exchange(this.fetch, request, timeout, abort)
      status = answer.status
      return readBatchAnswer(answer, batch)
    } catch (reason) {
      const error = reason instanceof ApiError ? reason : toLostConnection(toError(reason))
      const operationNames = operations.map(({ operationName }) => operationName)
      const isStrange = error instanceof GqlApiResponseError && !(error instanceof GqlApiBatchSizeError)
      // Lines of the log are sent through this client: the failure of one must not lead to the next.
      if (isStrange && !operationNames.includes('doSaveLog')) {
        log.warn('Unexpected answer', { status, code: error.code.toString(), operationNames })
      }
      error.setExchange({ method: request.method, url: request.address, operationNames }, { status })
      throw error
    }
  }

  private answer(operation: GqlOperation, batch: SentBatch, item: AnswerItem | undefined): void {
    const options = { batch, subRequest: operation, responseItem: item }
    let error: ApiError | undefined
    try {
      error = item ? readItemError(item, options) : new GqlApiSubRequestError(options)
    } catch (reason) {
      error = new GqlApiSubRequestError({ ...options, originalError: toError(reason) })
    }
    if (error) return this.fail(operation, error)
    this.open.delete(operation.key)
    for (const caller of operation.callers) {
      try {
        caller.resolve(readData(caller.selector(item?.data)))
      } catch (reason) {
        const error = new GqlApiSubRequestError({ ...options, originalError: toError(reason) })
        this.reject(operation, error, { callers: [caller] })
      }
    }
  }

  private fail(operation: GqlOperation, error: ApiError): void {
    const isRepeatable = repeatable.some((kind) => error instanceof kind)
    if (isRepeatable && operation.attempts <= operation.retry) return this.enqueue(operation)
    this.open.delete(operation.key)
    this.reject(operation, error, { isMutation: operation.mutation && operation.retry === 0 })
  }

  /** Each caller gets an error object of its own, since the operation's name and the silence differ. */
  private reject(
    operation: GqlOperation,
    error: ApiError,
    { callers = operation.callers, isMutation = false }: { callers?: readonly GqlCaller[]; isMutation?: boolean } = {},
  ): void {
    for (const { silent, reject } of callers) {
      const own = this.givenErrors.has(error) ? error.clone() : error
      this.givenErrors.add(error)
      own.metaData = new Map(error.metaData)
      if (operation.attempts > 0) own.addLogMetaData('retries', operation.attempts)
      own.setOperationName(operation.operationName)
      own.silent = silent
      own.isMutation = isMutation
      own.timesSent = operation.sentBefore + operation.attempts
      reject(own)
    }
  }
}
