import { useAppRouter } from '@/core/app/stores/router'
import { openWindow } from '@/core/utils/dom'
import { toInAppPath } from '@/device/links'

/** Follows a link that a message carries. It is outside text: what is no known kind of link is not opened. */
export function useMessageLinks(): (link?: string) => void {
  const router = useAppRouter()

  return (link = '') => {
    const address = link.trim()
    const hasSchemeOrHost = /^([^/?#]*:|\/\/)/.test(address)
    if (/^(https?:\/\/|mailto:|tel:)/i.test(address)) openWindow(address, '_system')
    else if (address && !hasSchemeOrHost) void router.push(toInAppPath(address))
  }
}
