import { getPhonePlugins, inTime } from '@/device/plugins'

const timeout = 10_000

/** The phone's own requests know no cross-origin rules; without them the web view's serve. */
export async function getOverHttp(url: string): Promise<{ status: number; body: string }> {
  const { http } = getPhonePlugins()
  if (http) return inTime(http.get(url), timeout)
  const abort = new AbortController()
  const timer = setTimeout(() => abort.abort(), timeout)
  try {
    const answer = await fetch(url, { signal: abort.signal, credentials: 'omit', cache: 'no-store' })
    return { status: answer.status, body: await answer.text() }
  } finally {
    clearTimeout(timer)
  }
}

export function limitHttpTime(): void {
  getPhonePlugins().http?.setRequestTimeout(timeout / 1000)
}
