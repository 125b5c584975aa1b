// What the log, the web analytics and the install attribution hear of bets.
import { SlipTypeId, type BetTransferItem, type MakeBetResult, type PendingBet, type PriceChangePolicy } from '@/api'
import { logger } from '@/core/logging'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { useAppsFlyer } from '@/device/services/attribution'
import type { MultiSinglesMetaInfo } from '../records'
import { getFirstEntryId, isFreeBetRefusal, type Refusal } from '../rules/betResults'
import { getOwnStake } from '../rules/singles'

/** The slip and its customer at the moment when the button was pressed. */
export interface PlacementFacts {
  slipType: string | null
  /**
   * Handed unchanged to the success log, and to the goal as autoUpdateCoeff.
   */
  priceChangePolicy: PriceChangePolicy
  /**
   * Event ids as strings. getPlace turns an entry's event into a string before it looks here, as a
   * number would not match.
   */
  liveEventsIds: string[]
  betsCount: number
  stakeValue: number
  selectedFastMoneyValue: number | null
  maxAvailableFastBetValue: number
  /** Null unless each single had a stake of its own. */
  ownStakes: MultiSinglesMetaInfo | null
  useStandardBet: boolean
  standardBetAmount: number | null
  currency: string
  login: string
  theme: string
}

/**
 * One accepted result together with the stake facts that belong to it, so that the log, the goal
 * and the tracking all work from the same figures.
 */
interface PlacedBetReport {
  result: MakeBetResult
  isMaxStake: boolean
  /** The fast stake that set the stake. */
  fastBets: number | null
  price: number
}

function buildPlacedBetReport(result: MakeBetResult, facts: PlacementFacts): PlacedBetReport {
  // With a common stake the same figure stands for each result, and it counts as maximal only when
  // it equals the highest fast value exactly. A fast value of 0 is reported as null, like none
  // chosen.
  if (!facts.ownStakes) {
    const isMaxStake = facts.stakeValue === facts.maxAvailableFastBetValue
    return { result, isMaxStake, fastBets: facts.selectedFastMoneyValue || null, price: facts.stakeValue }
  }
  // With own stakes, the record is found through the first entry of the result. If there is no id
  // or no record, getOwnStake receives an empty value and fastBets becomes null.
  const id = getFirstEntryId(result)
  const record = id && facts.ownStakes.get(id)
  return { result, isMaxStake: false, fastBets: record?.selectedFastBetValue || null, price: getOwnStake(record) }
}

/** The stake of a bet that is among `held` is the server's word, and counts for more than the slip's. */
export function reportPlacedBets(
  accepted: readonly MakeBetResult[],
  facts: PlacementFacts,
  held: readonly PendingBet[] = [],
): void {
  const { liveEventsIds, slipType, priceChangePolicy } = facts
  // The held bet is matched by betId, and only its stake is taken over. With 10 typed and 8 held,
  // the price is 8, while isMaxStake still rests on the slip's own 10. Because of ??, a held stake
  // of 0 also replaces the slip's.
  const reports = accepted.map((result) => {
    const report = buildPlacedBetReport(result, facts)
    return { ...report, price: held.find(({ betId }) => betId === result.betId)?.stake ?? report.price }
  })
  // One accepted bet is not enough, whatever its type. Results without slipInfo add no types to
  // the check, so they cannot turn it false.
  const areSeveralSingles =
    accepted.length > 1 &&
    accepted.flatMap(({ slipInfo }) => slipInfo?.slipTypes ?? []).every(({ typeId }) => typeId === SlipTypeId.SINGLE)

  // The log gets its lines for all bets before the first goal is pushed, so an exception from the
  // analytics would not cost any of them.
  for (const { result: response, isMaxStake, fastBets } of reports) {
    logger.info('Place bet success', { response, liveEventsIds, slipType, isMaxStake, fastBets, priceChangePolicy })
  }
  for (const report of reports) sendSubmitSlipGoal(report, facts, areSeveralSingles)
  for (const report of reports) trackPlacedSportBet(report, facts)
}

function getPlace({ slipInfo }: MakeBetResult, { liveEventsIds }: PlacementFacts) {
  // One live event among the entries makes the whole bet live: an express of one live and two
  // later events is 'live'. Without slipInfo the answer is 'prematch'.
  return slipInfo?.entries.some(({ event }) => liveEventsIds.includes(String(event))) ? 'live' : 'prematch'
}

/** The counter takes a path as records within records: a, b, c become { a: { b: 'c' } }. */
function nest(...path: (string | number | null)[]): unknown {
  // Works from the end: the last part becomes the innermost value, and each part before it wraps
  // the result as a key. Parts are made strings first, so null turns into 'null', and nest('x', 7,
  // null) gives { x: { '7': 'null' } }. An empty path gives undefined.
  return path
    .map(String)
    .reduceRight<unknown>((inner, key) => (inner === undefined ? key : { [key]: inner }), undefined)
}

/**
 * An empty name would leave a blank level in the nested path, so an item with even one empty name,
 * or with no eventId, is left out of the goal.
 */
function hasAllNames(item: BetTransferItem): boolean {
  const { sportName, regionName, leagueName, eventName, marketName, runnerName, eventId } = item
  return [sportName, regionName, leagueName, eventName, marketName, runnerName, eventId].every(Boolean)
}

function sendSubmitSlipGoal(report: PlacedBetReport, facts: PlacementFacts, multiodinar: boolean) {
  const { betId, betTransfer, slipInfo } = report.result
  const { slipType, useStandardBet, standardBetAmount } = facts
  // Both values serve as record keys below, so without either of them no goal is sent. The log
  // line and the sport bet tracking do not depend on this check.
  if (!betId || !slipType) return
  const place = getPlace(report.result, facts)
  const items = betTransfer?.items?.filter(hasAllNames) ?? []
  // Both lists come from the same filtered items in the same order. They differ in that the second
  // leaves out the region and adds the event id.
  const bets = items.map((item) =>
    nest(item.sportName, item.regionName, item.leagueName, item.eventName, item.marketName, item.runnerName),
  )
  const identified = items.map((item) =>
    nest(item.sportName, item.leagueName, item.eventName, item.eventId, item.marketName, item.runnerName),
  )
  // The amount counts as standard only while the feature is on and the stake still equals it: with
  // a standard amount of 50, a stake of 60 is reported as 'false'.
  const isStandardStake = useStandardBet && facts.stakeValue === standardBetAmount

  useAnalytics().push(MetrikaGoal.Z_SUBMIT_SLIP_OK, {
    submitSlipData: {
      multiodinar,
      mode: facts.theme.toLowerCase(),
      ok: { [betId]: { slipType: { [slipType]: place }, bets } },
      maxStake: report.isMaxStake,
      fastBets: report.fastBets ?? false,
      autoUpdateCoeff: facts.priceChangePolicy,
      defaultStake: {
        feature: useStandardBet ? 'on' : 'off',
        amountOfStake: isStandardStake ? String(standardBetAmount) : 'false',
      },
    },
    submitSlipDataFullIdent: { [slipType]: identified },
    submitSlipDataFull: { [place]: bets },
    submitSlipDataID: slipInfo?.entries.map(({ event, market, runner }) => nest(event, market, runner)) ?? [],
  })
}

function trackPlacedSportBet({ result, price }: PlacedBetReport, facts: PlacementFacts) {
  // The empty array makes flatMap drop items without a sport name, and the set drops repeats: two
  // football items and one tennis item give two names, in the order of first appearance.
  const sports = new Set(result.betTransfer?.items?.flatMap(({ sportName }) => sportName || []))
  // Nobody waits for the tracking, so reportPlacedBets returns without its outcome. Missing odds
  // go out as 0 and a missing bet id as an empty string.
  void useAppsFlyer().trackSportBet({
    price,
    odds: result.slipInfo?.totalOdds ?? 0,
    betId: String(result.betId ?? ''),
    count: facts.betsCount,
    place: getPlace(result, facts),
    currency: facts.currency,
    login: facts.login,
    sportName: [...sports].join(','),
  })
}

export function sendBetErrorGoal({ errorMessage: message, errorCode: code }: Refusal): void {
  useAnalytics().push(MetrikaGoal.Z_BET_ERROR, { submitSlipData: { error: { message, code } } })
}

export function logRefusal(refusal: Refusal): void {
  // Only a refusal that has a status and no error code is logged as information. One with neither
  // counts as an error.
  if (!refusal.errorCode && refusal.slipStatus) logger.info('Place bet slipStatus', refusal)
  else logger.error(isFreeBetRefusal(refusal) ? 'Place bet freebet' : 'Place bet error', refusal)
}
