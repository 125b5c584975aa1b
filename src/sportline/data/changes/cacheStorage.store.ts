/*
 * Keeps the latest sports, regions, leagues, events and markets in five separate caches. An answer
 * is brought to one shape, built into a tree and walked from the sport down, and each level hands
 * its cache keys to the next, so that an event's record leads back to its league, region and
 * sport. The markets are held apart from their event, because they are replaced far more often.
 * Nothing expires by itself: old records go when `clearInvalidCache` is called.
 */
import { defineStore } from 'pinia'
import { differIn, isLeagueChanged, isRegionChanged, isSportChanged } from '../records/comparisons'
import type { League, Region, Sport, SportEvent, SportEventMarkets } from '../records/types'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { eventsOfLeague } from '../tree/counters'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import { SportEventsResponseMerger } from '../tree/SportEventsResponseMerger'
import type { LeagueElement, RegionElement, SportElement } from '../tree/types'
import type { EventsOrChangesResponse } from '../wire/types'
import { RecordCache } from './RecordCache'

/**
 * The conditional type is applied to each member of a union separately, whereas a plain `Omit`
 * would keep just the members that all of them share.
 */
type WithoutMarkets<Event> = Event extends SportEvent ? Omit<Event, keyof SportEventMarkets> : never
export type CachedSportEvent = WithoutMarkets<SportEvent>

interface Stamp {
  /** For drawing: it changes whenever the record is replaced. */
  key: string
  /**
   * Milliseconds, taken once for the whole answer that brought the record.
   */
  updated: number
}

// The cache keys of what a record was seen under, for the functions called `get…CacheByKey`.
type InSport = { sportKey: string }
type InRegion = InSport & { regionKey: string }
type InLeague = InRegion & { leagueKey: string }

export type SportCacheRecord = Stamp & { sport: Sport }
/** A region may occur under several sports, and is kept once: its `sportFamily` may be that of another sport. */
export type RegionCacheRecord = Stamp & InSport & { region: Region }
export type LeagueCacheRecord = Stamp & InRegion & { league: League }
export type SportEventCacheRecord = Stamp & InLeague & { sportEvent: CachedSportEvent }
export type MarketCacheRecord = Stamp & InLeague & { sportEventKey: string; markets: SportEventMarkets }

export interface StorageUpdate {
  response?: EventsOrChangesResponse | null | undefined | false
}

/**
 * A difference in one of these replaces an event's record. A new value in another member alone is
 * not taken over: the held record stays as it is, so a member that readers need fresh belongs in
 * this list.
 */
const comparedMembers = [
  'id',
  'type',
  'name',
  'status',
  'kickoff',
  'lastUpdated',
  'matchPhase',
  'hasZeroMargin',
] as const

/**
 * The time makes the key differ between replacements: `a` stored at 5000 gives `a_5000`. This is
 * not the key to look a record up by.
 */
const stamp = (key: string, now: number): Stamp => ({ key: `${key}_${now}`, updated: now })

/**
 * The latest of everything that any answer of the line brought. Stores feed it through `sport-events-storage`, never
 * directly. Its prices may be an hour old: they serve a preview, not a bet.
 */
export const useSportlineCacheStorage = defineStore('sportline-cache-storage', () => {
  const sports = new RecordCache<SportCacheRecord>('sport')
  const regions = new RecordCache<RegionCacheRecord>('region')
  const leagues = new RecordCache<LeagueCacheRecord>('league')
  const events = new RecordCache<SportEventCacheRecord>('sportevent')
  const eventMarkets = new RecordCache<MarketCacheRecord>('sporteventmarkets')

  function takeSport({ key, sport, regions: children }: SportElement, now: number): void {
    const record = { ...stamp(key, now), sport: Object.freeze(sport) }
    // `put` returns the lookup key, such as `sport_1`, whether it took the new record or kept the
    // held one. Either way the id counts as seen, so an unchanged sport also gets a new hour.
    const sportKey = sports.put(sport.id, now, record, (held) => isSportChanged(held.sport, sport))
    for (const child of children) takeRegion(child, { sportKey }, now)
  }

  function takeRegion({ key, region, leagues: children }: RegionElement, place: InSport, now: number): void {
    const record = { ...place, ...stamp(key, now), region: Object.freeze(region) }
    const regionKey = regions.put(region.id, now, record, (held) => isRegionChanged(held.region, region))
    // The sport's key comes from the walk and not from the region's held record, which may have
    // been stored under another sport.
    for (const child of children) takeLeague(child, { ...place, regionKey }, now)
  }

  function takeLeague(element: LeagueElement, place: InRegion, now: number): void {
    const { key, league } = element
    const record = { ...place, ...stamp(key, now), league: Object.freeze(league) }
    const leagueKey = leagues.put(league.id, now, record, (held) => isLeagueChanged(held.league, league))
    for (const { sportEvent } of eventsOfLeague(element)) takeEvent(sportEvent, { ...place, leagueKey }, now)
  }

  function takeEvent(
    { markets, marketGroups, moreCount, ...sportEvent }: SportEvent,
    place: InLeague,
    now: number,
  ): void {
    const { id } = sportEvent
    // Event and markets share one stamp here, but the event's record may be kept while the markets
    // move on, so their `updated` times can drift apart.
    const common = { key: `${id}_${now}`, updated: now, ...place }
    const sportEventKey = events.put(id, now, { sportEvent: Object.freeze(sportEvent), ...common }, (held) =>
      differIn(held.sportEvent, sportEvent, comparedMembers),
    )
    // Markets change with nearly every answer, and are not worth comparing.
    const record = { sportEventKey, markets: Object.freeze({ markets, marketGroups, moreCount }), ...common }
    eventMarkets.put(id, now, record, () => true)
  }

  function updateDataInStorageByResponse({ response }: StorageUpdate): void {
    if (!response) return
    const answer = SportEventsResponseMerger.unknownResponseToSportEventsResponse(response)
    const tree = new SportEventsListBuilder(answer, useSportlineSettingsStore().parseSportlineSettings).build()
    // One time for the whole walk, so that all records of an answer get the same age.
    const now = Date.now()
    for (const sport of tree) takeSport(sport, now)
  }

  /** For an event whose page was left: with all their markets, an evening of visited events would fill the memory. */
  function keepMainMarkets(eventId: string): void {
    // An event that was never stored gives an empty entry, and there is nothing to trim.
    const held = eventMarkets.get(eventId).value
    if (!held) return
    const markets = Object.freeze({
      ...held.markets,
      markets: held.markets.markets.filter(({ isPrimary }) => isPrimary),
    })
    // The old time is passed instead of the present one: trimming is not an answer, and must not
    // lengthen the record's hour.
    eventMarkets.put(eventId, held.updated, { ...held, markets }, () => true)
  }

  function clearInvalidCache(): void {
    // A record seen exactly 3,600,000 ms ago stays, and one millisecond later it goes. Its entry
    // turns to null for whoever still holds it, and a later `get` makes a new entry, so an old one
    // is not filled again.
    for (const cache of [sports, regions, leagues, events, eventMarkets]) cache.dropStale(Date.now())
  }

  return {
    updateDataInStorageByResponse,
    keepMainMarkets,
    clearInvalidCache,
    getSportCache: (id: string | number) => sports.get(id),
    getRegionCache: (id: string | number) => regions.get(id),
    getLeagueCache: (id: string | number) => leagues.get(id),
    getSportEventCache: (id: string | number) => events.get(id),
    getMarketCache: (eventId: string | number) => eventMarkets.get(eventId),
    // The functions by key take what `put` returned, such as the `sportKey` of a record. The
    // prefix is cut off, so `sport_1` gives the same entry as the id 1.
    getSportCacheByKey: (key: string) => sports.getByKey(key),
    getRegionCacheByKey: (key: string) => regions.getByKey(key),
    getLeagueCacheByKey: (key: string) => leagues.getByKey(key),
    getSportEventCacheByKey: (key: string) => events.getByKey(key),
    getMarketCacheByKey: (key: string) => eventMarkets.getByKey(key),
  }
})
