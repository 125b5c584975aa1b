/*
 * Loads the events of the open league and turns them into the tree that the page shows. The league
 * part calls the loader, which hands the answer to the price list together with the league's id as
 * its owner. The computed values compare that owner with the id now configured, so an answer for a
 * league already left is not taken for the open one.
 */
import {
  getSportlineApiService,
  sharedComputed,
  SportEventsListBuilder,
  usePriceList,
  useSportlineSettingsStore,
  type SportElement,
  type SyncOptions,
} from '@/sportline/data'
import { computed, shallowRef, type Ref } from 'vue'
import { rangeOfFilter, splitByKickoff } from './kickoffSplit'
import type { LeagueLoadingConfig } from './types'
import { useLeaguePart } from './useLeaguePart'

export function useLeagueEvents(config: Readonly<Ref<LeagueLoadingConfig>>) {
  const settings = useSportlineSettingsStore()
  const isLoadingIndicatorShown = shallowRef(false)

  const leagueId = computed(() => config.value.leagueId)
  const updateInterval = computed(() => settings.sportLineUpdateInterval)
  // The loader is hoisted and can be passed here, but it uses load from the next statement, so it
  // must not run before that one is done.
  const part = useLeaguePart({ leagueEvents }, { updateInterval, leagueId })
  const { response, owner, hasFailed, load, clear } = usePriceList({
    updateInterval,
    refresh: () => part.syncState({ silent: true }),
    lastUpdate: part.lastUpdate,
    separateRequests: () => getSportlineApiService().separatePriceRequests(),
  })

  /** What is held, an answer or a failure, is of the league that is open. */
  const isAnswered = computed(() => owner.value === leagueId.value)
  /** False: the league could not be loaded. */
  const rawEventsResponse = computed(() => response.value ?? (owner.value === null ? null : false))

  // One step from answer to split tree, so that "now" moves on with every answer, also with an unchanged one.
  const sportElement = sharedComputed<SportElement | null>(() => {
    // An answer without events gives the text "undefined" here, which matches no league id either.
    if (!response.value || String(response.value.events[0]?.league.id) !== leagueId.value) return null
    const [sport] = new SportEventsListBuilder(response.value, settings.parseSportlineSettings).build()
    const { filter } = config.value
    return sport && filter ? splitByKickoff(sport, filter, rangeOfFilter(filter)) : (sport ?? null)
  })

  async function leagueEvents({ silent }: SyncOptions): Promise<void> {
    // Read once, so that the request and the owner name the same league even if the config changes
    // during the wait.
    const id = leagueId.value
    if (!id) return
    isLoadingIndicatorShown.value = !isAnswered.value
    try {
      await load((vTag) => getSportlineApiService().loadLeagueEvents({ leagueId: id, vTag, silent }), { owner: id })
    } finally {
      // If another league was opened meanwhile, the indicator is left as it is.
      if (isAnswered.value) isLoadingIndicatorShown.value = false
    }
  }

  return {
    part,
    rawEventsResponse,
    isLoadingIndicatorShown,
    isAnswered,
    hasFailed,
    sportElement,
    clearEventsResponse: clear,
  }
}
