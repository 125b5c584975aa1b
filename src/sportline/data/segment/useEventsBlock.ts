import { useSyncState } from '@/core/app/stores/modules'
import { Timer } from '@/core/async'
import { computed, shallowRef, type Ref } from 'vue'
import { useSportEventsStorage } from '../changes/eventsStorage.module'
import { useSportlineEventsChangesListeners } from '../changes/holders'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { usePriceExpiry, withLockedPrices } from '../refresh/usePriceExpiry'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { prebuildEvents } from '../tree/prebuildEvents'
import type { SportEventsResponse } from '../wire/types'
import { oneAtATime } from './oneAtATime'
import { withRetries } from './refreshPace'

export interface EventsRequest extends SyncOptions {
  /** Only this sport family or region id. */
  group: string | undefined
}

interface EventsBlockOptions {
  updateInterval: Readonly<Ref<number>>
  /** Gives a normalised answer. */
  load: (request: EventsRequest, vTag: string | undefined) => Promise<SportEventsResponse>
  /** For a list that can be refreshed one sport or region at a time. */
  groups?: {
    /** The whole list is reloaded at this age all the same. */
    wholeUpdateInterval: Readonly<Ref<number>>
    getAll: () => readonly string[]
    getActive: () => string | undefined
    merge: (held: SportEventsResponse, answer: SportEventsResponse, group: string) => SportEventsResponse
  }
}

/** One list of events with its refresh cycle. Its prices are locked whenever they may be gone. */
export function useEventsBlock({ updateInterval, load, groups }: EventsBlockOptions) {
  const settings = useSportlineSettingsStore()
  const storage = useSportEventsStorage()
  const held = shallowRef<SportEventsResponse | null>(null)
  const lastUpdate = new LastUpdateTracker({ events: ({ silent }, group) => refresh({ silent, group }) })
  const { isExpired, hasFailed, renewPrices } = usePriceExpiry(updateInterval, () => lastUpdate.invalidate())
  const requests = useBackgroundRequests({ lastUpdate, updateInterval })

  async function loadAndKeep({ silent, group: wanted }: EventsRequest): Promise<void> {
    // The answer for one group must not unlock the old prices of the others.
    const group = isExpired.value ? undefined : wanted
    const loaded = await load({ silent, group }, held.value?.vtag)
    const answer = await prebuildEvents(loaded, held.value, settings.parseSportlineSettings)
    held.value = group && groups && held.value ? groups.merge(held.value, answer, group) : answer
    lastUpdate.updateGroup('events', group ?? groups?.getAll() ?? [])
    if (!group) lastUpdate.update()
    // A task of its own: this one still has the list to draw.
    Timer.setTimeout(() => void storage.actions.updateDataInStorageByResponse({ response: answer }), 0)
  }

  const refresh: (request: EventsRequest) => Promise<void> = oneAtATime((request) =>
    renewPrices(() => loadAndKeep(request)),
  )

  function planSweep() {
    const isGroupEnough = groups && !lastUpdate.isIntervalElapsed('events', groups.wholeUpdateInterval.value)
    return { silent: true, groups: { events: isGroupEnough ? groups.getActive() : undefined } }
  }

  useSportlineEventsChangesListeners<SportEventsResponse>({
    getResponse: () => held.value,
    setResponse: (response) => (held.value = response),
  }).onInit()
  useSyncState(
    () => requests.syncState(planSweep()),
    computed(() => withRetries(updateInterval.value, isExpired.value)),
  )

  return {
    response: computed(() => (held.value && isExpired.value ? withLockedPrices(held.value) : held.value)),
    hasFailed,
    initialRequests: () => requests.initialRequests(),
    syncBackgroundRequests: () => requests.syncBackgroundRequests(planSweep()),
    setBackgroundUpdateEnabled: (isEnabled: boolean) => requests.setBackgroundUpdateEnabled(isEnabled),
  }
}
