import { useSessionEnd } from '@/customer/session'

/**
 * For a store's field that overlapping requests write. Call the result before a request, and what that gives when the
 * answer is there: it is false when a newer request has begun, or the session has ended.
 */
export function useNewestRequest(): () => () => boolean {
  let newest = 0
  useSessionEnd(() => (newest += 1))
  return () => {
    const own = (newest += 1)
    return () => own === newest
  }
}
