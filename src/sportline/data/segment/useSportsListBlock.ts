import { useSyncState } from '@/core/app/stores/modules'
import { computed, shallowRef, type Ref } from 'vue'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { getSportlineApiService } from '../service/SportlineApiService'
import type { SportSegmentSettings } from '../settings/segmentsSettings'
import { sharedComputed } from '../tree/share'
import type { GetSportsResponse, SportEventResponse } from '../wire/types'
import { addLeague, findMissingLeagues } from './leaguesInPlay'
import { getComingPeriod, getLiveRefreshInterval } from './refreshPace'

/**
 * The sports that have events from now to the end of the coming period: what the filter strip offers. An event in play
 * has its place there whatever has become of the list.
 */
export function useSportsListBlock(
  segment: Readonly<Ref<SportSegmentSettings>>,
  getEventsInPlay: () => readonly SportEventResponse[],
) {
  const response = shallowRef<GetSportsResponse | null>(null)
  const updateInterval = computed(() => getLiveRefreshInterval(segment.value))
  const lastUpdate = new LastUpdateTracker({ filterOptions: load })
  const requests = useBackgroundRequests({ lastUpdate, updateInterval })

  async function load({ silent }: SyncOptions): Promise<void> {
    const dateTime = { to: getComingPeriod(segment.value).to }
    response.value = await getSportlineApiService().loadSportsList({ dateTime, silent })
    lastUpdate.update()
  }

  // Shared, so that the strip is built anew only when a league has come or gone.
  const missingLeagues = sharedComputed(() => findMissingLeagues(response.value ?? [], getEventsInPlay()))

  useSyncState(
    () => requests.syncState({ silent: true }),
    // A page without its sports does not wait a whole period for the next try.
    computed(() => (response.value ? updateInterval.value : Math.min(updateInterval.value, 10_000))),
  )

  return {
    sports: computed(() => missingLeagues.value.reduce(addLeague, response.value ?? [])),
    initialRequests: () => requests.initialRequests(),
    syncBackgroundRequests: () => requests.syncBackgroundRequests({ silent: true }),
    setBackgroundUpdateEnabled: (isEnabled: boolean) => requests.setBackgroundUpdateEnabled(isEnabled),
  }
}
