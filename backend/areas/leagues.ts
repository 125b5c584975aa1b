/*
 * Answers what the client asks about one league: its names and season dates, and its figures, top
 * players and playoff. Each query finds the league by the id in the input. The general data come
 * for any league, while the statistics go through `leagueWith`, which refuses a league that does
 * not have the kind asked for.
 */
import type { LeagueData, LeagueIdRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import type { League } from '../line/catalogue.ts'
import { figuresOfSeason, topPlayersOf } from '../statistics/leagueFigures.ts'
import { playoffOf } from '../statistics/playoff.ts'
import { week } from '../statistics/season.ts'
import { hasTable } from '../statistics/standings.ts'

type LeagueCall = Call<LeagueIdRequest>

const findLeague = ({ input, world }: LeagueCall) => world.line.leagues.find(({ id }) => id === input.leagueId)
const isFootball = ({ sport }: League) => sport.family === 'Soccer'

/**
 * An unknown id and a league without these statistics end in the same refusal, so callers always
 * get a league they can use.
 */
function leagueWith(hasStatistics: (league: League) => boolean, call: LeagueCall): League {
  const league = findLeague(call)
  if (league && hasStatistics(league)) return league
  throw new Refusal('UNKNOWN_EVENT_ID', { ru: 'Для лиги нет статистики', en: 'The league has no statistics' })
}

export default {
  queries: {
    'betLine.getLeagueData': (call: LeagueCall): LeagueData | null => {
      const league = findLeague(call)
      // Here an unknown league is an answer of null, not a refusal.
      if (!league) return null
      // The dates hang on the clock's start and not on the present moment, so the season does not
      // slide along as time passes.
      const { startedAt } = call.world.line.clock
      // The opening rounds took a week each, and the return games are still to come.
      const halfSeason = league.competitors.length * week
      // With 16 competitors, half a season is 16 weeks: the season starts 16 weeks before
      // `startedAt` and ends 20 weeks after it.
      return {
        sport: league.sport.name[call.language],
        name: league.name[call.language],
        country: { name: league.region.name[call.language], iso: league.region.family, logo: null },
        currentSeasonStart: startedAt - halfSeason,
        currentSeasonEnd: startedAt + halfSeason + 4 * week,
        currentSeasonYear: String(new Date(startedAt).getUTCFullYear()),
        logoUrl: null,
        background: null,
      }
    },

    'betLine.getLeagueStatisticsByLeagueId': (call: LeagueCall) =>
      figuresOfSeason(call.world.line, leagueWith(isFootball, call)),

    'betLine.getLeagueTopPlayersByLeagueId': (call: LeagueCall) =>
      topPlayersOf(call.world.line, leagueWith(isFootball, call), call.language),

    'betLine.getLeaguePlayoffByLeagueId': (call: LeagueCall) =>
      playoffOf(call.world.line, leagueWith(hasTable, call), call.language),
  },
} satisfies Area
