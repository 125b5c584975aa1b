import type { StandingsSeason, StandingsTournament, TeamStanding } from './buildStandingsTournament'

export type StandingsTeams = readonly { id: string | null }[]

const mostRowsKeptWhole = 6

/** The ids of an event's host and guest. */
export function getTeamsIds(teams: StandingsTeams = []): Set<string> {
  return new Set(teams.length < 2 ? [] : teams.slice(0, 2).flatMap(({ id }) => id || []))
}

export function isOfTeams({ team }: TeamStanding, teamsIds: ReadonlySet<string>): boolean {
  return !!team?.id && teamsIds.has(team.id)
}

/** The first group with one of the teams, cut to three rows around each of them. */
export function reduceSeasonToTeams(season: StandingsSeason, teamsIds: ReadonlySet<string>): StandingsSeason {
  const group = season.groups.find(({ teams }) => teams.some((row) => isOfTeams(row, teamsIds)))
  if (!group) return { ...season, groups: [] }
  const rows = group.teams
  if (rows.length <= mostRowsKeptWhole) return { ...season, groups: [group] }

  // The first and the last row have both their neighbours on one side.
  const middles = rows.flatMap((row, index) =>
    isOfTeams(row, teamsIds) ? Math.min(Math.max(index, 1), rows.length - 2) : [],
  )
  const teams = rows.filter((_, index) => middles.some((middle) => Math.abs(index - middle) <= 1))
  return { ...season, groups: [{ ...group, teams }] }
}

function getFirstAndLastTeamIds({ groups }: StandingsSeason): Set<string> {
  const ids = groups.flatMap(({ teams }) => teams).flatMap(({ team }) => team?.id || [])
  return new Set([...ids.slice(0, 1), ...ids.slice(-1)])
}

/** What a folded table shows: the rows around the event's two teams, else the top and the bottom of the league. */
export function foldTournament(
  tournament: StandingsTournament,
  teamsIds: ReadonlySet<string>,
): StandingsTournament | undefined {
  const seasons = tournament.seasons
    .map((season) => reduceSeasonToTeams(season, teamsIds.size === 2 ? teamsIds : getFirstAndLastTeamIds(season)))
    .filter(({ groups }) => groups.length > 0)
  return seasons.length > 0 ? { seasons } : undefined
}
