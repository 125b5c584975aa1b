import { HistoryDateType, HistoryFilter, type HistoryFilterOption } from '@/api'
import { ActiveOrderFilter } from '@/core/routing'
import type { LocationQuery } from 'vue-router'
import { defaultCustomerHistoryRequest, type HistoryRequest } from '../records'

export type HistoryQuery = { filter: HistoryFilter; activeOrderFilter: string }

const pendingBets = { filter: HistoryFilter.PENDING_BETS, dateType: HistoryDateType.DAY, dateRange: 365 }

/** Puts the query of the list's URL right, and tells which list it asks for. */
export function readAddress(
  given: LocationQuery,
  periods: readonly HistoryFilterOption[],
): { query: HistoryQuery; request: HistoryRequest } {
  const filter = Object.values(HistoryFilter).find((known) => known === given['filter']) ?? HistoryFilter.ALL
  const order = given['activeOrderFilter']

  const isBets = filter === HistoryFilter.ALL_BETS || filter === HistoryFilter.PENDING_BETS
  if (isBets && order === ActiveOrderFilter.PENDING_BETS && periods.length > 0) {
    return {
      query: { filter, activeOrderFilter: order },
      request: { ...defaultCustomerHistoryRequest, ...pendingBets },
    }
  }

  const periodOf = (wanted: unknown) => (wanted ? periods.find((period) => period.order === Number(wanted)) : undefined)
  // The list is always the one that the select shows: the customer's default serves only where there is no option "1".
  const chosen = periodOf(order) ?? periodOf(ActiveOrderFilter.DEFAULT)
  const { dateType, dateRange } = chosen ?? periods.find(({ isDefault }) => isDefault) ?? defaultCustomerHistoryRequest
  return {
    query: { filter, activeOrderFilter: String(chosen?.order ?? ActiveOrderFilter.DEFAULT) },
    request: { ...defaultCustomerHistoryRequest, filter, dateType, dateRange },
  }
}
