import { RouteName } from '@/core/routing'
import type { RouteLocationNamedRaw } from 'vue-router'

/** The page of one bet in the account history. */
export function getBetDetailsRoute(betId: number): RouteLocationNamedRaw {
  return { name: RouteName.CUSTOMER_HISTORY_TRANSACTION_DETAILS, params: { id: String(betId), group: 'bet' } }
}
