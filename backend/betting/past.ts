import type { AccountHistoryStatus, BetLine, BetType } from '@/api'
import type { Customer } from '../customers.ts'
import { LineEvent, type RunnerResult } from '../line/event.ts'
import type { Line } from '../line/line.ts'
import { beforeKickoff, momentAt } from '../line/script.ts'
import { createRandom, pick, shuffle, spread } from '../random.ts'
import { legOf, verdictOf, type Bet, type Leg } from './bet.ts'
import { amountAtOdds, combinedOdds } from './money.ts'

type HalfOutcome = 'WIN_HALF' | 'LOSE_HALF'

/** The past also has what the line never brings about: checked bets, and those of which half was returned. */
export interface PastBet extends Bet {
  readonly isChecked: boolean
  readonly half: HalfOutcome | undefined
}

interface BetsRecipe {
  objectType: 'BET'
  statuses: Partial<Record<AccountHistoryStatus, number>>
  /** "90d". */
  within: string
  /** These three are weights. */
  betTypes: Record<BetType, number>
  lines: Record<BetLine, number>
  outcomes: Record<RunnerResult | HalfOutcome, number>
  stake: [least: number, most: number]
}

const hour = 3_600_000
const idsPerCustomer = 1000

/**
 * The same for a customer in every run. Bets in play are not among them: those are the customer's `openBets`. One
 * without a settlement is still being taken, and stays so.
 */
export function pastBets(customer: Customer, line: Line): PastBet[] {
  const recipe = customer.history.find((one): one is BetsRecipe => one.objectType === 'BET')
  if (!recipe) return []
  const random = createRandom(Number(customer.login))
  const settled = spread(recipe.statuses).filter((status) => status.startsWith('BET_CALCULATED'))
  const [least, most] = recipe.stake
  const firstId = 4_000_000 + (Number(customer.login) % 1000) * idsPerCustomer
  const step = least >= 10 ? 10 : 1

  const past = shuffle(settled, random).map((status, index): PastBet => {
    const id = firstId + settled.length - index
    const age = 6 * hour + (parseInt(recipe.within) * 24 - 7) * hour * ((index + 1) / settled.length) ** 2
    const acceptedAt = Math.round(customer.historyUntil - age)
    const type = pick(spread(recipe.betTypes), random)
    const outcome = pick(spread(recipe.outcomes), random)
    const result = outcome === 'WIN_HALF' ? 'WIN' : outcome === 'LOSE_HALF' ? 'LOSE' : outcome

    // One lost leg ends an express; a system of two needs more of them.
    const results: RunnerResult[] = {
      SINGLE: [result],
      EXPRESS: [result === 'LOSE' ? 'WIN' : result, result, result],
      SYSTEM: [result === 'LOSE' ? 'WIN' : result, result, result, result],
    }[type]
    const legs = results.map((legResult, place): Leg => {
      const leg = pastLeg(line, id * 10 + place, acceptedAt, pick(spread(recipe.lines), random), legResult)
      return { ...leg, isBanker: type === 'SYSTEM' && place === 0 }
    })
    const systemSize = type === 'SYSTEM' ? 2 : undefined
    const stake = least + Math.round((random() ** 2 * (most - least)) / step) * step
    const odds = combinedOdds(legs, systemSize)
    const terms = { id, customer, type, systemSize, legs, stake, odds, acceptedAt }
    const bet: Bet = { ...terms, freebet: undefined, allowsCashOut: false, settlement: undefined }

    const isSold = status === 'BET_CALCULATED_CASHOUT'
    const half =
      !isSold && type === 'SINGLE' && (outcome === 'WIN_HALF' || outcome === 'LOSE_HALF') ? outcome : undefined
    const verdict = isSold
      ? { outcome: 'CASHED_OUT' as const, payout: amountAtOdds(stake, 0.9) }
      : half
        ? { outcome: result, payout: amountAtOdds(stake, half === 'WIN_HALF' ? (odds + 1) / 2 : 0.5) }
        : verdictOf(bet)
    const settlement = verdict && { ...verdict, at: acceptedAt + 3 * hour }
    return { ...bet, settlement, half, isChecked: status === 'BET_CALCULATED_CHECKED' }
  })

  // On outrights, because those stay open.
  const offers = line.selections('OUTRIGHT').flatMap(({ runner }) => line.offer(runner) ?? [])
  const beingTaken = offers
    .slice(0, recipe.statuses.BET_PENDING ?? 0)
    .map((offer) => legOf(offer))
    .map((leg, index): PastBet => ({
      id: firstId + settled.length + index + 1,
      customer,
      type: 'SINGLE',
      systemSize: undefined,
      legs: [leg],
      stake: least,
      odds: leg.odds,
      acceptedAt: customer.historyUntil - hour,
      freebet: undefined,
      allowsCashOut: false,
      settlement: undefined,
      half: undefined,
      isChecked: false,
    }))
  return [...beingTaken, ...past]
}

/** A selection in an event that is played for this bet alone, on a runner that has ended as it shall. */
function pastLeg(line: Line, id: number, acceptedAt: number, betline: BetLine, result: RunnerResult): Leg {
  const random = createRandom(id)
  const secondsPlayed = betline === 'LIVE' ? 600 : -3600
  const plan = betline === 'OUTRIGHT' ? planOutright(line, random) : planMatch(line, random)
  const event = new LineEvent({ ...plan, id, seed: id, kickoff: acceptedAt - secondsPlayed * 1000 }, line.clock)
  const choices = event.markets.flatMap((market) => market.runners.map((runner) => ({ market, runner })))
  const shuffled = shuffle(choices, random)
  // Few runners are returned by the score; any is when its market was declared void.
  const choice =
    shuffled.find(({ market, runner }) => event.resultOf(market, runner) === result) ?? pick(choices, random)
  const { score } = betline === 'LIVE' ? momentAt(event.script, secondsPlayed) : beforeKickoff
  return { event, ...choice, odds: Math.round(130 + random() * 170) / 100, isBanker: false, betline, score, result }
}

function planMatch({ leagues }: Line, random: () => number) {
  const playable = leagues.filter(({ withoutMarkets, sport }) => !withoutMarkets && sport.markets.length > 0)
  const league = pick(playable, random)
  return { league, competitors: shuffle(league.competitors, random).slice(0, 2), outright: undefined }
}

/** An earlier season of one that is in the line. */
function planOutright({ events }: Line, random: () => number) {
  const outrights = events.filter(({ isOutright }) => isOutright)
  const { league, competitors, markets } = pick(outrights, random)
  return { league, competitors, outright: markets.slice(-1).map(({ template }) => template) }
}
