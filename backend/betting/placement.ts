/*
 * Turns a batch of slips into accepted bets or refusals, one result for each entry in the order
 * sent. The slips are judged against the current line, a batch with a live event waits out a
 * delay, and all entries are checked for objections before the first bet is accepted. An answer
 * that took money is kept by its time stamp, so a repeated request gets the same answer back
 * instead of staking twice.
 */
import type { BatchBetResult, BatchMakeBetItem, BatchMakeBetRequest, MakeBetResult, SlipInfo } from '@/api'
import { keptFor, type Call } from '../area.ts'
import { inLanguage } from '../answering/call.ts'
import type { Customer } from '../customers.ts'
import { exceedsLimits, isSelfExcluded, selfExcludedText } from '../limits.ts'
import { legOf } from './bet.ts'
import type { BetRefusal } from './book.ts'
import type { Freebet } from './freebets.ts'
import { isWholeCents, sumOfAmounts } from './money.ts'
import { judgeSlip, type JudgedSlip } from './slipInfo.ts'

type Placement = Call<BatchMakeBetRequest>

interface Wish extends JudgedSlip {
  readonly item: BatchMakeBetItem
  /**
   * Undefined both when the item names no freebet and when the customer does not hold the one
   * named; item.freeBetId tells these apart.
   */
  readonly freebet: Freebet | undefined
}

const pricesChanged = { ru: 'Коэффициенты изменились', en: 'The odds have changed' }

const refusals = {
  notIdentified: {
    code: 'betting.customer-not-identified',
    text: { ru: 'С этого счёта сейчас нельзя делать ставки', en: 'This account cannot bet at the moment' },
  },
  selfExcluded: { code: 'betting.self-excluded', text: selfExcludedText },
  freebet: {
    code: 'betting.freebet-not-valid',
    text: { ru: 'Фрибет не подходит для этой ставки', en: 'The freebet cannot be used for this bet' },
  },
  limit: {
    code: 'betting.bets-limit-exceeded',
    text: { ru: 'Ставка превышает установленный вами лимит', en: 'The bet exceeds the limit that you have set' },
  },
  range: {
    code: 'betting.stake-out-of-range',
    text: { ru: 'Такая сумма ставки не принимается', en: 'This stake cannot be accepted' },
  },
  balance: {
    code: 'betting.not-enough-money',
    text: { ru: 'На счёте недостаточно средств', en: 'There is not enough money in the account' },
  },
} satisfies Record<string, BetRefusal>

/** The answers to a customer's placements that took money, by their time stamps. */
const answersOf = keptFor((_customer: Customer) => new Map<number, BatchBetResult>())

export function place(call: Placement): BatchBetResult {
  const { customer, input, world } = call
  const known = answersOf(customer).get(input.timestamp)
  if (known) return known

  const freebets = [...world.bets.freebetsOf(customer)]
  const wishes = input.entries.map((item) => ({
    ...judgeSlip(call, item.slipEntries, input.slipType),
    item,
    freebet: freebets.find(({ id }) => id === item.freeBetId),
  }))
  const isLive = wishes.some(({ offers }) => offers.some((offer) => offer?.event.state === 'live'))
  const delay = isLive ? world.bets.liveDelay : 0
  const duration = world.bets.delays.remaining(`${customer.login} places ${input.timestamp}`, delay)
  // One live event holds up the whole batch. Nothing is decided or kept meanwhile: a later call
  // with the same time stamp judges the slips again, so the prices after the delay are the ones
  // that count.
  if (duration > 0) return { duration, results: [] }

  const answer = { duration: 0, results: decide(call, wishes) }
  // One accepted bet is enough to keep the whole answer. A batch refused throughout is not kept,
  // so the same time stamp can be tried again and may then succeed.
  if (answer.results.some(({ accepted }) => accepted)) answersOf(customer).set(input.timestamp, answer)
  return answer
}

function decide(call: Placement, wishes: readonly Wish[]): MakeBetResult[] {
  // Grows while the map below runs: each entry is checked together with the own money of those
  // before it that passed, and a refused one uses up nothing.
  const passed: Wish[] = []
  const objections = wishes.map((wish) => {
    const objection = objectionTo(call, wish, passed)
    if (!objection) passed.push(wish)
    return objection
  })
  // Nobody can tell which of the singles the customer would rather have, so money that is short refuses them all.
  const isShort = ownStakesOf(passed) > call.customer.balance
  // Bets are accepted only here, once all objections and the total are known. With 500 in the
  // account and two passed singles of 300, 600 is too much and both are refused; an entry with an
  // objection keeps its own reason.
  return wishes.map(
    (wish, index) => objections[index] ?? (isShort ? refuse(call, wish.info, refusals.balance) : accept(call, wish)),
  )
}

function ownStakesOf(wishes: readonly Wish[]): number {
  return sumOfAmounts(wishes.map(({ item, freebet }) => (freebet ? 0 : item.stake)))
}

/**
 * Gives the first reason against a bet, or undefined if it may pass; the order of the checks
 * decides which reason the customer reads.
 */
function objectionTo(call: Placement, wish: Wish, passed: readonly Wish[]): MakeBetResult | undefined {
  const { customer, input, world, language } = call
  const { info, item } = wish
  // Takes a waiting refusal off the shared list, one for each entry checked, even if the entry
  // would have failed anyway.
  const told = world.bets.refusals.shift()
  if (told) return refuse(call, info, told)
  if (!customer.identification.canGamble) return refuse(call, info, refusals.notIdentified)
  if (isSelfExcluded(customer, world.now())) return refuse(call, info, refusals.selfExcluded)
  if (item.freeBetId != null && (input.entries.length > 1 || !isFreebetValid(wish))) {
    return refuse(call, info, refusals.freebet)
  }
  if (!wish.freebet && exceedsBetLimits(call, ownStakesOf([...passed, wish]))) return refuse(call, info, refusals.limit)
  if (info.status !== 'OK') return refuse(call, info)

  // Moves are measured from the odds that the client sent: 1.8 that is now 1.9 fails only under
  // DENY_CHANGES, 1.8 that is now 1.7 fails under ALLOW_INCREASE too.
  const isAgainstPolicy = info.entries.some(
    ({ marketStatus }) =>
      (marketStatus === 'PRICE_UP' && input.pcp === 'DENY_CHANGES') ||
      (marketStatus === 'PRICE_DOWN' && ['DENY_CHANGES', 'ALLOW_INCREASE'].includes(input.pcp)),
  )
  if (isAgainstPolicy) return refuse(call, { ...info, status: 'MARKETS_CHANGED', message: pricesChanged[language] })

  const isInRange = item.stake >= (info.minStake ?? 0) && item.stake <= (info.maxStake ?? Infinity)
  return isInRange && isWholeCents(item.stake) ? undefined : refuse(call, info, refusals.range)
}

/**
 * A freebet must be staked whole: one of 500 fits a stake of 500, not 400. An id that the customer
 * does not hold matches nothing, and a system has no freebets on offer, so both fail.
 */
function isFreebetValid({ item, info, freebet }: Wish): boolean {
  const offered = info.freeBets?.find(({ freeBetId }) => freeBetId === freebet?.id)
  return offered !== undefined && offered.oddsValid && offered.amount === item.stake
}

/**
 * Freebets stay out of the sum. With 500 staked since the given time and 300 passed in this batch,
 * another 300 is measured as 1100.
 */
function exceedsBetLimits({ customer, world }: Call, stakes: number): boolean {
  return exceedsLimits(customer.betLimits, world.now(), (since) => {
    const earlier = world.bets.of(customer).filter(({ acceptedAt, freebet }) => acceptedAt > since && !freebet)
    return sumOfAmounts([stakes, ...earlier.map(({ stake }) => stake)])
  })
}

/** Without a reason of its own, the slip's status and message tell why. */
function refuse({ language }: Call, slipInfo: SlipInfo, reason?: BetRefusal): MakeBetResult {
  return {
    accepted: false,
    betId: null,
    errorCode: reason?.code ?? null,
    errorMessage: reason ? inLanguage(reason.text, language) : null,
    readyForCashout: false,
    slipInfo,
    betTransfer: null,
  }
}

function accept({ customer, world, language }: Call, { info, type, offers, item, freebet }: Wish): MakeBetResult {
  // The index runs over all offers, so each banker flag stays with its own entry.
  const legs = offers.flatMap((offer, index) => (offer ? legOf(offer, info.entries[index]?.banker) : []))
  const { typeId, systemSize } = type
  const bet = world.bets.accept(customer, { type: typeId, systemSize, legs, stake: item.stake, freebet })
  return {
    accepted: true,
    betId: bet.id,
    errorCode: null,
    errorMessage: null,
    readyForCashout: bet.allowsCashOut,
    slipInfo: { ...info, freeBets: info.freeBets?.filter(({ freeBetId }) => freeBetId !== freebet?.id) ?? [] },
    betTransfer: {
      items: legs.map(({ event, event: { league }, market, runner, isBanker }) => ({
        sportId: league.sport.id,
        sportName: league.sport.name[language],
        regionName: league.region.name[language],
        leagueName: league.name[language],
        eventId: event.id,
        eventName: event.name[language],
        marketId: market.id,
        marketName: market.name[language],
        runnerName: runner.name[language],
        winStatus: 'UNDEFINED',
        isBanker,
      })),
    },
  }
}
