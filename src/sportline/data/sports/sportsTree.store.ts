import { RequestOrder } from '@/core/async'
import { logger } from '@/core/logging'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { isSportFamilyEquals } from '../records/comparisons'
import type { Sport } from '../records/types'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { getSportlineApiService } from '../service/SportlineApiService'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sharedComputed } from '../tree/share'
import { SportsListBuilder } from '../tree/SportsListBuilder'
import type { SportsListSportElement } from '../tree/types'
import type { GetCountersResponse, GetSportsResponse } from '../wire/types'

function hasZeroMarginLeague({ regions }: SportsListSportElement): boolean {
  return regions.some(({ leagues }) => leagues.some(({ league }) => league.hasZeroMargin))
}

/** The sports of the whole line, with their regions, leagues and counters. It has no timer: its users reload it. */
export const useSportlineSportsTreeStore = defineStore('sportline-sports-tree', () => {
  const settings = useSportlineSettingsStore()
  const sportsResponse = shallowRef<GetSportsResponse | null>(null)
  const countersResponse = shallowRef<GetCountersResponse | null>(null)
  const lookUps = new RequestOrder()
  const lastUpdate = new LastUpdateTracker({ fullSportsList: loadSports, counters: loadCounters })

  const fullSportsList = sharedComputed<readonly SportsListSportElement[] | null>(
    () =>
      sportsResponse.value && new SportsListBuilder(sportsResponse.value, settings.parseSportlineSettings).getSports(),
  )
  const zeroMarginUpdateInterval = computed(() => settings.sportLineUpdateInterval)

  async function loadSports({ silent }: SyncOptions): Promise<void> {
    sportsResponse.value = await getSportlineApiService().loadFullSportsList({ silent })
    lastUpdate.update('fullSportsList')
  }

  async function loadCounters({ silent }: SyncOptions): Promise<void> {
    countersResponse.value = await getSportlineApiService().loadCounters({ silent })
    lastUpdate.update('counters')
  }

  /** Loads only when the held list is older than the interval, in milliseconds. */
  async function reloadFullSportsList({
    silent,
    invalidateAfterInterval,
  }: SyncOptions & { invalidateAfterInterval: number }): Promise<void> {
    await lastUpdate.callSyncAction('fullSportsList', invalidateAfterInterval, { silent })
  }

  async function reloadZeroMarginCounters({ silent }: SyncOptions = {}): Promise<void> {
    await lastUpdate.callSyncAction('counters', zeroMarginUpdateInterval.value, { silent })
  }

  /**
   * Whether a URL may name this sport. One that is newer than the site configuration stands only in the line, which is
   * asked when `shown` lacks it. What cannot be found out is left to the page. False as well when another name was asked
   * for meanwhile.
   */
  async function isKnownSport(family: string, shown: readonly { sport: Sport }[]): Promise<boolean> {
    const isLatest = lookUps.supersede()
    const isNamed = ({ sport }: { sport: Sport }) => isSportFamilyEquals(sport, family)
    if (settings.allowedSportFamily.some((name) => isSportFamilyEquals(name, family)) || shown.some(isNamed))
      return true
    try {
      await loadSports({ silent: true })
    } catch (error) {
      logger.info(`The line could not say whether it has "${family}"`, error)
      return isLatest()
    }
    return isLatest() && fullSportsList.value?.some(isNamed) === true
  }

  return {
    fullSportsList,
    isLoaded: computed(() => sportsResponse.value !== null),
    isCountersLoaded: computed(() => countersResponse.value !== null),
    hasZeroMargin: computed(() =>
      Boolean(countersResponse.value?.zeroMarginMarkets || fullSportsList.value?.some(hasZeroMarginLeague)),
    ),
    zeroMarginUpdateInterval,
    reloadFullSportsList,
    reloadZeroMarginCounters,
    isKnownSport,
  }
})
