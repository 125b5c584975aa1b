/** Order of queued operations: higher goes first. */
export enum RequestPriority {
  HIGH = 100,
  NORMAL = 0,
  LOW = -100,
}

export interface GqlRequestOptions {
  /** Nobody is told when the call fails, and it never waits for a lost connection. */
  silent?: boolean | undefined
  priority?: RequestPriority | undefined
  /** Extra headers of the request that carries the operation. */
  headers?: Record<string, string> | undefined
  /** Milliseconds; 0 means the client's own limit. */
  timeout?: number | undefined
  /** How often a failed attempt is repeated. 0 means never, by nobody: for what must not happen twice. */
  retry?: number | undefined
  /** Names the operation; calls with different names are never answered by one request. */
  id?: string | undefined
}

export interface GqlVariables<Input = unknown> {
  options?: Input
}

/** What an operation's field answers. */
export interface GqlAnswerNode<Data> {
  ts?: number | null
  data: Data
}

/** Picks the operation's node out of the answer, by the plain path through its fields. */
export type GqlSelector<Answer, Data> = (answer: Answer) => GqlAnswerNode<Data>

/** What the request functions need of the client. */
export interface GqlRequester {
  requestGraphql<Answer, Data>(
    document: string,
    variables: GqlVariables,
    selector: GqlSelector<Answer, Data>,
    requestOptions?: GqlRequestOptions,
  ): Promise<Data>
}
