// The past of a league. Its games are events like those of the line, only long over and never offered.
import { keptFor } from '../area.ts'
import type { Competitor, League } from '../line/catalogue.ts'
import { LineEvent } from '../line/event.ts'
import type { Line } from '../line/line.ts'
import type { Side } from '../line/script.ts'
import { numberFor } from '../random.ts'

export const week = 7 * 24 * 3_600_000
const earlierSeasons = 4

const openingRounds = keptFor((_line: Line) => new Map<League, LineEvent[]>())

export function pastGame(line: Line, league: League, competitors: readonly Competitor[], weeksAgo: number): LineEvent {
  const seed = numberFor(`${league.id} ${competitors.map(({ id }) => id).join(' ')} ${weeksAgo}`, 2 ** 31)
  const kickoff = line.clock.startedAt - weeksAgo * week
  return new LineEvent({ id: seed, seed, league, competitors, outright: undefined, kickoff }, line.clock)
}

/** Everybody has met everybody once, a round a week: the first competitor stays put and the others turn. */
function playOpeningRounds(line: Line, league: League): LineEvent[] {
  const [first, others] = [league.competitors.slice(0, 1), league.competitors.slice(1)]
  return others.flatMap((_, round) => {
    const circle = [...first, ...others.slice(round), ...others.slice(0, round)]
    return circle.slice(0, circle.length / 2).map((one, place) => {
      const pair = [one, ...circle.slice(-place - 1).slice(0, 1)]
      return pastGame(line, league, round % 2 ? pair.reverse() : pair, round + 1)
    })
  })
}

/** The games of this season that are over, the latest first. */
export function seasonOf(line: Line, league: League): LineEvent[] {
  const played = openingRounds(line).get(league) ?? playOpeningRounds(line, league)
  openingRounds(line).set(league, played)
  const ended = line.endedEvents.filter((event) => event.league === league && !event.isOutright)
  return [...ended, ...played].sort((one, other) => other.kickoff - one.kickoff)
}

/** The meetings of an event's two sides in the seasons before this one, the latest first. */
export function earlierMeetingsOf(line: Line, { league, competitors }: LineEvent): LineEvent[] {
  const pair = [...competitors].sort((one, other) => one.id - other.id)
  return Array.from({ length: earlierSeasons }, (_, season) =>
    pastGame(line, league, season % 2 ? [...pair].reverse() : pair, 43 * (season + 1)),
  )
}

export function sideOf({ competitors }: LineEvent, competitor: Competitor): Side {
  return competitors[0] === competitor ? 0 : 1
}

/** A shoot-out counts; nothing for a draw. */
export function winnerOf({ moment, competitors }: LineEvent): Competitor | undefined {
  const [host, guest] = moment.penalties ?? moment.score
  return host === guest ? undefined : competitors[host > guest ? 0 : 1]
}

/** How a competitor did in those of the games in which it played. */
export function recordOf(competitor: Competitor, games: readonly LineEvent[]) {
  const own = games.filter(({ competitors }) => competitors.includes(competitor))
  const wins = own.filter((game) => winnerOf(game) === competitor).length
  const draws = own.filter((game) => !winnerOf(game)).length
  let scored = 0
  let conceded = 0
  for (const game of own) {
    const side = sideOf(game, competitor)
    scored += game.moment.score[side]
    conceded += game.moment.score[side === 0 ? 1 : 0]
  }
  return { played: own.length, wins, draws, losses: own.length - wins - draws, scored, conceded }
}
