import { clearCookies, getCookie, setCoookie } from '@/api'
import { getApiClient } from '@/api/client'

/** Cookies that the server keeps for this client, which scripts cannot see. Failures go to the caller alone. */
export function useServerCookies() {
  const silent = true

  /** Nothing when the server has no cookie of that name. */
  async function get(name: string): Promise<string | undefined> {
    const { cookies } = await getCookie(
      getApiClient(),
      (data) => data.queries.cookies.getCookies,
      { options: {} },
      { silent },
    )
    return cookies.find((cookie) => cookie.name === name)?.value ?? undefined
  }

  async function set(cookie: { name: string; value: string }): Promise<void> {
    await setCoookie(getApiClient(), (data) => data.mutations.cookies.setCookie, { options: { cookie } }, { silent })
  }

  async function clear(): Promise<void> {
    await clearCookies(getApiClient(), (data) => data.mutations.cookies.clearCookies, { options: {} }, { silent })
  }

  return { get, set, clear }
}
