import { isSecureAddress } from '@/core/utils/text'

const isPath = (address: string) => /^\/(?![/\\])/.test(address)

/** Where the package is fetched. None for an address on whose way somebody could swap the package. */
export function toDownloadLink(configured: string | null | undefined, locale: string | undefined): string | undefined {
  const base = configured || '/app'
  if (!isPath(base) && !isSecureAddress(base)) return undefined
  return locale ? `${base}${base.includes('?') ? '&' : '?'}l=${locale}` : base
}
