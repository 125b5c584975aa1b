/*
 * Ties the route's query, the customer's periods and the history store together. readAddress turns
 * the query into a corrected one, which one watcher writes back to the URL, and a request, which
 * the other hands to the store. Both wait for isReady, which open sets and hiding clears.
 */
import type { HistoryFilter } from '@/api'
import { useLoyaltyShopStore } from '@/bonuses'
import { useAppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { useCustomerDataStore, useUserStore, useVisit } from '@/customer/session'
import { computed, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useCustomerHistoryStore } from '../history.store'
import { filterKeyOf } from '../lists'
import type { HistoryRequest } from '../records'
import { readAddress, type HistoryQuery } from './address'

/** Keeps the list on screen the one that the URL names, or the fixed one. Tabs and periods only change the URL. */
export function useHistoryAddress(getFixedRequest: () => HistoryRequest | null | undefined) {
  const route = useRoute()
  const router = useAppRouter()
  const history = useCustomerHistoryStore()
  const customer = useCustomerDataStore()
  const shop = useLoyaltyShopStore()
  const siteConfig = useSiteConfigStore()
  const rememberVisit = useVisit()

  /** Not before the customer's periods are known: without them a link to the pending bets would be put "right". */
  const isReady = shallowRef(false)
  const address = computed(() => readAddress(route.query, customer.historyFilterOptions))
  // The route name matters while the customer leaves: the next page's query would otherwise be
  // corrected too, and replace would lead back here.
  const followsAddress = () =>
    isReady.value && !getFixedRequest() && route.name === RouteName.CUSTOMER_TRANSACTIONS_HISTORY
  const request = computed(() => getFixedRequest() ?? (followsAddress() ? address.value.request : undefined))

  const replace = (query: HistoryQuery) => router.replace({ name: RouteName.CUSTOMER_TRANSACTIONS_HISTORY, query })

  watch(
    () => followsAddress() && address.value.query,
    async (query) => {
      if (!query) return
      const { filter, activeOrderFilter } = route.query
      // Every recomputation makes a new query object, so this can run with nothing to correct;
      // comparing stops a needless replace.
      if (filter !== query.filter || activeOrderFilter !== query.activeOrderFilter) await replace(query)
    },
  )
  // Watching the key, not the request, keeps a new object for the same list from loading it again.
  watch(
    () => isReady.value && request.value && filterKeyOf(request.value),
    async (key) => {
      if (key && request.value) await history.updateCustomerHistory(request.value)
    },
    // Before anything is drawn or asked for the list of an earlier visit.
    { flush: 'sync' },
  )

  async function open(): Promise<void> {
    // Taken before the first await, so that an answer arriving after the visit has ended cannot
    // open the list.
    const isSameVisit = rememberVisit()
    if (!customer.customerData) await reloadQuietly(useUserStore().loadCustomerData(true))
    if (!isSameVisit()) return
    // The sync watcher starts loading the list on this very line, ahead of the requests below.
    isReady.value = true
    const mayHaveOffers = siteConfig.isZaruVeziEnabled || shop.offers.length > 0
    await reloadQuietly(
      history.checkIfZaruVeziHistoryExists(),
      ...(mayHaveOffers ? [shop.getCustomerOffers(true)] : []),
    )
  }

  useWhileShown(
    () => void open(),
    () => {
      // Clearing this first turns the watched key false, so the next showing loads even the same
      // list again.
      isReady.value = false
      history.onDestroyCustomerHistory()
    },
  )

  return {
    isReady: computed(() => isReady.value),
    activeOrderFilter: computed(() => address.value.query.activeOrderFilter),
    isZaruVeziEnabled: computed(
      () => (siteConfig.isZaruVeziEnabled && shop.offers.length > 0) || history.isZaruVeziHistoryExists,
    ),
    async selectFilter(filter: HistoryFilter): Promise<void> {
      if (filter === history.selectedHistoryFilter) return
      // The period kept from the old tab may not suit the new one: 0.1 is valid for bets, but
      // under ALL_DEPOSITS it becomes 1.
      await replace(readAddress({ ...address.value.query, filter }, customer.historyFilterOptions).query)
    },
    async selectPeriod(activeOrderFilter: string): Promise<void> {
      await replace({ filter: history.selectedHistoryFilter, activeOrderFilter })
    },
  }
}
