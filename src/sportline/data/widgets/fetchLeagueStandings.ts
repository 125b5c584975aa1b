import {
  getBetlineLeagueStandings,
  getLeagueStandingsByLeagueId,
  type LeagueIdRequest,
  type LeagueStandings,
  type LeagueStandingsRequest,
} from '@/api'
import { getApiClient } from '@/api/client'

/** The table of a league, or of the league in which an event is played. */
export function fetchLeagueStandings(
  options: LeagueIdRequest | LeagueStandingsRequest,
  { silent = false }: { silent?: boolean | undefined } = {},
): Promise<LeagueStandings> {
  const client = getApiClient()
  return 'leagueId' in options
    ? getLeagueStandingsByLeagueId(
        client,
        ({ queries }) => queries.betLine.getLeagueStandingsByLeagueId,
        { options },
        { silent },
      )
    : getBetlineLeagueStandings(client, ({ queries }) => queries.betLine.getLeagueStandings, { options }, { silent })
}
