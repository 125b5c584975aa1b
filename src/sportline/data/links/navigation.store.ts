import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { SportsListFilter } from '../records/types'
import type { ActivePageFilter } from './pageLinks'

const toTime = (date: SportsListFilter['customDateFrom']) => (date ? Number.parseInt(String(date), 10) : undefined)

/** What one page of the line leaves for the next. A logout changes none of it. */
export const useSportlineNavigationStore = defineStore('sportline-navigation', () => {
  const activePageFilter = shallowRef<ActivePageFilter>({})
  /** The route name of a page that is to take over the carried filter. */
  const sportlineReloadFiltersLocation = shallowRef<string | null>(null)
  const sportlineNavigationBetweenPagesFilter = shallowRef<SportsListFilter | null>(null)

  /** Only where pages forget their tab when they are left is there a need to remember it here. */
  function setActivePageFilter(tabs: ActivePageFilter): void {
    if (!useSiteConfigStore().sportLineBlock?.familyFilterResetEnabled) return
    activePageFilter.value = { ...activePageFilter.value, ...tabs }
  }

  function setSportlineReloadFiltersLocation(routeName: string | null): void {
    sportlineReloadFiltersLocation.value = routeName
  }

  /** Carries the kick-off period only, not the kind of event. */
  function setSportlineNavigationBetweenPagesFilter(filter?: Partial<SportsListFilter> | null): void {
    const { activeKickoffPeriod, customDateFrom, customDateTo } = filter ?? {}
    sportlineNavigationBetweenPagesFilter.value = activeKickoffPeriod
      ? { activeKickoffPeriod, customDateFrom: toTime(customDateFrom), customDateTo: toTime(customDateTo) }
      : null
  }

  return {
    activePageFilter,
    sportlineReloadFiltersLocation,
    sportlineNavigationBetweenPagesFilter,
    setActivePageFilter,
    setSportlineReloadFiltersLocation,
    setSportlineNavigationBetweenPagesFilter,
  }
})
