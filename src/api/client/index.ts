export * from './errors'
export { getApi1Url, getApi2Url, getAppOrigin, getAppOriginContext, type AppOriginContext } from './addresses'
export { BaseClient, type BaseClientOptions, type ConnectionErrorResolver } from './BaseClient'
export { getApiClient } from './clients'
export { ApiClient } from './graphql/ApiClient'
export { BatchedGraphqlClient } from './graphql/BatchedGraphqlClient'
export { getAppHeaders, themeHeaderName } from './headers'
export {
  RequestPriority,
  type AnswerNode,
  type AnswerSelector,
  type GqlRequestOptions,
  type GraphqlRequester,
} from './types'
