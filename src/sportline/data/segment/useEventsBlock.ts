import { useSyncState } from '@/core/app/stores/modules'
import type { Ref } from 'vue'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { usePriceList } from '../refresh/usePriceList'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { prebuildEvents } from '../tree/prebuildEvents'
import type { EventsOrChangesResponse, SportEventsResponse } from '../wire/types'
import { oneAtATime } from './oneAtATime'

export interface EventsRequest extends SyncOptions {
  /** Only this sport family or region id. */
  group: string | undefined
}

interface EventsBlockOptions {
  updateInterval: Readonly<Ref<number>>
  load: (request: EventsRequest, vTag: string | undefined) => Promise<EventsOrChangesResponse>
  /** For a list that can be refreshed one sport or region at a time. */
  groups?: {
    /** The whole list is reloaded at this age all the same. */
    wholeUpdateInterval: Readonly<Ref<number>>
    getAll: () => readonly string[]
    getActive: () => string | undefined
    merge: (held: SportEventsResponse, answer: SportEventsResponse, group: string) => SportEventsResponse
  }
}

/** One list of events with its refresh cycle. */
export function useEventsBlock({ updateInterval, load, groups }: EventsBlockOptions) {
  const settings = useSportlineSettingsStore()
  const lastUpdate = new LastUpdateTracker({ events: ({ silent }, group) => loadInTurn({ silent, group }) })
  const list = usePriceList({
    updateInterval,
    // Not in turn: the load before it may be the one that gets no answer.
    refresh: () => requests.isBackgroundUpdateEnabled.value && loadEvents({ silent: true, group: undefined }),
    lastUpdate,
    prepare: (answer, held) => prebuildEvents(answer, held, settings.parseSportlineSettings),
  })
  const requests = useBackgroundRequests({ lastUpdate, updateInterval })

  async function loadEvents({ silent, group: wanted }: EventsRequest): Promise<void> {
    // The answer for one group must not unlock the old prices of the others.
    const group = list.isExpired.value ? undefined : wanted
    const isTaken = await list.load((vTag) => load({ silent, group }, vTag), {
      merge: group && groups ? (held, answer) => groups.merge(held, answer, group) : undefined,
    })
    if (isTaken) lastUpdate.updateGroup('events', group ?? groups?.getAll() ?? [])
  }

  const loadInTurn = oneAtATime(loadEvents)

  function planSweep() {
    const isGroupEnough = groups && !lastUpdate.isIntervalElapsed('events', groups.wholeUpdateInterval.value)
    return { silent: true, groups: { events: isGroupEnough ? groups.getActive() : undefined } }
  }

  function refresh(): Promise<void> {
    return requests.syncState(planSweep())
  }

  useSyncState(refresh, updateInterval)

  return {
    response: list.response,
    hasFailed: list.hasFailed,
    initialRequests: () => requests.initialRequests(),
    syncBackgroundRequests: () => requests.syncBackgroundRequests(planSweep()),
    setBackgroundUpdateEnabled: (isEnabled: boolean) => requests.setBackgroundUpdateEnabled(isEnabled),
  }
}
