import { RequestOrder } from '@/core/async'
import { useSessionEnd } from './sessionEnd'

/** For overlapping loads of what belongs to one customer: the end of the session drops all that are under way. */
export function useSessionRequestOrder(): RequestOrder {
  const order = new RequestOrder()
  useSessionEnd(() => order.dropAll())
  return order
}
