import { createRandom, shuffle } from '../random.ts'
import type { Competitor, League, SetsRules } from './catalogue.ts'
import { certain, endingsInSets, forecastOfEndings, forecastOfPoints, setChance, type Forecast } from './forecast.ts'
import { chanceOf, isTwoWay, type Market } from './markets.ts'
import { sumOf, type Moment, type Score, type Script } from './script.ts'

export type EventState = 'coming' | 'live' | 'ended'

/** Who plays, and how it stands: all that the chances follow from. */
export interface Contest {
  readonly seed: number
  readonly league: League
  readonly competitors: readonly Competitor[]
  /** By how much the host is expected to lead at the end. */
  readonly lead: number
  readonly markets: readonly Market[]
  /** The whole match, also what is still to come. */
  readonly script: Script
  readonly state: EventState
  readonly second: number
  readonly moment: Moment
  /** The second at which something last happened or another minute of the stage began. */
  readonly changedAt: number
}

/** The chance of each runner of a market as the event stands. Once the market is decided, each is 1 or 0. */
export function chancesOf(event: Contest, market: Market): number[] {
  const { of } = market.template
  if (of === 'field') return chancesInField(event, market)
  if (of === 'chance') return fixedChances(event, market)
  const forecast = isDecided(event, market) ? certain(resultFor(event, market)) : forecastFor(event, market)
  return market.runners.map((runner) => chanceOf(market, runner, forecast))
}

export function isDecided(event: Contest, market: Market): boolean {
  if (event.state !== 'live') return event.state === 'ended'
  const { script, second, moment } = event
  const { stage } = market.template
  if (isAboutFirstGoal(market)) return moment.score[0] + moment.score[1] > 0
  if (stage) return second >= (script.periods[stage - 1]?.to ?? Infinity)
  return !isTwoWay(market) && second >= script.regular.at
}

function isAboutFirstGoal({ template }: Market): boolean {
  return template.selectionTypes.includes('NEITHER')
}

function weightOf({ strength }: Competitor): number {
  return 10 ** (strength / 200)
}

function chancesInField(event: Contest, { id, runners, template: { places = 1 } }: Market): number[] {
  if (event.state === 'ended') {
    // Winner and podium come from one ranking; a second market of one place, like the fastest lap, has its own.
    const isOwnRanking = places === 1 && id !== event.markets[0]?.id
    const ranking = shuffle(event.competitors, createRandom(event.seed + (isOwnRanking ? id : 0)), weightOf)
    return runners.map(({ competitor }) => Number(ranking.slice(0, places).some((one) => one === competitor)))
  }
  const all = event.competitors.reduce((sum, competitor) => sum + weightOf(competitor), 0)
  return event.competitors.map((competitor) => 1 - (1 - weightOf(competitor) / all) ** places)
}

/** Scripts do not know of penalty kicks or century breaks, so the lot decides such markets. */
function fixedChances(event: Contest, market: Market): number[] {
  const chances = market.runners.map(({ template }) => template.chance ?? 0)
  if (!isDecided(event, market)) return chances
  if (isAboutFirstGoal(market)) {
    const [host = 0, guest = 0] = event.script.moments.find(({ score }) => score[0] + score[1] > 0)?.score ?? []
    const tag = host > 0 ? 'HOME' : guest > 0 ? 'AWAY' : 'NEITHER'
    return market.runners.map(({ template }) => Number(template.tags.includes(tag)))
  }
  const [winner] = shuffle(market.runners, createRandom(event.seed + market.id), ({ template }) => template.chance ?? 0)
  return market.runners.map((runner) => Number(runner === winner))
}

/** Handicaps and totals count games or points, but in sports whose totals are as small as a number of sets. */
function countsSets({ league }: Contest, { template }: Market, rules: SetsRules): boolean {
  return ['winner', 'score'].includes(template.of) || league.sport.odds.total < 2 * rules.setsToWin
}

/** What a market counts of a moment. */
function scoreFor(event: Contest, market: Market, { score, periods, penalties }: Moment): Score {
  const { stage, of } = market.template
  const rules = event.league.sport.live
  if (stage) return periods[stage - 1] ?? [0, 0]
  if (rules?.scoring === 'sets' && !countsSets(event, market, rules)) return sumOf(periods)
  if (rules?.scoring === 'rounds' && of === 'total') return [periods.length, 0]
  return penalties ? sumOf([score, penalties]) : score
}

function resultFor(event: Contest, market: Market): Score {
  return scoreFor(event, market, isTwoWay(market) ? event.script.final : event.script.regular)
}

function forecastFor(event: Contest, market: Market): Forecast {
  const { league, lead, moment } = event
  const { sport } = league
  const score = scoreFor(event, market, moment)
  if (sport.live?.scoring !== 'sets' || !countsSets(event, market, sport.live)) {
    const isFight = sport.live?.scoring === 'rounds' && market.template.of === 'winner'
    return forecastOfPoints(sport, lead, score, isFight ? 1 : shareLeft(event, market))
  }

  const rules = sport.live
  const chanceAt = (points: Score) => setChance(sport, rules, lead, points)
  if (market.template.stage) return forecastOfEndings(endingsInSets([0, 0], 1, chanceAt(score), 0))
  const runningSet = moment.periods[score[0] + score[1]] ?? [0, 0]
  return forecastOfEndings(endingsInSets(score, rules.setsToWin, chanceAt(runningSet), chanceAt([0, 0])))
}

/** How much of a whole match is still to be played in what the market is about. */
function shareLeft(event: Contest, { template: { stage } }: Market): number {
  const share = stage ? 1 / countPeriods(event) : 1
  if (event.state === 'coming') return share
  const { script, changedAt } = event
  const { from, to } = (stage ? script.periods[stage - 1] : undefined) ?? { from: 0, to: script.regular.at }
  // The passing time moves the prices once a minute; else all of them would change with every answer.
  return share * Math.min(1, Math.max(0.03, (to - changedAt) / (to - from)))
}

function countPeriods({ league }: Contest): number {
  const rules = league.sport.live
  if (rules?.scoring === 'points') return rules.stages.filter(({ matchPhase }) => matchPhase === 'IN_PLAY').length
  return rules?.scoring === 'innings' ? rules.innings : 1
}
