export * from './errors'
export {
  RequestPriority,
  type AnswerNode,
  type AnswerSelector,
  type GqlRequestOptions,
  type GraphqlRequester,
} from './types'
