/*
 * Checks the slip's rules for money, singles, odds, slip types, statuses, views and record checks,
 * mostly as tables of input and expected result. The tables spread the shared entry and bet
 * records into new objects, so rows there do not affect one another. Singles are built through
 * combineEntryInfo, so their rules see the same record shape as the slip. The table of statuses is
 * the exception: its rows pile up on one facts object and depend on their order.
 */
import { BetLine, FreebetTransferType, PriceChangePolicy, SlipTypeId, type PendingBet, type SlipEntry } from '@/api'
import { useFormatMoney } from '@/customer/session'
import { describe, expect, it } from 'vitest'
import { isCompetitorsTuple, isLineChange, isPendingBet, isSlipEntry, isSlipEntryId, isSlipTypeList } from '../checks'
import { SlipMainButtonMode as Mode, SlipResultState, SlipSummaryStatus as Status } from '../enums'
import type { MultiSinglesStakeInfo } from '../records'
import { getSlipEntryId } from '../slipEntryId'
import { clampStake, formatOdds, getMaxAvailableBet, getMaxFastStake, getMaxPrize, subtract, sum } from './money'
import { combineEntryInfo, isOddsChangeAgainstPolicy } from './oddsPolicy'
import { filterMultiSinglesBets, findSingleOverBalance, getCommonRange, getRangeText } from './singles'
import { getSlipTypeCode, normalizeSlipTypeCode } from './slipType'
import { getMainButtonMode, getSummaryStatus, type SlipFacts } from './statuses'
import { toMyBetView } from './views'

const { WIN, BONUS, WIN_PLUS_BONUS } = FreebetTransferType
const { ALLOW_CHANGES, ALLOW_INCREASE, DENY_CHANGES } = PriceChangePolicy
/**
 * Money text may hold no-break spaces, which \s matches as well, so expectations can be typed with
 * plain ones.
 */
const plainBlanks = (text: string) => text.replace(/\s/g, ' ')

const entry: SlipEntry = {
  event: 1,
  market: 2,
  runner: 3,
  odds: 2,
  banker: false,
  marketStatus: null,
  betline: BetLine.PREMATCH,
  zeroMargin: false,
  ts: 0,
}

/**
 * The index serves as event, which gives each single its own id: 0**2**3, then 1**2**3. No odds
 * taken and ALLOW_CHANGES keep the price policy out of play, so differences between singles come
 * from their stake records alone.
 */
function singlesOf(...records: Partial<MultiSinglesStakeInfo>[]) {
  return records.map((record, event) => {
    const stakes = new Map([[getSlipEntryId({ ...entry, event }), { stakeValue: '0', ...record }]])
    return combineEntryInfo({ ...entry, event }, { stakes, betsInfo: new Map(), policy: ALLOW_CHANGES })
  })
}

describe('money', () => {
  // Odds are cut, not rounded: 3.456 reads 3.45. The product 1.15 * 3 is 3.4499999999999997 in
  // binary and would be cut to 3.44 if formatOdds did not pass it through exact first.
  it.each([
    [3.456, '3.45'],
    [2, '2.00'],
    [1.15 * 3, '3.45'],
  ])('odds %d read %s', (odds, text) => expect(formatOdds(odds)).toBe(text))

  // The stake of a WIN freebet is taken off the payout, 250 - 100 = 150; BONUS returns just the
  // stake, and WIN_PLUS_BONUS the full 250. In binary 2.3 * 100 falls just short of 230, so the
  // first row needs exact as well.
  it.each([
    { odds: 2.3, stake: 100, win: 230 },
    { odds: null, stake: 100, win: 0 },
    { odds: 2.5, stake: 0, win: 0 },
    { odds: 2.5, stake: 100, freeBet: { transferType: WIN }, win: 150 },
    { odds: 2.5, stake: 100, freeBet: { transferType: BONUS }, win: 100 },
    { odds: 2.5, stake: 100, freeBet: { transferType: WIN_PLUS_BONUS }, win: 250 },
  ])('$stake at $odds with $freeBet wins $win', ({ odds, stake, freeBet, win }) => {
    expect(getMaxPrize(odds, stake, freeBet)).toBe(win)
  })

  // The difference 100000.01 - 100000 comes out near 0.009999999995, an error that twelve digits
  // would still keep. That is why subtract rounds to cents instead of using exact.
  it('knows no binary fractions', () => {
    expect(sum([1.1, 2.2])).toBe(3.3)
    expect(sum([50 * 1.5, 50 * 2, 50 * 3.456])).toBe(347.8)
    expect(subtract(100_000.01, 100_000)).toBe(0.01)
  })

  // A missing bound is no bound, but 1e12 caps every stake. In the last row the minimum lifts 0 to
  // 50 and the maximum, applied after it, brings it down to 30.
  it.each([
    { stake: 0, fitted: 0 },
    { stake: 5, minStake: 10, maxStake: 500, fitted: 10 },
    { stake: 700, minStake: 10, maxStake: 500, fitted: 500 },
    { stake: 1e13, fitted: 1e12 },
    { stake: 0, minStake: 50, maxStake: 30, fitted: 30 },
  ])('$stake within $minStake to $maxStake is $fitted', ({ stake, fitted, ...range }) => {
    expect(clampStake(stake, range)).toBe(fitted)
  })

  // Three bets at the maximum of 100 cost 300, so a balance of 250 is divided and cut to 83.33;
  // rounding up could overspend it. Half of 16.4 is 8.2, and 8.2 * 100 lands just below 820, so a
  // bare floor would give 8.19. Without a balance the maximum stands, or 0 if there is none.
  it.each([
    [600, 500, 1, 500],
    [200, 500, 1, 200],
    [200, null, 1, 200],
    [null, 500, 1, 500],
    [null, null, 1, 0],
    [250, 100, 3, 83.33],
    [300, 100, 3, 100],
    [16.4, 100, 2, 8.2],
  ])('with a balance of %s and a maximum of %s, each of %i bets can take %d', (balance, maxStake, count, stake) => {
    expect(getMaxFastStake(balance, maxStake, count)).toBe(stake)
  })

  // What is left is counted after this stake, so the single can grow to 30 + 50 = 80 unless its
  // maximum of 60 stops it. With nothing left it keeps its 50; an overdrawn balance gives 0.
  it.each([
    [0, null, 50],
    [30, 60, 60],
    [-5, null, 0],
    [30, null, 80],
  ])('a single of 50 with %d left and a maximum of %s can take %d', (rest, maxStake, stake) => {
    expect(getMaxAvailableBet(rest, 50, maxStake)).toBe(stake)
  })
})

describe('singles', () => {
  // Both bounds belong to the range, so 5 and 100 stay while 4.99, 100.01 and the empty stake drop
  // out. With true as second argument the range does not matter and all five stay.
  it('count with a stake within their range', () => {
    const singles = singlesOf(
      ...['4.99', '5', '100', '100.01', ''].map((stakeValue) => ({ stakeValue, minStake: 5, maxStake: 100 })),
    )
    expect(filterMultiSinglesBets(singles, false).map(({ metaInfo }) => metaInfo?.stakeValue)).toEqual(['5', '100'])
    expect(filterMultiSinglesBets(singles, true)).toHaveLength(5)
  })

  // The common range takes the higher minimum and the lower maximum. One single without a maximum
  // leaves the common maximum null, even though the other stops at 500.
  it.each([
    { second: { minStake: 50, maxStake: 300 }, common: { minStake: 50, maxStake: 300 } },
    { second: { minStake: 20 }, common: { minStake: 20, maxStake: null } },
  ])('of 10 to 500 and $second share $common', ({ second, common }) => {
    expect(getCommonRange(singlesOf({ minStake: 10, maxStake: 500 }, second))).toEqual(common)
  })

  // Stakes of 60 and 50 cost 110 against 100, and the larger is marked; of two equal stakes it is
  // the later one. The last row would fail on a plain sum, since 1.1 + 2.2 exceeds 3.3 in binary.
  it.each([
    { stakes: ['60', '50'], balance: 100, marked: '0**2**3' },
    { stakes: ['50', '50'], balance: 80, marked: '1**2**3' },
    { stakes: ['1.1', '2.2'], balance: 3.3, marked: undefined },
  ])('of $stakes against $balance mark $marked', ({ stakes, balance, marked }) => {
    expect(findSingleOverBalance(singlesOf(...stakes.map((stakeValue) => ({ stakeValue }))), balance)).toBe(marked)
  })

  // A stake of 0 or an empty field gets no range text, although both lie below the minimum of 5.
  // Without a maximum the text names the lower bound alone.
  it.each([
    ['3', 100, '5 – 100 ₽'],
    ['3', null, 'from 5 ₽'],
    ['0', 100, ''],
    ['', 100, ''],
  ])('with the stake "%s" and a maximum of %s say "%s"', (stakeValue, maxStake, text) => {
    const wording = { formatMoney: useFormatMoney(), from: 'from' }
    expect(plainBlanks(getRangeText({ stakeValue, minStake: 5, maxStake }, wording))).toBe(text)
  })
})

// ALLOW_INCREASE objects to a fall alone, DENY_CHANGES to a move either way. With no odds taken
// there is nothing to compare, so even DENY_CHANGES lets 1.9 pass.
it.each([
  [2, 2.1, ALLOW_INCREASE, false],
  [2, 1.9, ALLOW_INCREASE, true],
  [2, 2.1, DENY_CHANGES, true],
  [2, 2, DENY_CHANGES, false],
  [2, 1.9, ALLOW_CHANGES, false],
  [undefined, 1.9, DENY_CHANGES, false],
])('odds from %s to %d are against %s: %s', (taken, odds, policy, isAgainst) => {
  expect(isOddsChangeAgainstPolicy(taken, odds, policy)).toBe(isAgainst)
})

describe('codes of slip types', () => {
  // A system code goes out only while its size fits the number of runners: 0_2/3 is sent for three
  // and becomes null for two. An empty code or an empty slip also gives null.
  it.each([
    ['0_2/3', 2, null],
    ['0_2/3', 3, '0_2/3'],
    ['e-2', 1, 'e-2'],
    ['', 3, null],
    ['e-2', 0, null],
  ])('"%s" for %i runners goes out as %s', (code, count, sent) => expect(normalizeSlipTypeCode(code, count)).toBe(sent))

  // With no slip types offered, the code is built from the size, so five runners give 0_2/5. Two
  // are too few for a system and give an empty code.
  it.each([
    [5, '0_2/5'],
    [2, ''],
  ])('a system of %i without an offer is "%s"', (slipSize, code) => {
    const choice = { slipTypes: [], slipSize, selectedSystemValue: null, singleCode: 'single' }
    expect(getSlipTypeCode(SlipTypeId.SYSTEM, choice)).toBe(code)
  })
})

it('lets the most pressing fact decide summary and button', () => {
  // These facts describe a slip that is ready to be placed; the first row adds nothing and pins
  // that starting point.
  const facts: SlipFacts = {
    resultState: SlipResultState.INITIAL,
    isBetModeMatchesSlipTypes: true,
    isPendingChanges: false,
    isSyncInProgress: false,
    hasLimitError: false,
    marketsChanged: false,
    pricesChanged: false,
    notEnoughBalance: false,
    stakeBelowMinimum: false,
    stakeAboveMaximum: false,
    hasFreeBet: false,
    awaitsFreeBetChoice: false,
    hasNothingToPlace: false,
    isLoggedIn: true,
    identificationRequired: false,
  }
  // Each row adds to all those before it.
  const rows: [Partial<SlipFacts>, Status, Mode][] = [
    [{}, Status.DEFAULT, Mode.READY_TO_PLACE_BET],
    [{ identificationRequired: true }, Status.DEFAULT, Mode.IDENTIFICATION_REQUIRED],
    [{ isLoggedIn: false }, Status.DEFAULT, Mode.NOT_LOGGED_IN],
    [{ stakeAboveMaximum: true }, Status.ABOVE_MAXIMUM, Mode.INCORRECT_RANGE],
    [{ stakeBelowMinimum: true }, Status.BELOW_MINIMUM, Mode.INCORRECT_RANGE],
    [{ hasFreeBet: true }, Status.UNABLE_TO_APPLY_FREEBET, Mode.UNABLE_TO_APPLY_FREEBET],
    [{ notEnoughBalance: true }, Status.NOT_ENOUGH_BALANCE, Mode.NOT_ENOUGH_BALANCE],
    [{ pricesChanged: true }, Status.PRICES_CHANGED, Mode.MUST_ACCEPT_CHANGES],
    [{ marketsChanged: true }, Status.CHANGED_PRICES_AND_MARKETS, Mode.MUST_ACCEPT_CHANGES],
    [{ pricesChanged: false, isPendingChanges: true }, Status.MARKETS_CHANGED, Mode.PENDING_CHANGES],
    [{ hasLimitError: true, isBetModeMatchesSlipTypes: false }, Status.LIMIT, Mode.NOT_ENOUGH_EVENTS],
    [{ resultState: SlipResultState.WAIT_FOR_RETRY }, Status.LIMIT, Mode.PENDING_PLACE_BET],
    [{ resultState: SlipResultState.PENDING }, Status.WAITING, Mode.PENDING_PLACE_BET],
    [{ resultState: SlipResultState.SUCCESS }, Status.DONE, Mode.BET_SUCCESSFULLY_PLACED],
    [{ resultState: SlipResultState.ERROR }, Status.DONE, Mode.PLACE_BET_ERROR],
  ]
  // Rows run from the least to the most pressing fact, so each expected result must win over
  // everything set before it. Moving a row changes what it proves. Prices and markets together
  // have a status of their own, which is why a later row sets pricesChanged back to false to reach
  // MARKETS_CHANGED.
  for (const [added, status, mode] of rows) {
    Object.assign(facts, added)
    // Carrying the added facts on both sides makes a failure show which row broke.
    expect({ added, status: getSummaryStatus(facts), mode: getMainButtonMode(facts) }).toEqual({ added, status, mode })
  }
})

/**
 * Both combiStatus and outcomeSr are filled, so the rows below can tell which of them ends up as
 * betChoice.
 */
const bet: PendingBet = {
  betId: 1,
  eventId: 2,
  eventNameParts: [],
  combiStatus: '2/3',
  oddsType: 'Winner',
  outcomeSr: 'X',
  itemsQuantity: 1,
  odds: 2,
  stake: 100,
  acceptDate: 1,
  freeBetId: null,
  isEnabledForCashout: true,
  isLive: false,
}

// Two name parts become competitors, while a single one is trimmed and becomes the event name. The
// market text decides the bet mode: Combi gives an express, SYSTEM a system, whose choice is
// combiStatus instead of the outcome. Null odds, live flag and quantity fall back to 0.00, false
// and 0.
it.each([
  [
    { eventNameParts: ['A', 'B'] },
    { competitors: ['A', 'B'], eventName: undefined, oddsType: 'Winner', betChoice: 'X' },
  ],
  [
    { odds: null, isLive: null, itemsQuantity: null },
    { odd: '0.00', isLive: false, itemsQuantity: 0 },
  ],
  [{ eventNameParts: ['World Cup '] }, { competitors: undefined, eventName: 'World Cup' }],
  [{ oddsType: 'Combi' }, { betMode: SlipTypeId.EXPRESS, eventName: 'Express', oddsType: '', betChoice: 'X' }],
  [{ oddsType: 'SYSTEM' }, { betMode: SlipTypeId.SYSTEM, eventName: 'System', betChoice: '2/3' }],
])('shows an unsettled bet with %j', (changes, row) => {
  const wording = { currency: 'RUB', formatMoney: String, expressTitle: 'Express', systemTitle: 'System' }
  // toMatchObject compares just the fields a row names, so each row can stay with what its change
  // affects.
  expect(toMyBetView({ ...bet, ...changes }, wording)).toMatchObject(row)
})

// A line change may leave out its odds, and applyLineChanges then keeps the old ones; a slip entry
// may not. A pending bet passes with little more than id and stake, but a field of the wrong type,
// such as a numeric outcomeSr, fails it.
it.each([
  [isSlipEntry, { ...entry, odds: undefined }, false],
  [isLineChange, { ...entry, odds: undefined }, true],
  [isLineChange, { ...entry, marketStatus: 'GONE' }, false],
  [isPendingBet, bet, true],
  [isPendingBet, { betId: 1, stake: 100, combiStatus: null, odds: null }, true],
  [isPendingBet, { ...bet, stake: null }, false],
  [isPendingBet, { ...bet, outcomeSr: 1 }, false],
  [isSlipTypeList, [{ code: 'e-2', shortName: null, typeId: 'EXPRESS' }], true],
  [isSlipTypeList, [{ code: 2, shortName: null, typeId: 'EXPRESS' }], false],
  [isSlipEntryId, '1**2**3**4', false],
  [isCompetitorsTuple, ['A', 'B', 'C'], false],
])('check %# tells a sound record from a broken one', (check, value, passes) => expect(check(value)).toBe(passes))
