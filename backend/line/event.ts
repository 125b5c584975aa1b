import type { Text } from '../demo.ts'
import { createRandom } from '../random.ts'
import { fill, type Competitor, type League, type MarketTemplate } from './catalogue.ts'
import { chancesOf, isDecided, type Contest, type EventState } from './chances.ts'
import type { LineClock } from './clock.ts'
import { createMarkets, isTwoWay, type Market, type Runner } from './markets.ts'
import { play } from './play.ts'
import {
  beforeKickoff,
  momentAt,
  scriptOfResult,
  type Incident,
  type Moment,
  type Score,
  type Script,
} from './script.ts'

export type RunnerStatus = 'open' | 'suspended' | 'closed'
export type RunnerResult = 'WIN' | 'LOSE' | 'RETURN'

export interface Quote {
  readonly runner: Runner
  readonly price: number
  readonly status: RunnerStatus
}

export interface EventPlan {
  readonly id: number
  readonly seed: number
  readonly league: League
  readonly competitors: readonly Competitor[]
  /** The markets of an outright; a match has those of its sport. */
  readonly outright: readonly MarketTemplate[] | undefined
  readonly kickoff: number
}

const margin = 0.06
const secondsBetweenMoves = 20
const secondsHalted = 5
const shownAfterEnd = 10 * 60_000

/** A match or an outright. Its script and markets are only worked out when somebody asks for them. */
export class LineEvent implements Contest {
  readonly id: number
  readonly seed: number
  readonly league: League
  /** Host and guest, or the whole field. */
  readonly competitors: readonly Competitor[]
  readonly isOutright: boolean
  /** By the line's clock; `startsAt` is for clients. */
  kickoff: number
  /** It goes out without its kick-off time, which no client can use. */
  isSpoilt = false
  /** Prices that were set by hand, by runner. */
  readonly fixedPrices = new Map<number, number>()
  /** What was suspended or closed by hand: the event, a market or a runner, by id. */
  readonly barred = new Map<number, RunnerStatus>()
  private readonly templates: readonly MarketTemplate[]
  private endedEarlyAt: number | undefined
  private isRemoved = false
  private knownScript: Script | undefined
  private knownMoment: { second: number; script: Script; moment: Moment } | undefined
  private knownMarkets: readonly Market[] | undefined

  constructor(
    { id, seed, league, competitors, outright, kickoff }: EventPlan,
    private readonly clock: LineClock,
  ) {
    this.id = id
    this.seed = seed
    this.league = league
    this.competitors = competitors
    this.kickoff = kickoff
    this.isOutright = outright !== undefined
    this.templates = outright ?? (league.withoutMarkets ? [] : league.sport.markets)
  }

  /** Host and guest; for an outright its league and what is bet on. */
  get nameParts(): readonly Text[] {
    const market = this.isOutright ? this.templates.at(-1) : undefined
    return market ? [this.league.name, market.name] : this.competitors.map(({ name }) => name)
  }

  get name(): Text {
    const [first = '', second = ''] = this.nameParts
    return fill('{first} - {second}', { first, second })
  }

  /** The kick-off by the world's clock. */
  get startsAt(): number {
    return this.clock.toWorld(this.kickoff)
  }

  get lead(): number {
    const [host, guest] = this.competitors
    const { home, per100 } = this.league.sport.odds
    return home + (per100 * ((host?.strength ?? 0) - (guest?.strength ?? 0))) / 100
  }

  /** Unlike `history` and `incidents`, which tell only what has happened. */
  get script(): Script {
    this.knownScript ??= this.isOutright
      ? scriptOfResult([0, 0])
      : play(this.league.sport, this.lead, createRandom(this.seed))
    return this.knownScript
  }

  get markets(): readonly Market[] {
    this.knownMarkets ??= createMarkets(this.id, this.templates, this.competitors)
    return this.knownMarkets
  }

  /** By the line's clock. */
  get endsAt(): number {
    return this.endedEarlyAt ?? this.kickoff + this.script.final.at * 1000
  }

  get state(): EventState {
    const now = this.clock.now()
    if (now < this.kickoff) return 'coming'
    return now < this.endsAt ? 'live' : 'ended'
  }

  /** The line no longer answers for it. */
  get isMissing(): boolean {
    return this.isRemoved || (this.state === 'ended' && this.clock.now() >= this.endsAt + shownAfterEnd)
  }

  /** Whole seconds since the kick-off. */
  get second(): number {
    return this.state === 'ended' ? this.script.final.at : Math.floor((this.clock.now() - this.kickoff) / 1000)
  }

  get moment(): Moment {
    if (this.state === 'coming') return beforeKickoff
    const { script, second } = this
    if (this.knownMoment?.second !== second || this.knownMoment.script !== script) {
      this.knownMoment = { second, script, moment: momentAt(script, second) }
    }
    return this.knownMoment.moment
  }

  get changedAt(): number {
    const { moment, second } = this
    return Math.max(moment.at, second - ((second - moment.stage.from) % 60))
  }

  get history(): Moment[] {
    const { second } = this
    return this.script.moments.filter(({ at }) => at <= second)
  }

  get incidents(): Incident[] {
    const { second } = this
    return this.script.incidents.filter(({ at }) => at <= second)
  }

  get status(): RunnerStatus {
    if (this.state === 'ended') return 'closed'
    const { halts, at } = this.moment
    return this.barred.get(this.id) ?? (halts && this.second < at + secondsHalted ? 'suspended' : 'open')
  }

  /** Of one market, or of any. */
  hasZeroMargin(market?: Market): boolean {
    return this.league.zeroMargin === true && !this.isOutright && (!market || market === this.markets[0])
  }

  /** The market's own status, whatever the event's is. */
  statusOf(market: Market): RunnerStatus {
    return isDecided(this, market) ? 'closed' : (this.barred.get(market.id) ?? 'open')
  }

  /** The prices of a market, each with the runner's own status. */
  quotesOf(market: Market): Quote[] {
    const chances = chancesOf(this, market)
    const swayed = this.sway(market, chances)
    const payout = this.hasZeroMargin(market) ? 1 : 1 - margin
    return market.runners.map((runner, index) => {
      const chance = chances[index] ?? 0
      const price = Math.round(Math.min(101, Math.max(1.01, payout / (swayed[index] ?? 0))) * 100) / 100
      const isForegone = this.state === 'live' && (chance < 0.002 || chance > 0.99)
      return {
        runner,
        price: this.fixedPrices.get(runner.id) ?? price,
        status: this.barred.get(runner.id) ?? (isForegone ? 'suspended' : 'open'),
      }
    })
  }

  /** What lists show: of each primary kind of market the line that is most evenly matched, unless all are foregone. */
  get mainMarkets(): Market[] {
    const offered = this.markets.filter((market) => market.template.primary && this.statusOf(market) !== 'closed')
    if (this.isOutright) return offered.slice(-1)
    const best = new Map<MarketTemplate, { market: Market; tilt: number }>()
    for (const market of offered) {
      const tilt = market.line === undefined ? 0 : Math.abs((chancesOf(this, market)[0] ?? 0) - 0.5)
      if (tilt < (best.get(market.template)?.tilt ?? 0.49)) best.set(market.template, { market, tilt })
    }
    return [...best.values()].map(({ market }) => market)
  }

  /** Nothing while the market is undecided. */
  resultOf(market: Market, runner: Runner): RunnerResult | undefined {
    if (!isDecided(this, market)) return undefined
    const chances = chancesOf(this, market)
    if (isTwoWay(market) && !chances.includes(1)) return 'RETURN'
    return chances[market.runners.indexOf(runner)] === 1 ? 'WIN' : 'LOSE'
  }

  endNow({ score, isRemoved = false }: { score?: Score | undefined; isRemoved?: boolean }): void {
    this.isRemoved ||= isRemoved
    if (this.state === 'ended') return
    if (score) this.knownScript = scriptOfResult(score)
    this.endedEarlyAt = this.clock.now()
    this.kickoff = Math.min(this.kickoff, this.endedEarlyAt)
  }

  /** Each market leans to one side and back by a few per cent, at seconds of its own. */
  private sway({ id }: Market, chances: readonly number[]): number[] {
    const move = Math.floor(
      ((this.clock.now() - this.clock.startedAt) / 1000 + this.seed + id * 7) / secondsBetweenMoves,
    )
    const random = createRandom(this.seed + id + move * 7919)
    const swayed = chances.map((chance, index) => chance * (1 + (-1) ** (move + index) * (0.005 + 0.025 * random())))
    const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)
    const scale = sum(chances) / (sum(swayed) || 1)
    return swayed.map((chance) => chance * scale)
  }
}
