/*
 * Turns a customer's bets, both current and past, into history operations. The list gets only what
 * it is chosen and sorted by; the full description of a bet is built when its describe() is
 * called. That description goes leg by leg, adding the state of each event and, once a match has
 * ended, its result. A single bet carries its leg's fields at the top level, while other types
 * list their legs as items.
 */
import type { AccountHistoryStatus, HistoryItemStatusColor, OutcomeState } from '@/api'
import type { Call } from '../area.ts'
import { payoutOf, type Bet, type Leg } from '../betting/bet.ts'
import { cashOutAmountOf } from '../betting/cashOut.ts'
import type { PastBet } from '../betting/past.ts'
import type { Text } from '../demo.ts'
import type { LineEvent } from '../line/event.ts'
import { liveStatusOf } from '../line/liveStatus.ts'
import type { Incident, Score } from '../line/script.ts'
import { urlNameOf } from '../line/wire.ts'
import { nameOf, type Operation } from './operation.ts'

/**
 * The fields of a past bet are optional here, so current and past bets can go through the same
 * functions.
 */
type AnyBet = Bet & Partial<PastBet>

const outcomes: Record<Exclude<OutcomeState, 'UNDEFINED'>, [Text, HistoryItemStatusColor]> = {
  WIN: [{ ru: 'Выигрыш', en: 'Won' }, 'POSITIVE'],
  WIN_HALF: [{ ru: 'Половина выигрыша', en: 'Half won' }, 'POSITIVE'],
  LOSE: [{ ru: 'Проигрыш', en: 'Lost' }, 'NEGATIVE'],
  LOSE_HALF: [{ ru: 'Половина проигрыша', en: 'Half lost' }, 'NEGATIVE'],
  RETURN: [{ ru: 'Возврат', en: 'Returned' }, 'DEFAULT'],
  PRE_GAME: [{ ru: 'Не началось', en: 'Not begun' }, 'DEFAULT'],
  IN_PLAY: [{ ru: 'В игре', en: 'In play' }, 'PENDING'],
}

export function betOperations(call: Call): Operation[] {
  const { customer, world } = call
  return [...world.bets.of(customer), ...world.bets.pastOf(customer)].map((bet) => ({
    topic: 'BETS',
    objectType: 'BET',
    objectId: String(bet.id),
    accountType: 'MAIN',
    status: statusOf(bet),
    date: bet.acceptedAt,
    // Runs later than the list is built, so the cash-out amount and the states of events are those
    // of the moment of the call.
    describe: () => describeBet(call, bet),
  }))
}

function statusOf({ settlement, isChecked }: AnyBet): AccountHistoryStatus {
  // Only the past says whether a bet is checked, and it has no bets in play.
  if (!settlement) return isChecked === undefined ? 'BET_WAITING' : 'BET_PENDING'
  // Comes before the look at isChecked, so a cashed-out bet has this status whether it is checked
  // or not.
  if (settlement.outcome === 'CASHED_OUT') return 'BET_CALCULATED_CASHOUT'
  return isChecked ? 'BET_CALCULATED_CHECKED' : 'BET_CALCULATED'
}

function describeBet(call: Call, bet: AnyBet) {
  const { type, legs, settlement, systemSize } = bet
  // Bankers are not counted among the choices: a system of size 2 with four legs, one of them a
  // banker, reads "2/3".
  const choices = legs.filter(({ isBanker }) => !isBanker).length
  // Without a system size this text is meaningless, so combiStatus and the SYSTEM label are the
  // only places that use it, the first behind a test of the size and the second picked by type.
  const system = `${systemSize}/${choices}`
  // Stays undefined for other bet types, which turns the flat leg fields below into nulls or empty
  // values and fills betItems instead. Only here is the half result handed on, since it belongs to
  // the bet and not to a leg.
  const single = type === 'SINGLE' && legs[0] ? describeLeg(call, legs[0], bet.half) : undefined
  return {
    txTypeName: nameOf(call, 'BET'),
    debit: bet.stake,
    credit: settlement?.payout ?? 0,
    maxWin: payoutOf(bet),
    cashoutAmount: (!settlement && bet.allowsCashOut && cashOutAmountOf(bet, call.world)) || 0,
    bonusPoints: 0,
    freebetId: bet.freebet?.id ?? null,
    betType: type,
    betClientPrice: bet.odds,
    countItems: legs.length,
    betSystemM: systemSize ?? null,
    betSystemN: systemSize ? choices : null,
    combiStatus: systemSize ? system : null,
    combiStatusText: {
      SINGLE: null,
      EXPRESS: { ru: 'Экспресс', en: 'Accumulator' },
      SYSTEM: { ru: `Система ${system}`, en: `System ${system}` },
    }[type],
    betItems: single ? [] : legs.map((leg) => describeLeg(call, leg)),
    betEventId: single?.eventId ?? null,
    betEventParts: single?.eventParts ?? [],
    betLeague: single?.league ?? null,
    betLine: single?.betLine ?? null,
    betMarket: single?.market ?? null,
    betOutcome: single?.outcome ?? null,
    eventUrl: single?.eventUrl ?? null,
    kickoff: single?.kickoff ?? null,
    liveStatus: single?.liveStatus ?? null,
    matchResult: single?.matchResult ?? null,
    outcomeState: single?.outcomeState ?? 'UNDEFINED',
    outcomeStateText: single?.outcomeStateText ?? null,
    outcomeStateColor: single?.outcomeStateColor ?? null,
  }
}

function describeLeg({ language }: Call, leg: Leg, half?: PastBet['half']) {
  const { event, market, runner } = leg
  const { league } = event
  // A half result outranks the leg's own, and both outrank the event: a leg with the result WIN in
  // a bet with the half WIN_HALF shows WIN_HALF. Without either, any event that is no longer
  // coming counts as in play.
  const outcomeState = half ?? leg.result ?? (event.state === 'coming' ? 'PRE_GAME' : 'IN_PLAY')
  const [outcomeStateText, outcomeStateColor] = outcomes[outcomeState]
  // Outrights get no live status even while they are live.
  const isLive = event.state === 'live' && !event.isOutright
  return {
    eventId: event.id,
    event: event.name,
    eventParts: event.nameParts,
    eventUrl: event.isMissing
      ? null
      : {
          eventId: event.id,
          event: urlNameOf(event),
          league: league.url,
          region: league.region.url,
          sport: league.sport.family,
        },
    league: league.name,
    kickoff: event.startsAt,
    betLine: leg.betline,
    banker: leg.isBanker,
    market: market.name,
    outcome: runner.name,
    price: leg.odds,
    outcomeState,
    outcomeStateText,
    outcomeStateColor,
    liveStatus: isLive
      ? { progress: null, setScores: null, penaltyScore: null, stageCode: null, ...liveStatusOf(event, language) }
      : null,
    matchResult: matchResultOf(leg),
  }
}

const sides = ([home, away]: Score) => ({ home, away })

function matchResultOf({ event, betline, score }: Leg) {
  // Undefined until a match has ended, and for outrights at any time; every final score below is
  // then null.
  const final = event.state === 'ended' && !event.isOutright ? event.moment : undefined
  // One corner among the incidents is the sign that such details were recorded. Without it corners
  // and cards are null rather than a misleading 0:0.
  const hasCards = final && event.incidents.some(({ kind }) => kind === 'corner')
  return {
    placeBetMatchScore: betline === 'LIVE' ? sides(score) : null,
    score: final ? sides(final.score) : null,
    phaseScores: final?.periods.map((period) => ({ score: sides(period) })) ?? null,
    penaltyScore: final?.penalties ? sides(final.penalties) : null,
    extraTimeMatchScore: null,
    cornersScore: hasCards ? count(event, 'corner') : null,
    yellowCards: hasCards ? count(event, 'yellowCard') : null,
    redCards: hasCards ? count(event, 'redCard') : null,
    yellowRedCards: hasCards ? sides([0, 0]) : null,
  }
}

/**
 * Side 0 is home and side 1 is away: corners by sides 0, 0 and 1 give { home: 2, away: 1 }.
 */
function count({ incidents }: LineEvent, wanted: Incident['kind']) {
  const of = (team: number) => incidents.filter(({ kind, side }) => kind === wanted && side === team).length
  return sides([of(0), of(1)])
}
