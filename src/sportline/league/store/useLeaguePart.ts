import { useSyncState } from '@/core/app/stores/modules'
import { RequestOrder } from '@/core/async'
import { LastUpdateTracker, useBackgroundRequests, type SyncOptions } from '@/sportline/data'
import { computed, shallowReactive, watch, type Ref } from 'vue'

type Loader = (options: SyncOptions) => Promise<void>

interface LeaguePartOptions {
  /** In milliseconds. */
  updateInterval: Readonly<Ref<number>>
  /** Whose data the loaders ask for. */
  leagueId: Readonly<Ref<unknown>>
}

/** The refresh cycle of some of the league page's loaders, with a timer and a switch of its own. */
export function useLeaguePart(loaders: Record<string, Loader>, { updateInterval, leagueId }: LeaguePartOptions) {
  const loaded = shallowReactive(new Set<string>())

  /** Only the end of a loader's latest run counts: an earlier one may have been for another league. */
  function flagged(name: string, load: Loader): Loader {
    const runs = new RequestOrder()
    return (options) => {
      const isLatest = runs.supersede()
      loaded.delete(name)
      return load(options).finally(() => isLatest() && loaded.add(name))
    }
  }

  const actions = Object.entries(loaders).map(([name, load]) => [name, flagged(name, load)] as const)
  const lastUpdate = new LastUpdateTracker(Object.fromEntries(actions))
  const requests = useBackgroundRequests({ lastUpdate, updateInterval })

  watch(leagueId, () => lastUpdate.invalidate(), { flush: 'sync' })
  useSyncState((silent) => requests.syncState({ silent }), updateInterval)

  return { ...requests, lastUpdate, isLoaded: computed(() => loaded.size === actions.length) }
}
