import type {
  GetSportsResponse,
  LeagueResponse,
  RegionResponse,
  SportEventResponse,
  SportResponse,
} from '../wire/types'

/** The leagues of these events that the sports list lacks, with the number of their events. */
export function findMissingLeagues(
  sports: GetSportsResponse,
  events: readonly SportEventResponse[],
): readonly LeagueResponse[] {
  const known = new Set(sports.flatMap(({ regions }) => regions.flatMap(({ leagues }) => leagues.map(({ id }) => id))))
  const missing = new Map<number, LeagueResponse>()
  for (const { league } of events) {
    if (known.has(league.id)) continue
    const inplay = missing.get(league.id)?.inplay ?? 0
    missing.set(league.id, { ...(league as LeagueResponse), inplay: inplay + 1 })
  }
  return [...missing.values()]
}

/** Changes the record of that id, which is appended first when the list has none. */
function changeOrAdd<Item extends { id: number }>(list: readonly Item[], item: Item, change: (item: Item) => Item) {
  const complete = list.some(({ id }) => id === item.id) ? list : [...list, item]
  return complete.map((one) => (one.id === item.id ? change(one) : one))
}

/** Puts a league in its place in the sports list. The events must carry their leagues in full. */
export function addLeague(sports: GetSportsResponse, { sport, region, ...league }: LeagueResponse): GetSportsResponse {
  return changeOrAdd(sports, { ...(sport as SportResponse), regions: [] }, (ownSport) => ({
    ...ownSport,
    regions: changeOrAdd(ownSport.regions, { ...(region as RegionResponse), leagues: [] }, (ownRegion) => ({
      ...ownRegion,
      leagues: [...ownRegion.leagues, league],
    })),
  }))
}
