/*
 * Builds a league's table afresh from its season on each call, so a match counts as soon as the
 * season lists it as ended. Every competitor's record is turned into points and sorted, and the
 * place in that order decides the zone, such as play-off or relegation. The rows are then written
 * out, numbers as strings, in the form that the client reads. Whether a league should have a table
 * is a separate question, which the building of the rows does not ask.
 */
import type { LeagueStanding } from '@/api'
import type { Language, Text } from '../demo.ts'
import type { League } from '../line/catalogue.ts'
import type { Line } from '../line/line.ts'
import { teamOf } from './games.ts'
import { recordOf, seasonOf } from './season.ts'

/**
 * A part of the table with a meaning of its own. The id goes out unchanged, the name in the
 * language asked for.
 */
interface Zone {
  readonly id: string
  readonly name: Text
}

const playOff: Zone = { id: '28', name: { ru: 'Плей-офф', en: 'Play-off' } }
const championsCup: Zone = { id: '1', name: { ru: 'Кубок чемпионов', en: 'Champions’ cup' } }
const qualification: Zone = {
  id: '2',
  name: { ru: 'Квалификация Кубка чемпионов', en: 'Champions’ cup qualification' },
}
const relegationTies: Zone = { id: '8', name: { ru: 'Стыковые матчи', en: 'Relegation play-off' } }
const relegation: Zone = { id: '7', name: { ru: 'Вылет', en: 'Relegation' } }

/**
 * The place counts from 0, unlike the position that is sent.
 */
function zoneOf({ sport, competitors }: League, place: number): Zone | undefined {
  if (sport.family !== 'Soccer') return place < 4 ? playOff : undefined
  const fromTop = [championsCup, championsCup, qualification]
  const fromBottom = [relegation, relegation, relegationTies]
  // With 16 teams, places 0 and 1 are for the cup, 2 for its qualification, 13 for the relegation
  // play-off, 14 and 15 for relegation. An index beyond either list gives undefined, so the middle
  // has no zone. In a very small league the top goes first.
  return fromTop[place] ?? fromBottom[competitors.length - 1 - place]
}

/**
 * Sports scored in sets have no table, nor have those without live scoring.
 */
export function hasTable({ sport }: League): boolean {
  return sport.live?.scoring === 'points' || sport.live?.scoring === 'innings'
}

/** The competitors from the first to the last: by points, then by goal difference. */
function tableOf(line: Line, league: League) {
  // Read once for all rows, so that they rest on the same games.
  const games = seasonOf(line, league)
  return league.competitors
    .map((competitor) => {
      const record = recordOf(competitor, games)
      // Three for a win and one for a draw. A win in a shoot-out is a full win here, as winnerOf
      // counts it.
      return { competitor, ...record, points: 3 * record.wins + record.draws }
    })
    .sort((one, other) => other.points - one.points || other.scored - other.conceded - (one.scored - one.conceded))
}

export function standingsOf(line: Line, league: League, language: Language): LeagueStanding[] {
  const name = league.name[language]
  const year = String(new Date(line.clock.startedAt).getUTCFullYear())
  // Teams level on points and goal difference keep the order in which the league lists them, since
  // the sort is stable.
  return tableOf(line, league).map((row, place) => {
    const zone = zoneOf(league, place)
    // Id and name are set together or are both null.
    const [promotionId, promotionName] = zone ? [zone.id, zone.name[language]] : [null, null]
    return {
      categoryName: league.region.name[language],
      tournamentName: name,
      seasonName: `${name} ${year}`,
      seasonYear: year,
      leagueTableId: String(league.id),
      leagueTableName: name,
      leagueTableRound: String(row.played),
      leagueTableType: 'total',
      sortPositionTotal: String(place + 1),
      matchesTotal: String(row.played),
      winTotal: String(row.wins),
      drawTotal: String(row.draws),
      lossTotal: String(row.losses),
      goalsTotal: `${row.scored}:${row.conceded}`,
      pointsTotal: String(row.points),
      promotionId,
      promotionName,
      promotionIdLive: promotionId,
      promotionNameLive: promotionName,
      team: { ...teamOf(row.competitor, language), sport: league.sport.family },
    }
  })
}
