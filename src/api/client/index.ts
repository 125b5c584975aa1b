export * from './errors'
export { getApi1Url, getApi2Url, getAppOrigin, getAppOriginContext, type AppOriginContext } from './addresses'
export { BaseClient, type BaseClientOptions, type ConnectionErrorResolver } from './BaseClient'
export { getApiClient, getBaseRestClient, setApiCustomHeaders } from './clients'
export { getServerTimeApi, type ServerTimeApi } from './serverTime'
export { ApiClient } from './graphql/ApiClient'
export { BatchedGraphqlClient } from './graphql/BatchedGraphqlClient'
export { getAppHeaders, themeHeaderName } from './headers'
export { isTheme } from './isTheme'
export { RestClient, type RestRequestOptions } from './rest/RestClient'
export { useWebSocketSubscriptions } from './socket'
export { provideSubscriptionConditions } from './socket/conditions'
export type { SubscriptionPolling } from './socket/polling'
export type { SubscriptionConditions } from './socket/conditions'
export type { Subscription } from './socket/subscriptions'
export {
  RequestPriority,
  type AnswerNode,
  type AnswerSelector,
  type GqlRequestOptions,
  type GraphqlRequester,
} from './types'
