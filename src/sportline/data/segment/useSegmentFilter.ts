/*
 * Derives the tabs of a segment page from the sports list and keeps the selected one. The segment
 * decides the kind of tab: with a sport family set, the tabs are the disciplines of that sport,
 * otherwise they are sports. The selection is one string, either a fixed tab or a name, and the
 * active sport or discipline is looked up from it anew whenever the list or the selection changes.
 * A selection whose sport or discipline has left the list therefore yields null and works again
 * once it is back.
 */
import { logger } from '@/core/logging'
import { computed, shallowRef, type Ref } from 'vue'
import { useSportlineNavigationStore } from '../links/navigation.store'
import { isSportFamilyEquals } from '../records/comparisons'
import { CustomFilter } from '../records/enums'
import { isCustomFilter } from '../records/guards'
import type { SportSegmentSettings } from '../settings/segmentsSettings'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sharedComputed } from '../tree/share'
import { SportsListBuilder } from '../tree/SportsListBuilder'
import type { RegionElement, SportElement, SportsListRegionElement, SportsListSportElement } from '../tree/types'
import type { GetSportsResponse, SportsListLeagueResponse } from '../wire/types'

/**
 * Choices that match one of these without regard to case are stored in this spelling.
 */
const fixedTabs = [CustomFilter.AllEvents, CustomFilter.MyFavoriteEvents, CustomFilter.Stream]

const isSameFilter = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()
/**
 * A missing counter counts as 0, so a league with neither counter is dropped.
 */
const hasMatches = ({ inplay = 0, prematch = 0 }: SportsListLeagueResponse) => inplay + prematch > 0

/**
 * Gives a tab the shape of a sport element. It has counters but no events, so its regions and
 * market lists are empty.
 */
function toSportElement({ sport, counters }: SportsListSportElement): SportElement {
  return { key: sport.id, sport, regions: [], marketTypes: [], marketsColumns: [], counters }
}

function toDiscipline({ region, counters }: SportsListRegionElement): RegionElement {
  return { key: region.id, region, marketTypes: [], leagues: [], counters }
}

/** The tabs that a segment page offers, and the selected one. */
export function useSegmentFilter(
  segment: Readonly<Ref<SportSegmentSettings>>,
  sportsList: Readonly<Ref<GetSportsResponse>>,
  saveFiltersOnNavigationKey: 'live' | 'cybersport',
) {
  const settings = useSportlineSettingsStore()
  // No tab is selected until one of the two setters below has run.
  const selectedFilter = shallowRef<string>(CustomFilter.None)

  const fullSportsList = sharedComputed(() => {
    const options = { ...settings.parseSportlineSettings, responseFilters: { league: [hasMatches] } }
    const sports = new SportsListBuilder(sportsList.value, options).getSports()
    // A sport whose leagues were all dropped for want of matches would be an empty tab.
    return sports.filter(({ leaguesCount }) => leaguesCount > 0)
  })
  const sportElementsForFilter = sharedComputed(() => fullSportsList.value.map(toSportElement))

  /** On a page of one sport: that sport, with its disciplines as regions. */
  const segmentSport = sharedComputed<SportElement | null>(() => {
    const { sportFamily } = segment.value
    const matches = fullSportsList.value.filter(({ sport }) => sport.representation.family === sportFamily)
    if (matches.length > 1) {
      logger.warn(`More then one "${sportFamily}" sport presented`, { ids: matches.map(({ sport }) => sport.id) })
    }
    const [first] = matches
    // Null when the list lacks the sport. If several share the family, the first is used and a
    // warning logged.
    return first ? { ...toSportElement(first), regions: first.regions.map(toDiscipline) } : null
  })
  // Null means that the sport is not in the list; an empty list means that it has no discipline
  // with events.
  const disciplinesList = sharedComputed(
    () => segmentSport.value?.regions.filter(({ counters }) => counters.live + counters.prematch > 0) ?? null,
  )

  // A fixed tab names no sport or discipline, so no discipline is active while one is selected.
  const selectedName = computed(() => (isCustomFilter(selectedFilter.value) ? undefined : selectedFilter.value))
  const activeSportElement = computed(() => {
    // On a page of one sport that sport is active whatever tab is selected; the tabs choose among
    // its disciplines.
    if (segment.value.sportFamily) return segmentSport.value
    return sportElementsForFilter.value.find(({ sport }) => isSportFamilyEquals(sport, selectedName.value)) ?? null
  })
  // Only the URL name is put into lower case here, so a discipline must have been selected in
  // lower case.
  const activeRegionElement = computed(
    () =>
      disciplinesList.value?.find(
        ({ region }) => region.navigationParameters.urlName.toLowerCase() === selectedName.value,
      ) ?? null,
  )

  // These ids serve as refresh groups for the live events and must be of the same kind as the
  // active group named there: region ids or sport families.
  const filterOptionIds = computed(() =>
    segment.value.sportFamily
      ? (disciplinesList.value ?? []).map(({ region }) => region.id)
      : sportElementsForFilter.value.map(({ sport }) => sport.representation.family),
  )

  function setSelectedFilter(value?: string): void {
    const filter = value || CustomFilter.AllEvents
    // Choosing the selected tab again, in whatever case, writes nothing to the navigation record.
    if (isSameFilter(filter, selectedFilter.value)) return
    // The record gets the value as passed, so a call without one records undefined and not the
    // fallback.
    useSportlineNavigationStore().setActivePageFilter({ [saveFiltersOnNavigationKey]: value })
    selectedFilter.value = fixedTabs.find((tab) => isSameFilter(tab, filter)) ?? filter
  }

  /** For a page that is left. The customer's last choice stays on record, for the tab that leads back here. */
  function resetSelectedFilter(): void {
    selectedFilter.value = CustomFilter.AllEvents
  }

  return {
    selectedFilter: computed(() => selectedFilter.value),
    sportElementsForFilter,
    disciplinesList,
    activeSportElement,
    activeRegionElement,
    filterOptionIds,
    setSelectedFilter,
    resetSelectedFilter,
  }
}

export type SegmentFilter = ReturnType<typeof useSegmentFilter>
