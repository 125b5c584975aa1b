/*
 * Holds the state of the pre-match page: the selected tab, the date filter and the sports to show.
 * The whole line comes from the tree store and supplies the tabs, while `useFilteredSports` holds
 * the filter and the sports loaded for it. Favourites and zero margin load separately, but prepare
 * their events with the same function, so one filter governs all tabs. A page selects its tab,
 * calls `initialRequests` and then switches the background updates on; a change of filter goes
 * through `reloadListForFilter`.
 */
import { useSyncState } from '@/core/app/stores/modules'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { useAwaitCondition } from '@/core/utils/dom'
import { useDeviceCustomerStore } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useSportlineGlobalEvents } from '../changes/globalEvents.store'
import { BackgroundFavoritesSource } from '../favourites/enums'
import { useFavoriteEventsStoreComposition } from '../favourites/useFavoriteEventsStoreComposition'
import { useSportlineNavigationStore } from '../links/navigation.store'
import { usePageIdentifier } from '../links/pageIdentifier'
import { isSportFamilyEquals } from '../records/comparisons'
import { CustomFilter } from '../records/enums'
import type { SportsListFilterValue } from '../records/listFilter'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { useSportlineSettingsStore } from '../settings/settings.store'
import type { SportsListSportElement } from '../tree/types'
import { useSportlineSportsTreeStore } from './sportsTree.store'
import { loadCustomerFilter, saveCustomerFilter } from './storedFilter'
import { useFilteredSports } from './useFilteredSports'
import { useZeroMarginEvents } from './useZeroMarginEvents'

/**
 * Null means that no answer has come, and an empty array that the answer held no sports.
 * `isLoaded` rests on this difference.
 */
type Sports = readonly SportsListSportElement[] | null

/**
 * Undefined both for a list that has not come and for a family that is not in it.
 */
const findSport = (sports: Sports, family: string | null | undefined) =>
  sports?.find(({ sport }) => isSportFamilyEquals(sport, family))
const firstUrlName = (sports: Sports) => sports?.[0]?.sport.navigationParameters.urlName

/** The pre-match page: a tab for each sport, for the favourites and for zero margin, all under one kick-off filter. */
export const useSportlineSportsStore = defineStore('sportline-sports', () => {
  const settings = useSportlineSettingsStore()
  const tree = useSportlineSportsTreeStore()
  const { isLoggedIn } = useIsLoggedIn()
  const lastCustomer = useDeviceCustomerStore()

  /** The tab as the URL names it, in lower case; null for the first sport. */
  const selectedSportFamily = shallowRef<string | null>(null)
  // Driven by `reloadListForFilter`, and by the page through `setShowLoadingIndicator`. The end of
  // the newest filter load switches it off, whoever switched it on.
  const showLoadingIndicator = shallowRef(false)
  /** Of those that the customer waits for; the periodic refresh does not count. */
  const loadsUnderWay = shallowRef(0)
  // The number of the newest filter load. It is compared and not shown, so it needs no ref.
  let filterLoads = 0

  const filtered = useFilteredSports()
  const { prepareEventsList } = filtered
  // It outlives the logout, for the same customer's return.
  watch(
    () => lastCustomer.login,
    (_, before) => {
      // Without a former customer the filter belongs to nobody else, so a first login keeps what
      // was chosen before it. The sync flush makes the change take effect within the login itself,
      // before later code can read the old customer's filter.
      if (!before) return
      filtered.setFilter(null)
      filtered.dropOutdatedSports()
    },
    { flush: 'sync' },
  )
  // Gets the ref and not its value, so that it can follow the selected tab.
  const zeroMargin = useZeroMarginEvents(selectedSportFamily, prepareEventsList)
  const favorites = useFavoriteEventsStoreComposition({
    backgroundFavoritesId: BackgroundFavoritesSource.PREMATCH,
    prepareEventsList,
  })

  const updateInterval = computed(() => settings.sportLineUpdateInterval)
  // `loadSportsLists` is hoisted, so it can be named here although it uses `lastUpdate` itself. It
  // must not be called before this line has run.
  const lastUpdate = new LastUpdateTracker({ sportsList: loadSportsLists })
  const background = useBackgroundRequests({ lastUpdate, updateInterval })

  const fullSportsList = computed(() => tree.fullSportsList ?? [])
  // Without a narrowing filter this is the very array of the tree, and no second request is
  // needed. With one it is null until the sports for that filter have come, even if the whole line
  // is there.
  const actualSportsList = computed(() => (filtered.isNarrowing.value ? filtered.sports.value : tree.fullSportsList))
  // Favourites give the constant, whatever the letter case in the URL. Otherwise the selection
  // counts, then the first sport of the whole line, then the first of the filtered sports, which
  // may arrive earlier. Undefined while there is none of these.
  const actualSportFamily = computed(() => {
    const selected = selectedSportFamily.value
    if (isSportFamilyEquals(selected, CustomFilter.Favorites)) return CustomFilter.Favorites
    return selected || firstUrlName(fullSportsList.value) || firstUrlName(actualSportsList.value)
  })

  // The tabs are made of the whole line, whatever the filter.
  const isLoaded = computed(() => tree.isLoaded && actualSportsList.value !== null)
  const { awaitCondition } = useAwaitCondition({ value: isLoaded, condition: Boolean })

  // The two loads run side by side, and the tree skips its own while its list is younger than the
  // interval.
  async function loadSportsLists({ silent }: SyncOptions): Promise<void> {
    await Promise.all([
      filtered.loadSports({ silent }),
      tree.reloadFullSportsList({ silent, invalidateAfterInterval: updateInterval.value }),
    ])
    // Reached only if both loads succeed. After a failure the list is not marked as fresh.
    lastUpdate.update('sportsList')
  }

  // Counts instead of setting a flag because loads overlap: with two under way, the first to end
  // takes the count from 2 to 1, and `isLoadFailed` stays false. `finally` counts down after a
  // failure too, and the error still reaches the caller.
  async function waitFor(load: Promise<void>): Promise<void> {
    loadsUnderWay.value += 1
    await load.finally(() => (loadsUnderWay.value -= 1))
  }

  /** Resolves when the sports have come or failed. The tabs for favourites and zero margin join when theirs have. */
  async function initialRequests({ dateTimeFilter }: { dateTimeFilter?: SportsListFilterValue } = {}): Promise<void> {
    // The caller's filter goes first, then the customer's stored one, then the one in force.
    // Setting the one in force again has a purpose: a custom range that ended while the page was
    // alive is given up for the default.
    if (settings.isSportFiltersEnabled) {
      filtered.setFilter(dateTimeFilter ?? loadCustomerFilter(filtered.filter.value) ?? filtered.filter.value)
      filtered.dropOutdatedSports()
    }
    // Not awaited, so that a slow answer for these tabs does not hold up the sports.
    void zeroMargin.initialRequests()
    void favorites.initialRequests()
    await waitFor(background.initialRequests())
  }

  // Calls may overlap when the customer changes the filter quickly. Rejects if its own load fails
  // while its filter is still in force.
  async function reloadListForFilter(filter: SportsListFilterValue, silent = false): Promise<void> {
    const load = (filterLoads += 1)
    showLoadingIndicator.value = true
    filtered.setFilter(filter)
    // Saves what `setFilter` made of the argument, and before the load, so the choice is kept even
    // if the load fails.
    saveCustomerFilter(filtered.filter.value)
    try {
      await waitFor(filtered.loadSports({ silent }))
    } finally {
      // An overtaken load must leave the indicator alone. With loads 1, 2 and 3 started, the end
      // of load 1 finds `filterLoads` at 3 and changes nothing.
      if (load === filterLoads) showLoadingIndicator.value = false
    }
  }

  // Records the choice for navigation as well, where undefined stands for no choice.
  function setSelectedSportFamily(family: string | null): void {
    useSportlineNavigationStore().setActivePageFilter({ sports: family ?? undefined })
    selectedSportFamily.value = family
  }

  /** For a page that is left. The customer's last choice stays on record, for the tab that leads back here. */
  function resetSelectedSportFamily(): void {
    selectedSportFamily.value = null
  }

  function syncBackgroundRequests(): void {
    void background.syncBackgroundRequests({ silent: true })
    void zeroMargin.syncBackgroundRequests({ silent: true })
  }

  // One switch for all three sources, so that a page that is left does not keep one of them
  // polling.
  function setBackgroundUpdateEnabled(isEnabled: boolean): void {
    void background.setBackgroundUpdateEnabled(isEnabled)
    void zeroMargin.setBackgroundUpdateEnabled(isEnabled)
    favorites.setBackgroundUpdateEnabled(isEnabled)
  }

  // Runs once, when the store is first used, and not at each opening of the page. What an opening
  // needs belongs in `initialRequests`.
  useSportlineGlobalEvents().onInit()
  useSyncState(() => background.syncState({ silent: true }), updateInterval)
  favorites.onInit()
  zeroMargin.onInit()

  return {
    ...usePageIdentifier(),
    selectedSportFamily,
    sportsListFilter: filtered.filter,
    showLoadingIndicator,
    fullSportsList,
    actualSportsList,
    actualListFilter: computed(() => ({ sportFamily: actualSportFamily.value })),
    actualSportElement: computed(() => findSport(actualSportsList.value, actualSportFamily.value)),
    activeListFilterSportElement: computed(() =>
      selectedSportFamily.value ? findSport(fullSportsList.value, selectedSportFamily.value) : fullSportsList.value[0],
    ),
    isLoaded,
    /** The loads have ended and something is missing. The periodic refresh goes on trying. */
    isLoadFailed: computed(() => !isLoaded.value && loadsUnderWay.value === 0),
    doResetFilterOnDeactivate: computed(() => settings.familyFilterResetEnabled),
    allowedSportFamily: computed(() => settings.allowedSportFamily),
    customFilters: computed<readonly string[]>(() => [
      ...(isLoggedIn.value ? [CustomFilter.Favorites] : []),
      ...(settings.isZeroMarginEnabled ? [CustomFilter.ZeroMargin] : []),
    ]),

    isZeroMarginReady: zeroMargin.isReady,
    isZeroMarginLoaded: zeroMargin.isLoaded,
    isZeroMarginListLoaded: zeroMargin.isListLoaded,
    isZeroMarginLoadFailed: zeroMargin.isLoadFailed,
    isZeroMarginEnabled: zeroMargin.isZeroMarginEnabled,
    isZeroMarginEventsTabSelected: zeroMargin.isZeroMarginEventsTabSelected,
    isZeroMarginEventsTabAvailable: zeroMargin.isZeroMarginEventsTabAvailable,
    isZeroMarginEventsListEmpty: zeroMargin.isZeroMarginEventsListEmpty,
    zeroMarginEventsList: zeroMargin.zeroMarginEventsList,
    rawZeroMarginEventsList: zeroMargin.rawZeroMarginEventsList,

    favoriteSelectedRegionFamily: favorites.favoriteSelectedRegionFamily,
    favoriteEventsListForDisplay: favorites.favoriteEventsListForDisplay,
    filteredByDateTimeFavoriteEventsList: favorites.favoriteEventsFullList,
    setFavoriteSelectedRegionFamily: favorites.setFavoriteSelectedRegionFamily,

    awaitStateIsLoaded: () => awaitCondition(),
    // `void` keeps the assigned value from becoming the result.
    setShowLoadingIndicator: (isShown: boolean) => void (showLoadingIndicator.value = isShown),
    setSelectedSportFamily,
    resetSelectedSportFamily,
    setSportsListFilter: filtered.setFilter,
    reloadListForFilter,
    initialRequests,
    syncBackgroundRequests,
    setBackgroundUpdateEnabled,
  }
})
