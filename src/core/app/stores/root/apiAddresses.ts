import { getApiClient, getBaseRestClient } from '@/api/client'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { isSecureAddress } from '@/core/utils/text'

export interface ApiAddresses {
  /** GraphQL. */
  api1Url: string
  /** REST. */
  api2Url: string
  /** Tokens for bank cards. */
  api3Url: string
}

const clients = { API_1_URL: getApiClient, API_2_URL: getBaseRestClient }

/**
 * Passwords go to these URLs, and whoever can write to local storage can write one. So they lead to the page's own
 * server, or somewhere over an encrypted connection.
 */
export function isSafeApiAddress(address: string): boolean {
  const here = 'https://here.invalid'
  try {
    // Not only "//host" names another host: "/\host" does as well.
    return address.startsWith('/') ? new URL(address, here).origin === here : isSecureAddress(address)
  } catch {
    return false
  }
}

/** Developers point the application at another server, which it then keeps over restarts. */
export function restoreApiAddresses(): void {
  for (const [key, getClient] of Object.entries(clients)) {
    const address = localStorageManager.getItem(key)
    // A client that is given its URL stays with it; one that is not follows the application to other domains.
    if (address && address !== getClient().getBaseUrl() && isSafeApiAddress(address)) getClient().setBaseUrl(address)
  }
}

export function updateApiAddresses({ api1Url, api2Url, api3Url }: ApiAddresses): void {
  const addresses = { API_1_URL: api1Url, API_2_URL: api2Url, API_3_URL: api3Url }
  for (const [key, address] of Object.entries(addresses)) {
    if (!isSafeApiAddress(address)) {
      logger.warn(`The API address for ${key} is not taken. Give a path or an https address.`)
      continue
    }
    if (key in clients) clients[key as keyof typeof clients]().setBaseUrl(address)
    localStorageManager.setItem(key, address)
  }
}
