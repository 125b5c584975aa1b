/*
 * Finds the full league, region and sport for an event whose answer may spell a record out once
 * and afterwards give only its id. One instance remembers the records of one walk, so events must
 * be resolved in the order of the answer. The objects handed out are the remembered ones, which
 * lets callers compare them by identity.
 */
import { assertLeagueResponse, assertRegionResponse, assertSportResponse } from '../wire/references'
import type {
  LeagueResponse,
  RegionResponse,
  ResponseReference,
  SportEventResponse,
  SportResponse,
} from '../wire/types'

/** An event with the full records under which it stands. */
export interface ResolvedEventResponse {
  sportEventResponse: SportEventResponse
  leagueResponse: LeagueResponse
  regionResponse: RegionResponse
  sportResponse: SportResponse
}

/**
 * The first full record of an id wins, and a later full copy is ignored. If the assertion throws,
 * nothing is stored, so a later full record can still be taken in.
 */
function getOrSetNew<Full extends ResponseReference>(
  held: Map<number, Full>,
  given: Full | ResponseReference,
  assertFull: (given: Full | ResponseReference) => Full,
): Full {
  const full = held.get(given.id) ?? assertFull(given)
  held.set(given.id, full)
  return full
}

/** The full records met while walking one answer. A reference to a record that was not met yet throws. */
export class SportlineResponseMappings {
  /**
   * One map for each kind, as ids are unique only within a kind: sport 1 and league 1 can both
   * occur.
   */
  private readonly sports = new Map<number, SportResponse>()
  private readonly regions = new Map<number, RegionResponse>()
  private readonly leagues = new Map<number, LeagueResponse>()

  getSportResponseOrSetNew(sport: SportResponse | ResponseReference): SportResponse {
    return getOrSetNew(this.sports, sport, assertSportResponse)
  }

  getRegionResponseOrSetNew(region: RegionResponse | ResponseReference): RegionResponse {
    return getOrSetNew(this.regions, region, assertRegionResponse)
  }

  getLeagueResponseOrSetNew(league: LeagueResponse | ResponseReference): LeagueResponse {
    return getOrSetNew(this.leagues, league, assertLeagueResponse)
  }

  resolve(sportEventResponse: SportEventResponse): ResolvedEventResponse {
    // The league must come first: region and sport are read from the full record, since a bare
    // league reference has neither.
    const leagueResponse = this.getLeagueResponseOrSetNew(sportEventResponse.league)
    return {
      sportEventResponse,
      leagueResponse,
      regionResponse: this.getRegionResponseOrSetNew(leagueResponse.region),
      sportResponse: this.getSportResponseOrSetNew(leagueResponse.sport),
    }
  }
}
