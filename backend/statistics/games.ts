// Games as the statistics tell of them.
import type { MatchEventStatistics, MatchScore, MatchStatisticsEventData } from '@/api'
import type { Language } from '../demo.ts'
import type { Competitor } from '../line/catalogue.ts'
import type { LineEvent } from '../line/event.ts'
import type { Line } from '../line/line.ts'
import type { Score } from '../line/script.ts'
import { logoOf } from '../line/wire.ts'
import { earlierMeetingsOf, recordOf, seasonOf, sideOf, winnerOf } from './season.ts'

/**
 * A side number is the index here: sideOf gives 0 for the host and 1 for the guest, so HOME has to
 * stay first.
 */
export const sideNames = ['HOME', 'AWAY'] as const
const lastGamesShown = 5

/**
 * Used for the head of a game as well as for table rows and cup ties, so a team looks the same in
 * each. A missing logo becomes null.
 */
export function teamOf(competitor: Competitor, language: Language) {
  const logo = logoOf(competitor, language) ?? null
  return { id: String(competitor.id), name: competitor.name[language], logo, country: null }
}

/** What every record of a game begins with. */
export function headOf(game: LineEvent, language: Language) {
  return {
    id: String(game.id),
    matchDate: Math.round(game.startsAt),
    teams: game.competitors.map((one) => ({ ...teamOf(one, language), type: sideNames[sideOf(game, one)] })),
  }
}

/** The single sets or periods, then the totals; "OT" is the whole score after the overtime. */
export function scoresOf({ league, script: { regular, final } }: LineEvent): MatchScore[] {
  // Gives a list of one record or of none, so that spreading a score that does not exist adds
  // nothing to the result.
  const named = (type: string, score: Score | undefined) => (score ? [{ type, value: score.join(':') }] : [])
  // Numbers the parts from 1, as in Period1 and Period2. Only regular time is listed here; an
  // overtime shows up as the total "OT".
  const each = (type: string) => regular.periods.flatMap((score, index) => named(`${type}${index + 1}`, score))
  // Sports played in sets leave here, before the half-time, full-time and overtime totals.
  if (league.sport.live?.scoring === 'sets') return [...each('Set'), ...named('Sets', final.score)]
  return [
    ...each('Period'),
    ...named('HT', regular.periods.length === 2 ? regular.periods[0] : undefined),
    ...named('FT', regular.score),
    ...named('OT', final.periods.length > regular.periods.length ? final.score : undefined),
    ...named('AP', final.penalties),
  ]
}

export function pastMatchOf(game: LineEvent, language: Language): MatchStatisticsEventData {
  // A shoot-out decides this but not resultScore: a 1:1 with penalties of 4:3 names HOME as winner
  // and still reads 1:1.
  const winner = winnerOf(game)
  return {
    ...headOf(game, language),
    tournamentName: game.league.name[language],
    gameScore: null,
    resultScore: game.moment.score.join(':'),
    resultScores: scoresOf(game),
    winner: winner ? sideNames[sideOf(game, winner)] : 'DRAW',
    status: game.moment.penalties ? '120' : '100',
  }
}

/** What was known of host and guest before the kick-off. */
export function previewOf(line: Line, event: LineEvent, language: Language): MatchEventStatistics {
  // The strict comparison leaves out the event itself, also once it has ended and joined the
  // season. The order stays latest first, which the cut to the last games relies on.
  const before = seasonOf(line, event.league).filter(({ kickoff }) => kickoff < event.kickoff)
  // The earlier seasons always add their games, so this list is never empty. The first year below
  // needs that, as the minimum of nothing is Infinity and gives no valid year.
  const meetings = [
    ...before.filter(({ competitors }) => competitors.every((one) => event.competitors.includes(one))),
    ...earlierMeetingsOf(line, event),
  ]
  // One record for each side in the order of this event, whoever was host in the older meetings.
  const records = event.competitors.map((one) => recordOf(one, meetings))
  // Filtering by team comes before the cut, else five games of the whole league would be taken.
  const [homeMatches = [], awayMatches = []] = event.competitors.map((one) =>
    before
      .filter(({ competitors }) => competitors.includes(one))
      .slice(0, lastGamesShown)
      .map((game) => pastMatchOf(game, language)),
  )
  return {
    ...headOf(event, language),
    family: event.league.sport.family,
    joinMatches: meetings.map((game) => pastMatchOf(game, language)),
    homeMatches,
    awayMatches,
    zazoze24Head2Head: {
      firstMatchYear: new Date(Math.min(...meetings.map(({ startsAt }) => startsAt))).getUTCFullYear(),
      total: meetings.length,
      draws: meetings.filter((game) => !winnerOf(game)).length,
      wins: records.map(({ wins }) => wins),
      goals: records.map(({ scored }) => scored),
    },
  }
}
