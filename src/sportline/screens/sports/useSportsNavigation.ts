import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { useDeactivatedFlag } from '@/core/utils/dom'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import {
  CustomFilter,
  defaultSportsListFilter,
  isSportsListFilterValueChanged,
  resolvePrematchSportPageLink,
  useCustomerFavorites,
  useSportlineSportsStore,
  type SportsListFilterValue,
} from '@/sportline/data'
import { computed, shallowRef, watch, type Ref } from 'vue'
import type { ListTransition } from '../filters/useFilterFade'

/** What the two filters and the tabs ask of the page. A tab is chosen through the route; its prefetch step tells the store. */
export function useSportsNavigation(listTransition: Readonly<Ref<ListTransition | null>>) {
  const router = useAppRouter()
  const store = useSportlineSportsStore()
  const analytics = useAnalytics()
  const { hasFavoritesOptimistic } = useCustomerFavorites()
  const isInactive = useDeactivatedFlag()
  /** The family of the tab that has asked to be left. */
  const emptiedFamily = shallowRef<string | null>(null)

  const isSportPage = () => router.getName() === RouteName.SPORTLINE_PREMATCH_EVENTS
  const isIdle = () => listTransition.value?.isActive() === false

  function openTab(urlName: string | undefined, { replace = false } = {}): void {
    listTransition.value?.enable()
    void router.push302({ ...resolvePrematchSportPageLink({ urlName }), replace }, { saveScrollPosition: true })
  }

  /** A choice during a fade is dropped. */
  function onChangeSelectedSportFilter({
    sportId,
    sportFamily,
  }: Partial<Record<'sportId' | 'sportFamily', string | undefined>>): void {
    if (sportId === CustomFilter.ZeroMargin) {
      analytics.push(MetrikaGoal.CLICK_MAP, { clickCounter: { margin_0: 'shortcuts' } })
    }
    const isOpen = isSportPage() && sportFamily !== undefined && router.getParam('family') === sportFamily
    if (!isOpen && isIdle()) openTab(sportFamily || store.customFilters.find((key) => key === sportId))
  }

  /** A failure is left to the global error handler, which tells the customer. */
  function onDateTimeFilterSelect(filter: SportsListFilterValue): void {
    // The URL of the "today" route would no longer be true.
    if (!isSportPage()) void router.push(resolvePrematchSportPageLink({ urlName: store.actualListFilter.sportFamily }))
    void store.reloadListForFilter(filter)
  }

  /** Without a filter it is the tab itself that has nothing to show. */
  function resetFilter(): void {
    if (isSportsListFilterValueChanged(defaultSportsListFilter, store.sportsListFilter)) {
      void store.reloadListForFilter(null)
    } else {
      openTab(undefined, { replace: true })
    }
  }

  const isStillEmpty = computed(() => {
    if (emptiedFamily.value === null || emptiedFamily.value !== store.selectedSportFamily) return false
    return store.isZeroMarginEventsTabSelected ? store.isZeroMarginEventsListEmpty : !hasFavoritesOptimistic.value
  })

  // The wish to leave outlasts a fade. It ends when the tab has content again, or another one was chosen.
  watch(
    [isStillEmpty, emptiedFamily, () => !isInactive.value && isIdle()],
    ([isEmpty, , canLeave]) => {
      if (isEmpty && !canLeave) return
      emptiedFamily.value = null
      // In place of the empty tab, or Back would lead into it.
      if (isEmpty) openTab(undefined, { replace: true })
    },
    { flush: 'post' },
  )

  return {
    onChangeSelectedSportFilter,
    onDateTimeFilterSelect,
    resetFilter,
    retry: () => void store.initialRequests({ dateTimeFilter: store.sportsListFilter }),
    redirectFromTab: () => void (emptiedFamily.value = store.selectedSportFamily),
  }
}
