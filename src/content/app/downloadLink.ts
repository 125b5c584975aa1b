import { isServerPath } from '@/api/client'
import { isSecureAddress } from '@/core/utils/text'

/** Where the package is fetched. None for an address on whose way somebody could swap the package. */
export function toDownloadLink(configured: string | null | undefined, locale: string | undefined): string | undefined {
  const base = configured || '/app'
  if (!isServerPath(base) && !isSecureAddress(base)) return undefined
  return locale ? `${base}${base.includes('?') ? '&' : '?'}l=${locale}` : base
}
