// The cup that a league played before this season: ties of two games, and a final of one.
import type { LeaguePlayoff, LeaguePlayoffRound } from '@/api'
import type { Language, Text } from '../demo.ts'
import type { Competitor, League } from '../line/catalogue.ts'
import type { Line } from '../line/line.ts'
import { pastMatchOf, teamOf } from './games.ts'
import { pastGame, recordOf } from './season.ts'

const cup: Text = { ru: 'Кубок лиги', en: 'League cup' }
/**
 * From the widest round to the final. Each has half the ties of the one before, so that its
 * winners exactly fill the next.
 */
const stages: readonly { ties: number; name: Text }[] = [
  { ties: 8, name: { ru: '1/8 финала', en: 'Round of 16' } },
  { ties: 4, name: { ru: 'Четвертьфинал', en: 'Quarter-finals' } },
  { ties: 2, name: { ru: 'Полуфинал', en: 'Semi-finals' } },
  { ties: 1, name: { ru: 'Финал', en: 'Final' } },
]
const finalWeeksAgo = 30

/** Level on goals, the side that is named first goes through. */
function playTie(line: Line, league: League, pair: readonly Competitor[], tiesInRound: number) {
  // The final lies 30 weeks back, the semi-finals start 32 back, then 34 and 36. Two weeks a round
  // leave room for both legs.
  const weeksAgo = finalWeeksAgo + 2 * Math.log2(tiesInRound)
  // The second leg swaps host and guest. It reverses a copy, because the goals below are listed in
  // the order of the pair.
  const legs = tiesInRound === 1 ? [pair] : [pair, [...pair].reverse()]
  // The first leg is the older one: in a semi-final 32 weeks ago, then 31.
  const games = legs.map((sides, leg) => pastGame(line, league, sides, weeksAgo - leg))
  // Added up by competitor over both legs, whichever side it played on. Penalties do not count.
  const goals = pair.map((one) => recordOf(one, games).scored)
  // indexOf finds the first of equal totals, which settles a level tie.
  return { pair, games, goals, winner: pair[goals.indexOf(Math.max(...goals))] }
}

export function playoffOf(line: Line, league: League, language: Language): LeaguePlayoff {
  let left = league.competitors
  const rounds: LeaguePlayoffRound[] = []
  // A league too small for a round starts with a later one: ten teams begin with the
  // quarter-finals, and the last two of the list stay out.
  for (const { ties, name } of stages.filter((stage) => 2 * stage.ties <= league.competitors.length)) {
    // Neighbours in the list meet: first and second, third and fourth.
    const pairs = Array.from({ length: ties }, (_, tie) => left.slice(2 * tie, 2 * tie + 2))
    const played = pairs.map((pair) => playTie(line, league, pair, ties))
    // Winners stay in the order of their ties, so the next round pairs the winners of neighbouring
    // ties.
    left = played.flatMap(({ winner }) => winner ?? [])
    rounds.push({
      order: rounds.length + 1,
      description: name[language],
      blocks: played.map(({ pair, games, goals, winner }, index) => ({
        blockId: `${league.id}-${ties}-${index + 1}`,
        blockName: name[language],
        order: index + 1,
        matchesInRound: games.length,
        result: goals.join(':'),
        matches: games.map((game) => pastMatchOf(game, language)),
        participants: pair.map((one) => ({
          winner: one === winner,
          team: { ...teamOf(one, language), sport: league.sport.family },
        })),
      })),
    })
  }
  return { id: String(league.id), name: cup[language], currentCupRound: String(rounds.length), rounds }
}
