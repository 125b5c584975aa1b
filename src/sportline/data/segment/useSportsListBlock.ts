import { useSyncState } from '@/core/app/stores/modules'
import { computed, shallowReadonly, shallowRef, type Ref } from 'vue'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { getSportlineApiService } from '../service/SportlineApiService'
import type { SportSegmentSettings } from '../settings/segmentsSettings'
import type { GetSportsResponse } from '../wire/types'
import { getComingPeriod, getLiveRefreshInterval, withRetries } from './refreshPace'

/** The sports that have events from now to the end of the coming period: what the filter strip offers. */
export function useSportsListBlock(segment: Readonly<Ref<SportSegmentSettings>>) {
  const response = shallowRef<GetSportsResponse | null>(null)
  const hasFailed = shallowRef(false)
  const updateInterval = computed(() => getLiveRefreshInterval(segment.value))
  const lastUpdate = new LastUpdateTracker({ filterOptions: load })
  const requests = useBackgroundRequests({ lastUpdate, updateInterval })

  async function load({ silent }: SyncOptions): Promise<void> {
    const dateTime = { to: getComingPeriod(segment.value).to }
    try {
      response.value = await getSportlineApiService().loadSportsList({ dateTime, silent })
    } catch (error) {
      hasFailed.value = true
      throw error
    }
    hasFailed.value = false
    lastUpdate.update()
  }

  useSyncState(
    () => requests.syncState({ silent: true }),
    computed(() => withRetries(updateInterval.value, !response.value)),
  )

  return {
    response: computed(() => response.value),
    hasFailed: shallowReadonly(hasFailed),
    initialRequests: () => requests.initialRequests(),
    syncBackgroundRequests: () => requests.syncBackgroundRequests({ silent: true }),
    setBackgroundUpdateEnabled: (isEnabled: boolean) => requests.setBackgroundUpdateEnabled(isEnabled),
  }
}
