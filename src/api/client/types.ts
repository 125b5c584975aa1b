/** The order of waiting requests: higher first. */
export enum RequestPriority {
  HIGH = 100,
  NORMAL = 0,
  LOW = -100,
}

export interface GqlRequestOptions {
  /** The customer is not told about a failure, and a lost connection fails the call at once. */
  silent?: boolean | undefined
  priority?: RequestPriority | undefined
  /** Extra headers for the batch that carries the operation. */
  headers?: Record<string, string> | undefined
  /** In milliseconds; 0 means the client's own limit. */
  timeout?: number | undefined
  /** How often a failed attempt is repeated; 0 sends the operation once. */
  retry?: number | undefined
  /** Asked before each attempt of a write: what the customer waits with may have settled itself elsewhere. */
  isWanted?: (() => boolean) | undefined
  id?: string | undefined
}

/** What the server answers under the field of an operation. */
export interface AnswerNode<Data> {
  /** The server's version stamp of the answer. */
  ts: number
  data: Data
}

/** Picks the operation's own node out of the whole answer. */
export type AnswerSelector<Answer, Data> = (answer: Answer) => AnswerNode<Data>

/** The one thing that the request functions need of the client. */
export interface GraphqlRequester {
  requestGraphql<Answer, Data>(
    document: string,
    variables: { options?: unknown },
    selector: AnswerSelector<Answer, Data>,
    requestOptions?: GqlRequestOptions,
  ): Promise<Data>
}
