import { ApiConnectionError, ApiRequestAbortedError } from '../errors'
import type { AnswerSelector, GqlRequestOptions } from '../types'
import { BatchedGraphqlClient } from './BatchedGraphqlClient'

/** The application's client: a call that loses the connection waits until the customer tries again. */
export class ApiClient extends BatchedGraphqlClient {
  override async requestGraphql<Answer, Data>(
    document: string,
    variables: { options?: unknown },
    selector: AnswerSelector<Answer, Data>,
    requestOptions: GqlRequestOptions = {},
  ): Promise<Data> {
    let call = this.createCall(document, variables, requestOptions)
    for (;;) {
      const { operation, result } = this.attempt(call, selector, requestOptions)
      try {
        return await result
      } catch (error) {
        const isLost = error instanceof ApiConnectionError || error instanceof ApiRequestAbortedError
        const resolver = this.connectionErrorResolver
        const mayRepeat = operation.retry > 0 && !this.isLeftBehind(call)
        if (!isLost || !resolver || !mayRepeat || requestOptions.silent) throw error
        this.debug.log(`Connection error GraphQL: ${document}`)
        try {
          await this.waitForCustomer(resolver(error), call.mutation)
        } catch {
          throw error
        }
        // The server knows a repeat by its identifier, which may be that of the call it was joined to.
        const { id, createdAt, sentBefore, attempts } = operation
        call = { ...call, id, createdAt, sentBefore: sentBefore + attempts }
      }
    }
  }
}
