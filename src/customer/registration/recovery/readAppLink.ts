import { findOwnPage, isPaymentOutcomePage } from '@/device/links'

function decodeBase64(encoded: string): string {
  const bytes = atob(encoded.replaceAll('-', '+').replaceAll('_', '/'))
  return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)))
}

/** The page that a Base64 link names. Anybody can write such a link, so one that leads out of the application throws. */
export function readAppLink(encoded: string): string {
  const address = decodeBase64(encoded)
  const path = findOwnPage(address) ?? address
  // Without the address: it may hold a token.
  if (!/^\/(?![/\\])/.test(path) || isPaymentOutcomePage(path))
    throw new Error('A recovery link leads where it must not. It is not followed.')
  return path
}
