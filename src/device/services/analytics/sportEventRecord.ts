/**
 * Flattens a visited event into the record that the tag manager and the retargeting adapter
 * receive. Odds come from the main market's runners first, then from the visit's own odds, and end
 * as "" when both are missing.
 */
export interface SportEventVisit {
  eventId: string | number
  home: string
  away: string
  homeShort?: string | null | undefined
  awayShort?: string | null | undefined
  homeLogo?: string | null | undefined
  awayLogo?: string | null | undefined
  scheduled: unknown
  status: unknown
  tournamentName: string
  sport: string
  markets?: readonly VisitedMarket[] | null | undefined
  oddsHome?: unknown
  oddsDraw?: unknown
  oddsAway?: unknown
  language: string
}

interface VisitedMarket {
  isPrimary?: boolean | null | undefined
  runners?: readonly { value?: unknown }[] | null | undefined
}

/** As the trackers want a visited event, with the odds of its main market. */
export function toSportEventRecord(visit: SportEventVisit): Record<string, unknown> {
  // The first primary market counts; without one, or without runners, the list is empty and the
  // fallbacks apply.
  const runners = visit.markets?.find(({ isPrimary }) => isPrimary)?.runners ?? []
  const [home, second, third] = runners.map(({ value }) => value)
  // Runners are read by position. With 1.5 and 2.4 there is no draw, so the second value is the
  // away side's.
  const hasDraw = runners.length > 2
  return {
    match_id: visit.eventId,
    sr_match_id: '',
    team_home_name: visit.home,
    team_home_name_short: visit.homeShort ?? '',
    team_home_logo: visit.homeLogo ?? '',
    team_away_name: visit.away,
    team_away_name_short: visit.awayShort ?? '',
    team_away_logo: visit.awayLogo ?? '',
    scheduled: visit.scheduled,
    status: visit.status,
    tournament_name: visit.tournamentName,
    sport: visit.sport,
    odds_home: home ?? visit.oddsHome ?? '',
    odds_draw: (hasDraw ? second : undefined) ?? visit.oddsDraw ?? '',
    odds_away: (hasDraw ? third : second) ?? visit.oddsAway ?? '',
    language: visit.language,
  }
}
