/*
 * Joins the league's events and its statistics into one store, derives from them what the page
 * shows, and steers the loading of all parts together. A caller sets the page identifier and the
 * loading configuration first and calls `initialRequests` after that; background requests then
 * keep the parts up to date. The derived flags decide which section opens and whether the league
 * counts as empty, and two awaitable conditions tell others when loading has ended or the page was
 * left.
 */
import { useAwaitCondition } from '@/core/utils/dom'
import {
  BackgroundFavoritesSource,
  filterSportElementsByEvents,
  sharedComputed,
  SportlineType,
  useCustomerFavorites,
  usePageIdentifier,
  useSportlineGlobalEvents,
  useSportlineSettingsStore,
  type SportElement,
  type SportsListFilter,
  type SweepParameters,
} from '@/sportline/data'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { LeaguePageSectionId, type LeagueLoadingConfig } from './types'
import { useLeagueEvents } from './useLeagueEvents'
import { useLeagueStatistics } from './useLeagueStatistics'

/** All that the league page shows. Whatever it gives out is of the league in the loading configuration. */
export const useSportlineLeaguePageStore = defineStore('sportline-league-page-store', () => {
  const settings = useSportlineSettingsStore()
  const { pageIdentifier, setPageIdentifier } = usePageIdentifier()
  const configForLeagueLoading = shallowRef<LeagueLoadingConfig>({})
  const activeSectionId = shallowRef(LeaguePageSectionId.EventsList)
  /** No league has promotions of its own so far. */
  const hasPromotions = shallowRef(false)
  // Counts the settings of the section instead of comparing ids, because a customer may choose the
  // section that is already active. Nothing is drawn from it, so it need not be reactive.
  let sectionChanges = 0

  // An id asked for explicitly wins, then the league being loaded, then the page's own. '7'
  // becomes 7, while a missing or non-numeric id becomes null.
  const expectedStatisticId = computed(() => {
    const { statisticId, leagueId } = pageIdentifier.value
    return Number(statisticId || configForLeagueLoading.value.leagueId || leagueId) || null
  })

  useSportlineGlobalEvents().onInit()
  const events = useLeagueEvents(configForLeagueLoading)
  const statistics = useLeagueStatistics(expectedStatisticId)
  // The events must stay first, because `initialRequests` waits for the first load only.
  const parts = [events.part, ...statistics.parts]
  const { rawEventsResponse, sportElement, isLoadingIndicatorShown } = events

  // The store holds one league, so the first region and its first league stand for it. Under a
  // kick-off filter the league may be listed twice, and the first entry is then the part within
  // the range, if that part has events.
  const regionElement = computed(() => sportElement.value?.regions[0] ?? null)
  const leagueElement = computed(() => regionElement.value?.leagues[0] ?? null)
  const outrightEvents = sharedComputed<readonly SportElement[]>(() =>
    filterSportElementsByEvents(
      sportElement.value ? [sportElement.value] : [],
      ({ sportEvent }) => sportEvent.type === SportlineType.Outright,
    ),
  )
  const hasEvents = computed(() => Boolean(leagueElement.value?.sportEvents.length))
  const hasOutrightEvents = computed(() => outrightEvents.value.length > 0)
  const hasLeagueData = computed(() => statistics.records.leagueData.value !== null)
  const isAnyContentExist = computed(() => hasEvents.value || hasOutrightEvents.value || hasLeagueData.value)
  // One part still loading keeps the whole store unloaded, statistics included.
  const isLoaded = computed(() => parts.every((part) => part.isLoaded.value))
  /** The league's events could not be loaded. */
  const isLoadFailed = computed(() => events.isAnswered.value && events.hasFailed.value)

  const loadEnd = useAwaitCondition({ value: isLoaded, condition: Boolean })
  const pageLeave = useAwaitCondition({
    value: computed(() => pageIdentifier.value.leagueId),
    // Going from no league to the first one is not a departure, hence the test of `before`. From
    // '7' to '8', or from '7' to nothing, is one.
    condition: (id, before) => !id || (Boolean(before) && before !== id),
  })

  function setActiveSectionId(id: LeaguePageSectionId): void {
    activeSectionId.value = id
    sectionChanges += 1
  }

  function firstSectionWithContent(): LeaguePageSectionId {
    // Events come before statistics and statistics before promotions. With none of them the events
    // list is still chosen, so there is always a section.
    if (hasEvents.value) return LeaguePageSectionId.EventsList
    if (statistics.hasStatistic.value) return LeaguePageSectionId.Statistic
    return hasPromotions.value ? LeaguePageSectionId.Promotions : LeaguePageSectionId.EventsList
  }

  async function chooseSection(loads: readonly Promise<void>[]): Promise<void> {
    // Taken after `initialRequests` has set the events list, so that setting is not mistaken for a
    // choice of the customer. The next `initialRequests` raises the count again, which makes an
    // older call give up.
    const changesBefore = sectionChanges
    await Promise.all(loads)
    // Meanwhile the customer may have used the switch, or opened another league.
    if (sectionChanges === changesBefore) setActiveSectionId(firstSectionWithContent())
  }

  /** Resolves when the events have come or failed. A league without any turns to its statistics when those have come. */
  async function initialRequests(): Promise<void> {
    setActiveSectionId(LeaguePageSectionId.EventsList)
    void useCustomerFavorites().initialRequests()
    // All parts are started before anything is awaited, so they load side by side and slow
    // statistics do not hold back the events.
    const loads = parts.map((part) => part.initialRequests())
    void chooseSection(loads)
    await loads[0]
  }

  function syncBackgroundRequests(options: SweepParameters = {}): void {
    // The requests are not awaited here. Whoever needs their end uses `awaitStateIsLoaded`.
    for (const part of parts) void part.syncBackgroundRequests(options)
  }

  function setBackgroundUpdateEnabled(flag: boolean): void {
    for (const part of parts) void part.setBackgroundUpdateEnabled(flag)
    useCustomerFavorites().setIsBackgroundIdsUpdateAvailable(BackgroundFavoritesSource.LEAGUE, flag)
  }

  function setConfigForLeagueLoading(config: LeagueLoadingConfig): void {
    configForLeagueLoading.value = config
  }

  function updateDateFilterForLeagueLoading(filter: SportsListFilter): void {
    // The configuration sits in a shallow ref, which notices only a replaced object. Writing the
    // filter into the old one would leave `dateTimeFilter` and whatever else depends on it
    // unchanged.
    configForLeagueLoading.value = { ...configForLeagueLoading.value, filter }
  }

  function setIsLoadingIndicatorShown(flag: boolean): void {
    isLoadingIndicatorShown.value = flag
  }

  return {
    ...statistics.records,
    pageIdentifier,
    configForLeagueLoading,
    activeSectionId,
    rawEventsResponse,
    isLoadingIndicatorShown,
    sportElement,
    regionElement,
    leagueElement,
    outrightEvents,
    hasEvents,
    hasOutrightEvents,
    hasPromotions,
    hasStatistic: statistics.hasStatistic,
    isAnyContentExist,
    /** An answer or a failure is held, maybe still of the league before. */
    isReady: computed(() => rawEventsResponse.value !== null),
    isAnswered: events.isAnswered,
    isLoaded,
    isLoadFailed,
    /** The server has said that the league has nothing to show. A failed load says nothing of the kind. */
    isEmptyLeague: computed(() => events.isAnswered.value && !isLoadFailed.value && !isAnyContentExist.value),
    dateTimeFilter: computed(() => configForLeagueLoading.value.filter ?? null),
    isMarketTypesSelectionEnabled: computed(() => settings.isMarketTypesSelectionEnabled),
    initialRequests,
    syncBackgroundRequests,
    setBackgroundUpdateEnabled,
    clearEventsResponse: events.clearEventsResponse,
    setPageIdentifier,
    setIsLoadingIndicatorShown,
    setConfigForLeagueLoading,
    updateDateFilterForLeagueLoading,
    setActiveSectionId,
    // Wrapped so that callers get only the promise and cannot pass anything to the condition.
    awaitStateIsLoaded: () => loadEnd.awaitCondition(),
    awaitLeavePage: () => pageLeave.awaitCondition(),
  }
})
