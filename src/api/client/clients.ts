import { getApi1Url } from './addresses'
import { ApiClient } from './graphql/ApiClient'
import { getAppHeaders } from './headers'

let apiClient: ApiClient | undefined

/** The one GraphQL client, the first argument of every request function. */
export function getApiClient(): ApiClient {
  apiClient ??= new ApiClient({
    baseUrl: () => getApi1Url(),
    headers: { 'content-type': 'application/json', ...getAppHeaders() },
  })
  return apiClient
}
