// What is expected of a final score. A result is a forecast too, a certain one, so prices and settlement cannot disagree.
import type { SetsRules, Sport } from './catalogue.ts'
import { addTo, type Score, type Side } from './script.ts'

/** Each member is a chance from 0 to 1. */
export interface Forecast {
  leadAbove(line: number): number
  totalAbove(line: number): number
  sideAbove(side: Side, line: number): number
  exactly(score: Score): number
  readonly evenTotal: number
}

interface Ending {
  readonly score: Score
  readonly chance: number
}

/** Close enough to the normal distribution for made-up odds. */
function normalBelow(deviations: number): number {
  return 1 / (1 + Math.exp(-1.702 * deviations))
}

export function winChance({ odds }: Sport, lead: number): number {
  return normalBelow(lead / odds.deviation)
}

/** The host's chance to win one point; many points make a small edge a large one. */
export function pointChance(sport: Sport, { pointsToWinSet }: SetsRules, lead: number): number {
  return 0.5 + (0.6 * (winChance(sport, lead) - 0.5)) / Math.sqrt(pointsToWinSet)
}

export function forecastOfEndings(endings: readonly Ending[]): Forecast {
  const chanceThat = (holds: (score: Score) => boolean) =>
    endings.reduce((sum, { score, chance }) => (holds(score) ? sum + chance : sum), 0)
  return {
    leadAbove: (line) => chanceThat(([host, guest]) => host - guest > line),
    totalAbove: (line) => chanceThat(([host, guest]) => host + guest > line),
    sideAbove: (side, line) => chanceThat((score) => score[side] > line),
    exactly: (wanted) => chanceThat(([host, guest]) => host === wanted[0] && guest === wanted[1]),
    evenTotal: chanceThat(([host, guest]) => (host + guest) % 2 === 0),
  }
}

export function certain(score: Score): Forecast {
  return forecastOfEndings([{ score, chance: 1 }])
}

/** From this score on, while the share `left` of a whole match is still to be played. */
export function forecastOfPoints({ odds }: Sport, lead: number, score: Score, left: number): Forecast {
  const root = Math.sqrt(left)
  const reaches = (has: number, gains: number, deviation: number, line: number) =>
    has > line ? 1 : normalBelow((has + gains * left - line) / (deviation * root))
  const sideAbove = (side: Side, line: number) =>
    reaches(score[side], (odds.total + (side === 0 ? lead : -lead)) / 2, odds.totalDeviation / Math.SQRT2, line)
  const sideHas = (side: Side, points: number) => sideAbove(side, points - 0.5) - sideAbove(side, points + 0.5)
  return {
    leadAbove: (line) => normalBelow((score[0] - score[1] + lead * left - line) / (odds.deviation * root)),
    totalAbove: (line) => reaches(score[0] + score[1], odds.total, odds.totalDeviation, line),
    sideAbove,
    exactly: ([host, guest]) => sideHas(0, host) * sideHas(1, guest),
    evenTotal: 0.5,
  }
}

/** The host's chance to win a set that stands so. */
export function setChance(sport: Sport, rules: SetsRules, lead: number, [host, guest]: Score): number {
  const pointsLeft = Math.max(2, 2 * rules.pointsToWinSet - host - guest)
  const edge = 2 * pointChance(sport, rules, lead) - 1
  return normalBelow((host - guest + edge * pointsLeft) / Math.sqrt(pointsLeft))
}

/** The ways in which a match can end from these sets on, given the host's chance in the next set and in later ones. */
export function endingsInSets(sets: Score, setsToWin: number, next: number, later: number): Ending[] {
  const endings: Ending[] = []
  let undecided: Ending[] = [{ score: sets, chance: 1 }]
  for (let hostChance = next; undecided.length > 0; hostChance = later) {
    // Ways that meet at one score go on as one; the host's sets tell them apart.
    const reached = new Map<number, Ending>()
    for (const before of undecided) {
      if (Math.max(...before.score) >= setsToWin) {
        endings.push(before)
        continue
      }
      for (const side of [0, 1] as const) {
        const score = addTo(before.score, side, 1)
        const chance = before.chance * (side === 0 ? hostChance : 1 - hostChance)
        reached.set(score[0], { score, chance: chance + (reached.get(score[0])?.chance ?? 0) })
      }
    }
    undecided = [...reached.values()]
  }
  return endings
}
