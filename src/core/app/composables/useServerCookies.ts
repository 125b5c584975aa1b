/*
 * Reads, sets and clears cookies by way of the API, with one silent request for each call. Nothing
 * is kept here between calls, and a rejected request rejects the promise that the caller holds.
 */
import { clearCookies, getCookie, setCoookie } from '@/api'
import { getApiClient } from '@/api/client'

export interface ServerCookie {
  name: string
  value: string
}

/** Cookies that the server keeps for this client. A failure is its caller's matter; the customer hears nothing. */
export function useServerCookies() {
  const silently = { silent: true }

  return {
    async get(name: string): Promise<string | undefined> {
      const { cookies } = await getCookie(
        getApiClient(),
        (data) => data.queries.cookies.getCookies,
        { options: {} },
        silently,
      )
      // The request names no cookie, so the wanted one is picked here; an unknown name gives
      // undefined.
      return cookies.find((cookie) => cookie.name === name)?.value ?? undefined
    },

    async set(cookie: ServerCookie): Promise<void> {
      await setCoookie(getApiClient(), (data) => data.mutations.cookies.setCookie, { options: { cookie } }, silently)
    },

    async clear(): Promise<void> {
      await clearCookies(getApiClient(), (data) => data.mutations.cookies.clearCookies, { options: {} }, silently)
    },
  }
}
