import { useSyncState } from '@/core/app/stores/modules'
import type { Ref } from 'vue'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'

interface RefreshPartOptions {
  /** In milliseconds. */
  updateInterval: Readonly<Ref<number>>
  load: (silent: boolean) => Promise<void>
  /** The timer skips its turn while this says no. */
  canStillChange: () => boolean
}

/** The refresh cycle of one kind of statistics, with a timer of its own. */
export function useRefreshPart(name: string, { updateInterval, load, canStillChange }: RefreshPartOptions) {
  const lastUpdate: LastUpdateTracker = new LastUpdateTracker({
    [name]: ({ silent = false }: SyncOptions) => load(silent).finally(() => lastUpdate.update()),
  })
  const requests = useBackgroundRequests({ lastUpdate, updateInterval })

  useSyncState(async (silent) => {
    if (canStillChange()) await requests.syncState({ silent })
  }, updateInterval)

  return { ...requests, invalidate: () => lastUpdate.invalidate() }
}
