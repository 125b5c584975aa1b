import { afterPrefix, toInAppPath } from '@/device/links'

function decodeBase64(encoded: string): string {
  const bytes = atob(encoded.replaceAll('-', '+').replaceAll('_', '/'))
  return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)))
}

/** The page that a Base64 link names. Anybody can write such a link, so one that leads out of the application throws. */
export function readAppLink(encoded: string, ownPrefixes: readonly string[]): string {
  const address = decodeBase64(encoded)
  const rest = ownPrefixes.map((prefix) => afterPrefix(address, prefix)).find((found) => found !== undefined)
  const path = rest === undefined ? address : toInAppPath(rest)
  // Without the address: it may hold a token.
  if (!/^\/(?![/\\])/.test(path)) throw new Error('A recovery link leads out of the application. It is not followed.')
  return path
}
