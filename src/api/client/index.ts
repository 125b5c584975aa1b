export * from './errors'
export {
  RequestPriority,
  type GqlAnswerNode,
  type GqlRequester,
  type GqlRequestOptions,
  type GqlSelector,
  type GqlVariables,
} from './types'
