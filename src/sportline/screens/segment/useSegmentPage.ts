/*
 * Joins a segment store, the groups built from it, the filter rules, the route hooks and the SEO
 * data into one object for the page. The groups are laid end to end into the list for display, and
 * the filter rules work out from that list whether the selected tab is empty. That result drives
 * the hooks, which leave such a tab through the route.
 */
import { useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { provideFavoriteSportEvents, sharedComputed } from '@/sportline/data'
import { computed, type Ref } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { provideIsSlipSelected, provideSportEventsSettings } from '../rows/listProviders'
import { whileActive } from '../whileActive'
import type { SegmentElement, SegmentGroup } from './segmentGroup'
import { useSegmentFilterGroups } from './useSegmentFilterGroups'
import { useSegmentPageHooks } from './useSegmentPageHooks'
import { useSegmentPageSeoMeta, type SegmentSeoSources } from './useSegmentPageSeoMeta'

/** What the live and the cybersport store have in common. */
interface SegmentStore {
  isReady: boolean
  areFirstLoadsSettled: boolean
  hasFailed: boolean
  /**
   * While this is true the page does not count as complete, so an empty tab is waited for and not
   * left.
   */
  isComingMissing: boolean
  totalCount: number
  /**
   * Read at the moment the page is hidden, when the hooks decide whether to reset the filter.
   */
  doResetFilterOnDeactivate: boolean
  /**
   * This function and the two below are handed on detached from the store, so they must work
   * without `this`.
   */
  setBackgroundUpdateEnabled: (isEnabled: boolean) => void
  syncBackgroundRequests: () => void
  resetSelectedFilter: () => void
}

/** The groups of a page in the order of its list, and the filter for which they were built. */
export interface SegmentGroups<Element extends SegmentElement> {
  selectedFilter: string
  main: readonly SegmentGroup<Element>[]
  favorite: readonly SegmentGroup<Element>[]
  streams: readonly SegmentGroup<Element>[]
  coming: readonly SegmentGroup<Element>[]
}

interface SegmentPageOptions<Element extends SegmentElement> extends Pick<
  SegmentSeoSources,
  'activeSportElement' | 'activeRegionElement'
> {
  store: SegmentStore
  /**
   * Passed to `whileActive` as a getter, so it may run many times and should only read.
   */
  buildGroups: () => SegmentGroups<Element>
  allEventsLocation: RouteLocationRaw
}

/** All that `SportEventsSegmentPage` draws and calls. It also gives the rows of the page what they need. */
export function useSegmentPage<Element extends SegmentElement>(options: SegmentPageOptions<Element>) {
  const { store, buildGroups, allEventsLocation, activeSportElement, activeRegionElement } = options
  provideIsSlipSelected()
  provideFavoriteSportEvents()
  provideSportEventsSettings()

  const isReady = whileActive(() => store.isReady)
  const totalCount = whileActive(() => store.totalCount)
  const groups = whileActive(buildGroups)
  const groupsForDisplay: Readonly<Ref<readonly SegmentGroup<Element>[]>> = computed(() => {
    const { main, favorite, streams, coming } = groups.value
    return [...main, ...favorite, ...streams, ...coming]
  })

  // The filter is taken from the groups and not from the store, so that it fits the `isActive`
  // flags they were built with. Completeness needs all three conditions: if the first loads have
  // settled but the coming events are missing, an empty tab is still awaited and causes no
  // redirect.
  const filterGroups = useSegmentFilterGroups({
    totalCount,
    groupsForDisplay,
    isComplete: computed(() => isReady.value && store.areFirstLoadsSettled && !store.isComingMissing),
    selectedFilter: computed(() => groups.value.selectedFilter),
    hasStreamEvents: computed(() => groups.value.streams.length > 0),
    hasFavoritesOptimistic: computed(() => groups.value.favorite.length > 0),
  })
  // Once the redirect flag is true, the page is shown and no fade is running, the hooks replace
  // the route with `allEventsLocation`.
  const { setListTransition, onChangeFilter } = useSegmentPageHooks({
    allEventsLocation,
    isNeedRedirectFromTab: filterGroups.isNeedRedirectFromTab,
    doResetFilterOnDeactivate: computed(() => store.doResetFilterOnDeactivate),
    setBackgroundUpdateEnabled: store.setBackgroundUpdateEnabled,
    resetSelectedFilter: store.resetSelectedFilter,
  })
  const seoSources = { ...filterGroups, isReady, groupsForDisplay, activeSportElement, activeRegionElement }
  useSeoMetaParameters(useSegmentPageSeoMeta(seoSources).seoMetaInfo)

  // Without the events, which change with every answer.
  const tabs = sharedComputed(() => ({
    totalCount: totalCount.value,
    allGroup: filterGroups.allGroupForFilter.value,
    favoriteGroup: filterGroups.favoriteGroupForFilter.value,
    streamGroup: filterGroups.streamEventsGroupForFilter.value,
    groups: groups.value.main.map((group) => ({ ...group, liveElement: undefined, prematchElement: undefined })),
  }))

  // `retry` starts the same background requests that `openSegmentPage` starts for a store that is
  // ready.
  return {
    ...filterGroups,
    isReady,
    hasFailed: computed(() => store.hasFailed),
    isComingMissing: computed(() => store.isComingMissing),
    totalCount,
    tabs,
    groupsForDisplay,
    setListTransition,
    onChangeFilter,
    retry: store.syncBackgroundRequests,
  }
}

/**
 * Derived from the returned object, so a field added or removed there changes this type as well.
 */
export type SegmentPage<Element extends SegmentElement> = ReturnType<typeof useSegmentPage<Element>>
