import { getApi1Url, getApi2Url } from './addresses'
import { ApiClient } from './graphql/ApiClient'
import { getAppHeaders, type Headers } from './headers'
import { RestClient } from './rest/RestClient'

let apiClient: ApiClient | undefined
let baseRestClient: RestClient | undefined

// Both work out their URL anew each time: the application can move to another domain while it runs.

/** The one GraphQL client, the first argument of every request function. */
export function getApiClient(): ApiClient {
  apiClient ??= new ApiClient({
    baseUrl: () => getApi1Url(),
    headers: { 'content-type': 'application/json', ...getAppHeaders() },
  })
  return apiClient
}

/** The one client of the REST service. */
export function getBaseRestClient(): RestClient {
  baseRestClient ??= new RestClient({ baseUrl: () => getApi2Url(), method: 'GET', headers: getAppHeaders() })
  return baseRestClient
}

/** Every later request of both clients carries these headers. */
export function setApiCustomHeaders(headers: Headers): void {
  getApiClient().setCustomHeaders(headers)
  getBaseRestClient().setCustomHeaders(headers)
}

/** For tests: nothing that one of them has begun or set reaches the next. */
export function resetApiClients(): void {
  apiClient?.dropAll()
  apiClient = undefined
  baseRestClient = undefined
}
