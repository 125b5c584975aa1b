// What the games of a football league's season add up to.
import type { LeagueStatistics, LeagueTopPlayers, Zazoze24Scorer } from '@/api'
import type { Language, Text } from '../demo.ts'
import type { League } from '../line/catalogue.ts'
import type { LineEvent } from '../line/event.ts'
import type { Line } from '../line/line.ts'
import { footballIncidentsOf, playerOf, shirtIn } from './report.ts'
import { recordOf, seasonOf, winnerOf } from './season.ts'

/**
 * The numbers are places in a game's competitors, 0 for the host; the keys end the names of the
 * figures, as in goals_home.
 */
const scopes = { home: [0], away: [1], overall: [0, 1] }
const playersListed = 10
const defender: Text = { ru: 'Защитник', en: 'Defender' }
const midfielder: Text = { ru: 'Полузащитник', en: 'Midfielder' }
const forward: Text = { ru: 'Нападающий', en: 'Forward' }

const goalsOf = (game: LineEvent) => footballIncidentsOf(game).filter(({ kind }) => kind === 'goal')
const total = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0)

/**
 * Object keys that are whole numbers are listed in ascending order, so counts by shirt come out
 * from the lowest shirt up.
 */
function tally(keys: readonly (string | number)[]): Record<string, number> {
  const counts: Record<string, number> = {}
  for (const key of keys) counts[key] = (counts[key] ?? 0) + 1
  return counts
}

/**
 * With the shirts from 2 to 11, this makes 2 to 5 defenders, 6 to 8 midfielders and 9 to 11
 * forwards.
 */
function positionOf(shirt: number): Text {
  if (shirt <= 5) return defender
  return shirt <= 8 ? midfielder : forward
}

export function figuresOfSeason(line: Line, league: League): LeagueStatistics {
  const games = seasonOf(line, league)
  const sum: Record<string, number> = { matchesCount_overall: games.length }
  const average: Record<string, number> = {}
  for (const [scope, sides] of Object.entries(scopes)) {
    // One list of goals for each game, kept apart because the first goal of each is needed below.
    const goals = games.map((game) => goalsOf(game).filter(({ side }) => sides.includes(side)))
    const scored = goals.flat().length
    // A draw counts in no scope, and a game with a winner counts once in overall.
    const wins = games.filter((game) => sides.some((side) => winnerOf(game) === game.competitors[side])).length
    // Games in which the scope has no goal drop out instead of counting as zero, so the average
    // below is over the others only.
    const firstMinutes = goals.flatMap(([first]) => (first ? Number.parseInt(first.minute, 10) : []))
    sum[`win_${scope}`] = wins
    sum[`goals_${scope}`] = scored
    // Without goals the divisions below would give Infinity or NaN, so these figures are left out.
    // A season without games ends up here too.
    if (scored === 0) continue
    // Ten games with 25 goals make 900 / 25, a goal every 36 minutes.
    sum[`timeToGoal_${scope}`] = (90 * games.length) / scored
    average[`win_${scope}`] = wins / games.length
    average[`goals_${scope}`] = scored / games.length
    average[`firstGoalTime_${scope}`] = total(firstMinutes) / firstMinutes.length
  }
  return {
    sum,
    average,
    overallResults: tally(games.map(({ moment }) => moment.score.join(':'))),
    overallGoals: tally(games.map(({ moment }) => total(moment.score))),
  }
}

export function topPlayersOf(line: Line, league: League, language: Language): LeagueTopPlayers {
  const games = seasonOf(line, league)
  // Goals carry no player; the shirt is worked out from the game's seed, in the same way as in the
  // match report.
  const goals = games.flatMap((game) =>
    goalsOf(game).map((goal) => ({ team: game.competitors[goal.side], shirt: shirtIn(game, goal) })),
  )

  /** Players with the same count share a rank. */
  function best(creditedShirt: (scorer: number) => number): Zazoze24Scorer[] {
    // Counted team by team, since the same shirt number is worn in all of them.
    const players = league.competitors.flatMap((team) => {
      const counts = tally(goals.filter((goal) => goal.team === team).map(({ shirt }) => creditedShirt(shirt)))
      return Object.entries(counts).map(([shirt, value]) => ({
        name: playerOf(team.id, Number(shirt), language).playerName,
        position: positionOf(Number(shirt))[language],
        matchesPlayed: recordOf(team, games).played,
        value,
      }))
    })
    // The sort is stable, so players with equal counts keep the order of the league's teams and
    // then of the shirts.
    const listed = players.sort((one, other) => other.value - one.value).slice(0, playersListed)
    // Counts of 5, 4, 4 and 3 get the ranks 1, 2, 2 and 4: the rank is the first place at which
    // the count occurs.
    return listed.map((player) => ({ ...player, ranking: 1 + listed.findIndex(({ value }) => value === player.value) }))
  }

  // The last pass comes from the shirt before the scorer's.
  return { scorers: best((shirt) => shirt), assists: best((shirt) => (shirt === 2 ? 11 : shirt - 1)) }
}
