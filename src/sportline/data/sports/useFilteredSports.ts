import { computed, shallowRef } from 'vue'
import { SportlineType } from '../records/enums'
import {
  defaultSportsListFilter,
  isSportsListFilterValueChanged,
  normalizeSportsListFilter,
  type SportsListFilterValue,
} from '../records/listFilter'
import type { DateTimeRange, SportsListFilter } from '../records/types'
import type { SyncOptions } from '../refresh/LastUpdateTracker'
import { getSportlineApiService } from '../service/SportlineApiService'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { filterSportElementsByEvents } from '../tree/filters'
import { sharedComputed } from '../tree/share'
import { SportsListBuilder } from '../tree/SportsListBuilder'
import type { SportElement, SportsListSportElement } from '../tree/types'
import { BetlineType } from '../wire/enums'
import type { GetSportsResponse } from '../wire/types'
import {
  hasBothBounds,
  hasCustomRangeEnded,
  isNarrowingFilter,
  passesKickoffFilter,
  rangeOfFilter,
} from './kickoffFilter'

/** The kick-off filter of the pre-match page, and the sports that the server finds for it. */
export function useFilteredSports() {
  const settings = useSportlineSettingsStore()
  const filter = shallowRef<SportsListFilter>(defaultSportsListFilter)
  /** Moved on by every load; as a `computed` it would stand still. */
  const kickoffRange = shallowRef<DateTimeRange>({})
  const held = shallowRef<{ filter: SportsListFilter; response: GetSportsResponse } | null>(null)

  const isInForce = (other: SportsListFilter) => !isSportsListFilterValueChanged(filter.value, other)

  function setFilter(value: SportsListFilterValue): void {
    filter.value = normalizeSportsListFilter(value) ?? defaultSportsListFilter
    kickoffRange.value = rangeOfFilter(filter.value)
  }

  /** The sports of an earlier filter may stand under the loader, but never pass for those of this one. */
  function dropOutdatedSports(): void {
    if (held.value && !isInForce(held.value.filter)) held.value = null
  }

  /** An answer is kept only while its filter is in force. */
  async function loadSports({ silent }: SyncOptions): Promise<void> {
    // The page lives for days, and a range of yesterday would make the line look empty.
    if (hasCustomRangeEnded(filter.value, Date.now())) setFilter(null)
    const asked = filter.value
    kickoffRange.value = rangeOfFilter(asked)
    if (!isNarrowingFilter(asked)) return

    const range = rangeOfFilter(asked, { isRelative: settings.doUseRelativeTimeForSportline })
    const isLiveOnly = asked.sportlineType === SportlineType.Live
    try {
      const response = await getSportlineApiService().loadSportsList({
        dateTime: hasBothBounds(range) ? range : undefined,
        betlines: isLiveOnly ? [BetlineType.Live] : [BetlineType.Live, BetlineType.Prematch],
        silent,
      })
      if (isInForce(asked)) held.value = { filter: asked, response }
    } catch (error) {
      if (!isInForce(asked)) return
      dropOutdatedSports()
      throw error
    }
  }

  function prepareEventsList(list: readonly SportElement[]): SportElement[] {
    return filterSportElementsByEvents(list, ({ sportEvent }) =>
      passesKickoffFilter(sportEvent, kickoffRange.value, filter.value.sportlineType),
    )
  }

  return {
    filter: computed(() => filter.value),
    isNarrowing: computed(() => isNarrowingFilter(filter.value)),
    /** Null until a list has been loaded. */
    sports: sharedComputed<readonly SportsListSportElement[] | null>(
      () => held.value && new SportsListBuilder(held.value.response, settings.parseSportlineSettings).getSports(),
    ),
    setFilter,
    dropOutdatedSports,
    loadSports,
    prepareEventsList,
  }
}
