import { useSportlineCacheStorage } from '../changes/cacheStorage.store'
import { SportEventStatus } from '../records/enums'
import type { Market, SportEvent, SportEventPlace } from '../records/types'

export type SportEventDetailsPreview = SportEventPlace & { sportEvent: SportEvent }

/** What earlier answers of the line have told of an event. */
export function findPreview(eventId: string): SportEventDetailsPreview | null {
  const cache = useSportlineCacheStorage()
  const held = cache.getSportEventCache(eventId).value
  if (!held) return null
  const sport = cache.getSportCacheByKey(held.sportKey).value?.sport
  const region = cache.getRegionCacheByKey(held.regionKey).value?.region
  const league = cache.getLeagueCacheByKey(held.leagueKey).value?.league
  if (!sport || !region || !league) return null

  const markets = cache.getMarketCache(eventId).value?.markets ?? { markets: [], marketGroups: [], moreCount: {} }
  // The cache keeps a region once, under whichever sport brought it.
  const { sportFamily } = held.sportEvent.navigationParameters
  return {
    sport,
    region: { ...region, navigationParameters: { ...region.navigationParameters, sportFamily } },
    league: { ...league, navigationParameters: { ...league.navigationParameters, sportFamily } },
    sportEvent: { ...held.sportEvent, ...markets },
  }
}

/** The prices stay readable, and none can be taken. */
export function lockMarkets(markets: readonly Market[]): Market[] {
  const status = SportEventStatus.Suspended
  return markets.map((market) => ({
    ...market,
    status,
    runners: market.runners.map((runner) => ({ ...runner, status })),
  }))
}
