import { openDocument } from '@/device/links'
import { useRouter } from 'vue-router'

/** Follows an address that the server has named: a page of the application, or an https site. Nothing else opens. */
export function useServerLink(): (address: string | null | undefined) => void {
  const router = useRouter()

  function isKnownPath(address: string): boolean {
    if (!/^\/(?![/\\])/.test(address)) return false
    // The route that takes all unknown paths is the one whose name is no string.
    return typeof router.resolve(address).name === 'string'
  }

  return (address) => {
    if (!address) return
    if (isKnownPath(address)) void router.push(address)
    else if (/^https:\/\//i.test(address)) openDocument(address)
  }
}
