import type { AnswerSelector, GqlRequestOptions, GraphqlRequester } from './client/types'

/** Sends one operation whose input must be given. */
export type RequestWithInput<Input, Answer, Data> = (
  apiClient: GraphqlRequester,
  selector: AnswerSelector<Answer, Data>,
  variables: { options: Input },
  requestOptions?: GqlRequestOptions,
) => Promise<Data>

/** Sends one operation that has no input or does without it. */
export type RequestWithoutInput<Input, Answer, Data> = (
  apiClient: GraphqlRequester,
  selector: AnswerSelector<Answer, Data>,
  variables?: { options?: Input | null | undefined },
  requestOptions?: GqlRequestOptions,
) => Promise<Data>

export function requestFunction<Input, Answer, Data>(document: string): RequestWithoutInput<Input, Answer, Data> {
  return async (apiClient, selector, variables = {}, requestOptions) => {
    // Reached when a caller's client is made too late; the type alone cannot exclude it.
    if (!(apiClient as GraphqlRequester | undefined)) throw new Error('Unexpected state')
    return apiClient.requestGraphql(document, variables, selector, requestOptions)
  }
}
