/*
 * Answers questions about a match's past form, its report and its league's table. The three
 * queries that start from an event share findMatch, which either returns an event fit for the
 * question or throws one common refusal, so the builders behind it need no checks of their own.
 * The query by league id skips findMatch and answers an unknown or tableless league with an empty
 * list instead.
 */
import type { LeagueIdRequest, LeagueStandings, MatchStatisticsRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import type { LineEvent } from '../line/event.ts'
import { previewOf } from '../statistics/games.ts'
import { reportOf } from '../statistics/report.ts'
import { hasTable, standingsOf } from '../statistics/standings.ts'

type EventCall = Call<MatchStatisticsRequest>

/**
 * Each caller may add a condition of its own; without one, any match that passes the common test
 * will do.
 */
function findMatch({ input, world }: EventCall, hasStatistics = (_event: LineEvent) => true): LineEvent {
  const event = world.line.find(input.eventId)
  const scoring = event?.league.sport.live?.scoring
  // The event is tested first, since find may come back empty. Outright events, sports without
  // live scoring and those scored in rounds have no statistics.
  if (event && !event.isOutright && scoring && scoring !== 'rounds' && hasStatistics(event)) return event
  throw new Refusal('UNKNOWN_EVENT_ID', { ru: 'Для события нет статистики', en: 'The event has no statistics' })
}

export default {
  queries: {
    'betLine.getMatchStatisticsEvent': (call: EventCall) => previewOf(call.world.line, findMatch(call), call.language),

    'betLine.getMatchStatistics': (call: EventCall) => {
      // A report exists for a finished match only; one still running or yet to start is refused
      // like an unknown one.
      const event = findMatch(call, ({ state }) => state === 'ended')
      return reportOf(event, call.language)
    },

    'betLine.getLeagueStandings': (call: EventCall): LeagueStandings => {
      // Here a league without a table is a refusal, unlike in the query by league id below.
      const { league } = findMatch(call, (event) => hasTable(event.league))
      return { standings: standingsOf(call.world.line, league, call.language) }
    },

    'betLine.getLeagueStandingsByLeagueId': ({ input, world, language }: Call<LeagueIdRequest>): LeagueStandings => {
      const league = world.line.leagues.find(({ id }) => id === input.leagueId)
      return { standings: league && hasTable(league) ? standingsOf(world.line, league, language) : [] }
    },
  },
} satisfies Area
