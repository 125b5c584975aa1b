import { buildQueryString } from '@/core/async'
import { loadedCallbackName } from './ReCaptchaService'

/**
 * What the script does, it does with all rights of the application, and its URL comes with the site's settings: only
 * a safe one counts, or the application's own.
 */
export function getProviderScriptAddress(apiUrl: string, language: string): string | undefined {
  const query = buildQueryString({ onload: loadedCallbackName, hl: language })
  return isTrusted(apiUrl) ? `${apiUrl}${apiUrl.includes('?') ? '&' : '?'}${query}` : undefined
}

function isTrusted(apiUrl: string): boolean {
  if (!apiUrl) return false
  try {
    const { protocol, origin } = new URL(apiUrl, window.location.href)
    return protocol === 'https:' || origin === window.location.origin
  } catch {
    return false
  }
}
