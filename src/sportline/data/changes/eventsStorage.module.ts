import { SlipEntryStatus } from '@/api'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { AppBusEvent, useEventsBus, type RunnerKey } from '@/core/bus'
import { SportEventStatus } from '../records/enums'
import type { Market, Runner } from '../records/types'
import { useSportlineCacheStorage, type CachedSportEvent, type StorageUpdate } from './cacheStorage.store'
import { useSportlineGlobalEventsStore } from './globalEvents.store'

/** A runner of the slip, as the line cache knows it. */
export interface WatchedRunner {
  key: RunnerKey
  event: CachedSportEvent
  market: Market
  runner: Runner
}

const marketStatusOf = {
  [SportEventStatus.Open]: null,
  [SportEventStatus.Suspended]: SlipEntryStatus.SUSPENDED,
  [SportEventStatus.Closed]: SlipEntryStatus.CLOSED,
}

function findInCache(key: RunnerKey): WatchedRunner | undefined {
  const cache = useSportlineCacheStorage()
  const event = cache.getSportEventCache(key.event).value?.sportEvent
  const market = cache.getMarketCache(key.event).value?.markets.markets.find(({ id }) => id === String(key.market))
  const runner = market?.runners.find(({ id }) => id === String(key.runner))
  return event && market && runner && { key, event, market, runner }
}

class SportEventsStorageActions extends BaseModuleActions {
  /** Takes every answer that a store receives: it fills the line cache, and tells the slip what became of its runners. */
  async updateDataInStorageByResponse({ response }: StorageUpdate): Promise<void> {
    const cache = useSportlineCacheStorage()
    try {
      if (!response) return
      // The store that brought the answer finishes with it before the slip reacts.
      await this.promise
      const watched = this.prepareBroadcastList()
      cache.updateDataInStorageByResponse({ response })
      this.checkBroadcastChanges(watched)
    } finally {
      cache.clearInvalidCache()
    }
  }

  prepareBroadcastList(): WatchedRunner[] {
    return useSportlineGlobalEventsStore().broadcastEventInfoSubscriptions.flatMap(({ key }) => findInCache(key) ?? [])
  }

  /** A runner that the new answer does not hold has not changed: lists bring only a few markets of an event. */
  checkBroadcastChanges(watched: readonly WatchedRunner[]): void {
    const pairs = watched.map(({ key, runner }) => ({ key, before: runner, now: findInCache(key)?.runner ?? runner }))
    const statuses = pairs
      .filter(({ before, now }) => before.status !== now.status)
      .map(({ key, now }) => ({ ...key, marketStatus: marketStatusOf[now.status] }))
    const odds = pairs
      .filter(({ before, now }) => before.price !== now.price)
      .map(({ key, now }) => ({ ...key, odds: now.price }))

    const bus = useEventsBus()
    if (statuses.length > 0) bus.emit(AppBusEvent.SPORT_EVENTS_STATUS_CHANGED, { events: statuses, source: 'line' })
    if (odds.length > 0) bus.emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events: odds, source: 'line' })
  }
}

const sportEventsStorageModule = createStoreModule(
  {
    state: BaseModuleState,
    getters: BaseModuleGetters,
    mutations: BaseModuleMutations,
    actions: SportEventsStorageActions,
  },
  'sport-events-storage',
)

export type SportEventsStorageContext = ContextOf<typeof sportEventsStorageModule>

export function getSportEventsStorageModule() {
  return sportEventsStorageModule
}

export function useSportEventsStorage(): SportEventsStorageContext {
  return useStoreModule(getSportEventsStorageModule)
}
