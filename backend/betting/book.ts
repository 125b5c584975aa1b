import { clearInterval, setInterval } from 'node:timers'
import { Refusal } from '../answer.ts'
import { rewardBet } from '../bonuses/rewards.ts'
import type { Customer, OpenBetRecipe } from '../customers.ts'
import type { Text } from '../demo.ts'
import type { RunnerResult } from '../line/event.ts'
import type { Setting } from '../setting.ts'
import { legOf, verdictOf, type Bet, type Leg, type Settlement } from './bet.ts'
import { Delays } from './delays.ts'
import { freebetsOfBonuses, usualTerms, type Freebet, type FreebetTerms } from './freebets.ts'
import { combinedOdds, sumOfAmounts } from './money.ts'
import { pastBets, type PastBet } from './past.ts'

export interface BetRefusal {
  readonly code: string
  readonly text: string | Text
}

export type NewBet = Pick<Bet, 'type' | 'systemSize' | 'legs' | 'stake' | 'freebet'>

const notAccepted: BetRefusal = {
  code: 'betting.refused',
  text: { ru: 'Ставка не принята. Попробуйте позже', en: 'The bet was not accepted. Try again later' },
}

/** The one book of bets. Every stake and every pay-out passes through it. */
export class Book {
  /** How many milliseconds a bet or cash-out on a live event waits. */
  liveDelay = 1500
  readonly delays: Delays
  /** What the next bets will be refused with, one each. */
  readonly refusals: BetRefusal[] = []
  private readonly bets = new Map<Customer, Bet[]>()
  private readonly past = new Map<Customer, PastBet[]>()
  private readonly inPlay = new Set<Bet>()
  private readonly freebets = new Map<Customer, Set<Freebet>>()
  private lastBetId = 5_000_000
  private lastFreebetId = 7000
  private watch: NodeJS.Timeout | undefined

  constructor(private readonly world: Setting) {
    this.delays = new Delays(world.now)
  }

  /** A customer's bets, the newest first; those of the recipe are among them. */
  of(customer: Customer): Bet[] {
    const bets = this.pageOf(customer)
    this.settleDue()
    return [...bets].reverse()
  }

  /** What was settled before the back end began. Only the account history tells of it. */
  pastOf(customer: Customer): readonly PastBet[] {
    const past = this.past.get(customer) ?? pastBets(customer, this.world.line)
    this.past.set(customer, past)
    return past
  }

  pendingOf(customer: Customer): Bet[] {
    return this.of(customer).filter(({ settlement }) => !settlement)
  }

  /** The stakes in play. Every login asks for them, so the line is not started for their sake. */
  stakesOf(customer: Customer): number {
    const bets = this.bets.has(customer) ? this.pendingOf(customer) : customer.openBets
    return sumOfAmounts(bets.map(({ stake }) => stake))
  }

  freebetsOf(customer: Customer): Set<Freebet> {
    const known = this.freebets.get(customer)
    if (known) return known
    const fromBonuses = freebetsOfBonuses(customer, this.world.demo).map((terms) => this.createFreebet(terms))
    const freebets = new Set(fromBonuses)
    this.freebets.set(customer, freebets)
    return freebets
  }

  giveFreebet(customer: Customer, terms: FreebetTerms): Freebet {
    const freebet = this.createFreebet(terms)
    this.freebetsOf(customer).add(freebet)
    return freebet
  }

  /** Refuses one bet: of several singles the first. */
  refuseNext(refusal: Partial<BetRefusal> = {}): void {
    this.refusals.push({ ...notAccepted, ...refusal })
  }

  /** Takes the stake and enters a bet that has passed every check. */
  accept(customer: Customer, bet: NewBet): Bet {
    const { type, legs, stake, freebet } = bet
    const allowsCashOut = !freebet && type !== 'SYSTEM' && legs.every(({ event }) => !event.isOutright)
    const entered = this.enter(customer, { ...bet, allowsCashOut, acceptedAt: this.world.now() })
    if (freebet) this.freebetsOf(customer).delete(freebet)
    else {
      this.world.customers.changeBalance(customer, -stake, this.world.now())
      rewardBet(this.world, entered)
    }
    return entered
  }

  /** Settles a bet now, as if all its undecided legs had ended so. */
  settle(betId: number, result: RunnerResult): void {
    const bet = [...this.inPlay].find(({ id }) => id === betId)
    if (!bet) throw new Refusal('BET_MISSING', `No bet ${betId} is in play.`)
    for (const leg of bet.legs) leg.result ??= result
    this.settleDue()
  }

  cashOut(bet: Bet, amount: number): void {
    this.pay(bet, { outcome: 'CASHED_OUT', payout: amount })
  }

  close(): void {
    clearInterval(this.watch)
  }

  private settleDue(): void {
    for (const bet of this.inPlay) {
      for (const leg of bet.legs) leg.result ??= leg.event.resultOf(leg.market, leg.runner)
      const verdict = bet.legs.some(({ result }) => result) ? verdictOf(bet) : undefined
      if (verdict) this.pay(bet, verdict)
    }
  }

  private pay(bet: Bet, { outcome, payout }: Omit<Settlement, 'at'>): void {
    const { customer, freebet } = bet
    const at = this.world.now()
    this.inPlay.delete(bet)
    bet.settlement = { outcome, payout, at }
    if (freebet && outcome === 'RETURN') this.freebetsOf(customer).add(freebet)
    if (payout > 0) this.world.customers.changeBalance(customer, payout, at)
  }

  private enter(customer: Customer, terms: NewBet & Pick<Bet, 'allowsCashOut' | 'acceptedAt'>): Bet {
    const page = this.pageOf(customer)
    const odds = combinedOdds(terms.legs, terms.systemSize)
    const bet = { ...terms, id: ++this.lastBetId, customer, odds, settlement: undefined }
    page.push(bet)
    this.inPlay.add(bet)
    // A win is paid and pushed also when nobody asks.
    this.watch ??= setInterval(() => this.settleDue(), 1000).unref()
    this.world.line.onControl = () => this.settleDue()
    return bet
  }

  private pageOf(customer: Customer): Bet[] {
    const known = this.bets.get(customer)
    if (known) return known
    const page: Bet[] = []
    this.bets.set(customer, page)
    customer.openBets.forEach((recipe, index, { length }) => this.enterRecipe(customer, recipe, length - index))
    return page
  }

  /** The balance of a ready-made customer is what these stakes have left. */
  private enterRecipe(customer: Customer, recipe: OpenBetRecipe, minutesAgo: number): void {
    const { line } = this.world
    const offers = line.selections(recipe.line).flatMap(({ runner }) => line.offer(runner) ?? [])
    // A league's last event, because people and tests play with the first.
    const legs = recipe.leagues.flatMap((leagueId): Leg[] => {
      const offer = offers.filter(({ event }) => event.league.id === leagueId).at(-1)
      return offer ? [legOf(offer)] : []
    })
    // A very small line may have nothing live in a league.
    if (legs.length < recipe.leagues.length) return
    this.enter(customer, {
      type: recipe.betType,
      systemSize: recipe.system ? Number.parseInt(recipe.system) : undefined,
      legs,
      stake: recipe.stake,
      freebet: undefined,
      allowsCashOut: recipe.isEnabledForCashout,
      acceptedAt: this.world.now() - minutesAgo * 60_000,
    })
  }

  private createFreebet(terms: FreebetTerms): Freebet {
    return { ...usualTerms, ...terms, id: ++this.lastFreebetId }
  }
}
