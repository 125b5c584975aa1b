/*
 * Tests betting from the outside in: slip information, placing, freebets, settlement and cash-out.
 * Requests go through the client's own API functions to a backend that listens for real, while the
 * tests reach into that backend's memory to set prices, end events or read balances. Before each
 * test a new backend starts with a frozen line and a clock that moves only when a test changes it.
 * Customer 1000003 is logged in with a balance of 1000, from which most of the expected sums
 * follow.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { doCashOut, getBatchSlipInfo, getCashoutOffer, getPendingBets, makeBatchSlip } from '@/api'
import type { BatchMakeBetItem, BatchMakeBetRequest, BetLine, SlipEntryInput } from '@/api'
import type { Customer } from '../customers.ts'
import type { Selection } from '../line/line.ts'
import { Backend } from '../server.ts'
import { Visitor } from '../testVisitor.ts'

let now: number
let backend: Backend
let origin: string
let visitor: Visitor
let customer: Customer
/**
 * Not reset between tests, so each send gets a stamp of its own unless a test passes one.
 */
let timestamp = 0

async function logIn(login: string): Promise<void> {
  visitor = new Visitor(origin)
  await visitor.send('POST', '/backend/session', { login })
  // This is the backend's own object, not a copy: a test can change its balance or exclusion
  // directly and sees each change the server makes.
  customer = backend.world.customers.find(login)!
}

beforeEach(async () => {
  // Months count from zero, so this is noon on 1 May 2030, UTC.
  now = Date.UTC(2030, 4, 1, 12)
  // The function reads the variable at every call, so a test moves the server's clock by adding to
  // now. The frozen line keeps events and prices from changing on their own.
  backend = new Backend({ now: () => now, line: { frozen: true } })
  origin = await backend.listen()
  await logIn('1000003')
  customer.balance = 1000
})
afterEach(() => backend.close())

/** Wins of the host in different football matches, held at these prices. */
function pricedAt<const Prices extends number[]>(prices: Prices, betline: BetLine = 'PREMATCH') {
  // Takes the first selections of the line in their order, so a second call in the same test gets
  // the same events and sets their prices anew.
  const selections = backend.line.selections(betline)
  return prices.map((odds, index) => {
    // The line and the returned selection carry the same price at first; tests of changed prices
    // then alter one of the two.
    backend.line.setPrice(selections[index]!.runner, odds)
    return { ...selections[index], odds }
  }) as { [Index in keyof Prices]: Selection }
}

async function infoOf(entries: SlipEntryInput[], slipType: string | null = null) {
  const options = { slipType, slipEntries: [{ strictChange: false, slipType, entries }] }
  // One slip is sent, so its information is the first and only entry that matters.
  return (await getBatchSlipInfo(visitor, ({ queries }) => queries.betSlip.getBatchSlipInfo, { options }))!
    .slipEntries[0]!
}

async function send(entries: BatchMakeBetItem[], more: Partial<BatchMakeBetRequest> = {}) {
  // The extra options come last and may override the stamp and the price policy; by default any
  // change of price is denied.
  const options: BatchMakeBetRequest = { entries, timestamp: ++timestamp, pcp: 'DENY_CHANGES', ...more }
  return (await makeBatchSlip(visitor, ({ mutations }) => mutations.betSlip.makeBatchSlip, { options }))!
}

async function place(stake: number, slipEntries: SlipEntryInput[], more?: Partial<BatchMakeBetRequest>) {
  // For a single bet. A live event answers with an empty list of results while it waits, so such
  // tests call send instead.
  return (await send([{ stake, slipEntries }], more)).results![0]!
}

const pending = (from = 0, count = 15) =>
  getPendingBets(visitor, ({ queries }) => queries.customer.getPendingBets, {
    options: { from, count, splitEventName: true },
  })
const offerFor = (betId: number) =>
  getCashoutOffer(visitor, ({ queries }) => queries.bet.getOffer, { options: { betId } })
/**
 * The amount is the one the customer has confirmed, which the server compares with its current
 * offer.
 */
const sell = (betId: number, cashoutAmount: number) =>
  doCashOut(visitor, ({ mutations }) => mutations.bet.doCashOut, { options: { betId, cashoutAmount } })

describe('the slip’s information', () => {
  // Each row slices the prices 1.5, 2, 3 and 2. A type that does not fit the number of runners is
  // replaced by one that does. A system's odds are the average over its combinations: 0_2/3 of
  // 1.5, 2 and 3 gives (3 + 4.5 + 6) / 3 = 4.5. In the last row only the first of two bankers
  // counts: 1.5 × (6 + 4 + 6) / 3 = 8.
  it.each([
    { runners: 1, sent: 'e-2', code: 'single', odds: 1.5, offered: 'single' },
    { runners: 2, sent: null, code: 'e-2', odds: 3, offered: 'single e-2' },
    { runners: 2, sent: '0_2/3', code: 'e-2', odds: 3, offered: 'single e-2' },
    { runners: 3, sent: 'e-2', code: 'e-3', odds: 9, offered: 'single e-3 0_2/3' },
    { runners: 3, sent: '0_3/4', code: '0_2/3', odds: 4.5, offered: 'single e-3 0_2/3' },
    { runners: 4, sent: '0_3/4', code: '0_3/4', odds: 9, offered: 'single e-4 0_2/4 0_3/4' },
    { runners: 4, sent: '0_3/4', bankers: 2, code: '1_2/3', odds: 8, offered: 'single e-4 1_2/3' },
  ])('makes $code of $sent with $runners runners', async ({ runners, sent, bankers = 0, code, odds, offered }) => {
    // Bankers are the first entries, as many as the row says, and none by default.
    const entries = pricedAt([1.5, 2, 3, 2]).map((entry, index) => ({ ...entry, banker: index < bankers }))
    const info = await infoOf(entries.slice(0, runners), sent)
    expect(info).toMatchObject({ status: 'OK', slipType: code, totalOdds: odds })
    expect(info.slipTypes?.map((type) => type.code).join(' ')).toBe(offered)
  })

  // A changed price leaves the slip OK, as the information only reports it; a runner that cannot
  // be bet on turns the slip to MARKETS_CHANGED. The last row alters the selection instead of the
  // line, so that it names an event without this runner.
  it.each<[string, string, (selection: Selection) => void]>([
    ['PRICE_UP', 'OK', ({ runner }) => backend.line.setPrice(runner, 2.01)],
    ['PRICE_DOWN', 'OK', ({ runner }) => backend.line.setPrice(runner, 1.99)],
    ['SUSPENDED', 'MARKETS_CHANGED', ({ market }) => backend.line.suspend(market)],
    ['CLOSED', 'MARKETS_CHANGED', ({ runner }) => backend.line.close(runner)],
    ['CLOSED', 'MARKETS_CHANGED', ({ event }) => backend.line.end(event)],
    ['MISSING', 'MARKETS_CHANGED', ({ event }) => backend.line.remove(event)],
    ['MISSING', 'MARKETS_CHANGED', (selection) => (selection.event += 1)],
  ])('reports a runner as %s and the slip as %s', async (marketStatus, status, change) => {
    // The selection goes on holding the price 2, against which 2.01 counts as up and 1.99 as down.
    const [selection] = pricedAt([2])
    change(selection)
    expect(await infoOf([selection])).toMatchObject({ status, entries: [{ marketStatus }] })
  })

  it('combines neither two runners of one event nor too many', async () => {
    const [host] = pricedAt([2])
    // The neighbouring runner belongs to the same event, and one event may stand in a combination
    // once.
    expect((await infoOf([host, { ...host, runner: host.runner + 1 }])).status).toBe('DUPLICATE_EVENT')
    expect((await place(100, [host, host])).accepted).toBe(false)
    // 31 entries are one slip too long; the line has to offer at least that many for this to be
    // tested.
    expect((await infoOf(backend.line.selections().slice(0, 31))).status).toBe('MANY_ENTRIES')
  })
})

describe('a placement', () => {
  const outOfRange = 'stake-out-of-range'

  it('takes the stake once, however often its time stamp comes, and only from its own customer', async () => {
    const selections = pricedAt([2])
    const result = await place(100.1, selections, { timestamp: 7 })
    // With the event suspended a new bet would fail, so an equal reply shows that the stored
    // result was returned and nothing was placed again.
    backend.line.suspend(selections[0].event)
    expect(await place(100.1, selections, { timestamp: 7 })).toEqual(result)
    // 1000 - 100.1, taken once for the two requests.
    expect(customer.balance).toBe(899.9)
    expect(await pending()).toMatchObject({ totalCount: 1, bets: [{ betId: result.betId, stake: 100.1, odds: 2 }] })

    await logIn('1000007')
    // The stamp of another customer does not bring up the stored result: the bet is judged afresh
    // and meets the suspended event.
    expect((await place(100.1, selections, { timestamp: 7 })).accepted).toBe(false)
  })

  it('on a live event waits, and is judged after the wait', async () => {
    const slipEntries = pricedAt([2], 'LIVE')
    // The same stamp each time, because that is how the server recognises a bet that is already
    // waiting.
    const attempt = () => send([{ stake: 100, slipEntries }], { timestamp: 7 })
    expect(await attempt()).toEqual({ duration: 1500, results: [] })
    now += 1000
    expect(await attempt()).toEqual({ duration: 500, results: [] })
    // Suspended during the wait: the bet is judged by the state at the end of it, not by the state
    // when it was first sent.
    backend.line.suspend(slipEntries[0].event)
    now += 500
    expect((await attempt()).results).toMatchObject([{ accepted: false, slipInfo: { status: 'MARKETS_CHANGED' } }])

    backend.line.reopen(slipEntries[0].event)
    // The refusal was not kept under the stamp, so the same request starts a whole new wait.
    expect((await attempt()).duration).toBe(1500)
    now += 1500
    expect((await attempt()).results).toMatchObject([{ accepted: true }])
    // A single stake is gone, although the bet was sent five times.
    expect(customer.balance).toBe(900)
  })

  // DENY_CHANGES refuses even a better price, ALLOW_INCREASE takes the better one only, and
  // ALLOW_CHANGES takes a worse one too.
  it.each([
    ['DENY_CHANGES', 2.1, false],
    ['DENY_CHANGES', 1.9, false],
    ['ALLOW_INCREASE', 2.1, true],
    ['ALLOW_INCREASE', 1.9, false],
    ['ALLOW_CHANGES', 1.9, true],
  ] as const)('under %s, when 2 has become %d, is accepted: %s', async (pcp, odds, accepted) => {
    // The line gets the new price while the request below still claims 2.
    const [selection] = pricedAt([odds])
    expect(await place(100, [{ ...selection, odds: 2 }], { pcp })).toMatchObject({
      accepted,
      slipInfo: { status: accepted ? 'OK' : 'MARKETS_CHANGED', entries: [{ odds }] },
    })
    // An accepted bet is kept at the line's price, not at the one that was sent.
    expect(backend.bets.of(customer).map((bet) => bet.odds)).toEqual(accepted ? [odds] : [])
  })

  // For 1000008 the 300 leaves room for 200 but not for 200.01, and the refused bet uses up
  // nothing. Below 20, with a fraction of a hundredth or negative, a stake is out of range,
  // without harm to the others. Too little money refuses the whole request: 600 + 400.01 exceeds
  // 1000, whereas the last row adds up to exactly 1000.
  it.each([
    { login: '1000004', stakes: [100], codes: ['customer-not-identified'] },
    { login: '1000008', stakes: [300, 200.01, 200], codes: [null, 'bets-limit-exceeded', null] },
    { login: '1000003', stakes: [19.99, 20.001, -50, 20], codes: [outOfRange, outOfRange, outOfRange, null] },
    { login: '1000003', stakes: [600, 400.01], codes: ['not-enough-money', 'not-enough-money'] },
    { login: '1000003', stakes: [333.1, 333.2, 333.7], codes: [null, null, null] },
  ])('of $login with singles of $stakes ends with $codes', async ({ login, stakes, codes }) => {
    // Logging in again as 1000003 finds the same customer, still with the 1000 from beforeEach.
    await logIn(login)
    const before = customer.balance
    const selections = backend.line.selections()
    const { results } = await send(stakes.map((stake, index) => ({ stake, slipEntries: [selections[index]!] })))
    expect(results?.map(({ errorCode }) => errorCode?.replace('betting.', '') ?? null)).toEqual(codes)
    const taken = stakes.filter((_, index) => !codes[index]).reduce((sum, stake) => sum + stake, 0)
    // Compared approximately, because the sum in the test is made with plain floating-point
    // additions.
    expect(customer.balance).toBeCloseTo(before - taken)
  })

  it('is refused during a self-exclusion, and taken after its end', async () => {
    customer.selfExclusion = { from: 0, until: backend.world.now() + 60_000 }
    expect(await place(100, pricedAt([2]))).toMatchObject({ accepted: false, errorCode: 'betting.self-excluded' })
    // The end itself is no longer excluded: a bet at exactly that moment is taken.
    customer.selfExclusion.until = backend.world.now()
    expect((await place(100, pricedAt([2]))).accepted).toBe(true)
  })

  it('can be told to be refused, once', async () => {
    // Arms a refusal for the next bet alone, so the second attempt goes through.
    await visitor.send('POST', '/backend/bets/refuse', {})
    expect(await place(100, pricedAt([2]))).toMatchObject({ accepted: false, errorMessage: expect.any(String) })
    expect((await place(100, pricedAt([2]))).accepted).toBe(true)
  })
})

describe('a freebet', () => {
  it('is good for one bet of its amount, at high enough odds', async () => {
    await logIn('1000007')
    const [low, high] = pricedAt([1.49, 2])
    // This customer starts with three freebets of 500, and odds of 1.49 are too low for each of
    // them.
    expect((await infoOf([low])).freeBets).toMatchObject(
      Array.from({ length: 3 }, () => ({ amount: 500, oddsValid: false })),
    )
    const { freeBetId } = (await infoOf([high])).freeBets![0]!
    const codeOf = async (stake: number, selection: Selection) =>
      (await send([{ stake, slipEntries: [selection], freeBetId }])).results?.[0]?.errorCode
    // The order matters. The first two attempts fail on the odds and on the amount and must leave
    // the freebet unused, or the third could not succeed; the fourth fails because it is spent.
    expect(await codeOf(500, low)).toContain('freebet')
    expect(await codeOf(600, high)).toContain('freebet')
    expect(await codeOf(500, high)).toBeNull()
    expect(await codeOf(500, high)).toContain('freebet')
    expect(customer.balance).toBe(2075)
  })

  it('pays for none of several singles', async () => {
    const { id: freeBetId } = backend.bets.giveFreebet(customer, { amount: 100 })
    // Two bets in one request share one freebet, and neither gets it.
    const { results } = await send(pricedAt([2, 2]).map((entry) => ({ stake: 100, slipEntries: [entry], freeBetId })))
    expect(results).toMatchObject([{ accepted: false }, { accepted: false }])
  })

  // A freebet of 100 at 2.5 makes 250 in all. WIN pays that without the stake, 150; BONUS pays the
  // stake alone, 100; WIN_PLUS_BONUS pays the whole 250. A returned bet pays nothing and gives the
  // freebet back instead.
  it.each([
    ['WIN', 'WIN', 150, 0],
    ['BONUS', 'WIN', 100, 0],
    ['WIN_PLUS_BONUS', 'WIN', 250, 0],
    ['WIN_PLUS_BONUS', 'RETURN', 0, 1],
  ] as const)('of the kind %s that ends with %s pays %d', async (transferType, result, payout, left) => {
    const { id: freeBetId } = backend.bets.giveFreebet(customer, { amount: 100, transferType })
    const { results } = await send([{ stake: 100, slipEntries: pricedAt([2.5]), freeBetId }])
    backend.bets.settle(results![0]!.betId!, result)
    // No stake is subtracted from the 1000, since the freebet stood in for it.
    expect(customer.balance).toBe(1000 + payout)
    expect(backend.bets.freebetsOf(customer).size).toBe(left)
  })
})

describe('settlement', () => {
  // Legs without an entry in won stay undecided. At 1.5, 2 and 3 the combination pays 30 × 9 =
  // 270. The system with its middle leg lost keeps only 1.5 × 3 out of three pairs, so 4.5 / 3 =
  // 1.5 and 45 is paid. One lost leg leaves a pair alive, two leave none, and the system is lost
  // before the third is decided.
  it.each([
    { slipType: 'e-3', won: [true, true, true], outcome: 'WIN', payout: 270 },
    { slipType: 'e-3', won: [true, true], outcome: undefined, payout: 0 },
    { slipType: 'e-3', won: [false], outcome: 'LOSE', payout: 0 },
    { slipType: '0_2/3', won: [true, false, true], outcome: 'WIN', payout: 45 },
    { slipType: '0_2/3', won: [false], outcome: undefined, payout: 0 },
    { slipType: '0_2/3', won: [false, false], outcome: 'LOSE', payout: 0 },
  ])('of $slipType with the legs $won is $outcome', async ({ slipType, won, outcome, payout }) => {
    const selections = pricedAt([1.5, 2, 3])
    await place(30, selections, { slipType })
    // The bets are on the host, so 1:0 wins and a draw of 0:0 loses.
    won.forEach((isWon, index) => backend.line.end(selections[index]!.event, isWon ? [1, 0] : [0, 0]))
    expect(customer.balance).toBe(970 + payout)
    expect(backend.bets.of(customer)[0]?.settlement?.outcome).toBe(outcome)
  })

  it('pays and pushes the balance when the match ends by itself and nobody asks', async () => {
    const { line } = backend
    // The script already holds the final score of regular time, so the test can choose a bet that
    // is going to win.
    const isWon = ({ event }: Selection) => {
      const [host, guest] = line.find(event)!.script.regular.score
      return host > guest
    }
    const selection = line.selections().find(isWon)!
    await place(100, [selection])
    // The spy starts after the placing, so that a push caused by the stake is not counted.
    const push = vi.spyOn(backend.world, 'push')
    line.freeze(false)
    // The line has to run again before the clock jumps to the end of the match; no request
    // follows, so the settlement must come from the backend itself.
    now = line.find(selection.event)!.endsAt
    // The stake of 100 has left 900. Rounding removes the floating-point remainder of the product.
    const availableBalance = 900 + Math.round(100 * selection.odds)
    // Matching the list as a whole also demands exactly one push. The ten seconds of polling fit
    // into the twenty allowed for the test.
    await expect
      .poll(() => push.mock.calls, { timeout: 10_000 })
      .toMatchObject([[customer, { onBalanceChange: { availableBalance } }]])
  }, 20_000)

  it('leaves the ready-made customers their open bets, page by page and without an empty member', async () => {
    await logIn('1000001')
    expect(backend.bets.stakesOf(customer)).toBe(950)
    expect(await pending(0, 2)).toMatchObject({
      totalCount: 3,
      bets: [
        { oddsType: 'system', combiStatus: '2/3', eventId: expect.any(Number), isEnabledForCashout: false },
        { oddsType: 'combi', combiStatus: '', eventNameParts: [], itemsQuantity: 3 },
      ],
    })
    // Starting from 2 skips the first page and leaves the third and last bet.
    const [single] = (await pending(2))!.bets
    expect(single).toMatchObject({ oddsType: 'Исход матча', isLive: true, isEnabledForCashout: true })
    expect(single?.eventNameParts).toHaveLength(2)
    backend.bets.settle(single!.betId, 'LOSE')
    // The lost single held 500 of the 950 at stake.
    expect(backend.bets.stakesOf(customer)).toBe(450)
  })
})

describe('a cash-out', () => {
  it('follows the price, pays what was confirmed, and pays once', async () => {
    const [selection] = pricedAt([2])
    const betId = (await place(100, [selection])).betId!
    // At an unchanged price 93 of the 100 is offered. When the price doubles to 4 the offer halves
    // to 46.5.
    expect(await offerFor(betId)).toMatchObject({ status: 'OK', amount: 93 })
    backend.line.setPrice(selection.runner, 4)
    expect(await sell(betId, 93)).toMatchObject({ reason: 'AMOUNT_CHANGED', newAmount: 46.5 })
    // A confirmed amount of zero is not taken as consent to any offer; it gets the current amount
    // like another outdated one.
    expect(await sell(betId, 0)).toMatchObject({ reason: 'AMOUNT_CHANGED', newAmount: 46.5 })
    backend.line.setPrice(selection.runner, 2)
    // With the price back at 2, the customer still gets the 46.5 that was confirmed and not the
    // higher offer.
    expect(await sell(betId, 46.5)).toMatchObject({ status: 'OK', reason: 'DONE', amount: 46.5 })

    expect(await sell(betId, 46.5)).toMatchObject({ status: 'ERROR', reason: 'BET_ALREADY_CALCULATED' })
    backend.line.end(selection.event, [1, 0])
    // 900 after the stake plus 46.5. The win of the host pays nothing more, as the bet was settled
    // by the cash-out.
    expect(customer.balance).toBe(946.5)
    expect((await pending())?.totalCount).toBe(0)
  })

  it('waits once the event is live, and is not offered while it is suspended', async () => {
    const [selection] = pricedAt([2])
    const betId = (await place(100, [selection])).betId!
    // The bet was placed before the match; what counts for the wait is that the event is live at
    // the sale.
    backend.line.begin(selection.event)
    backend.line.suspend(selection.event)
    expect(await offerFor(betId)).toMatchObject({ status: 'ERROR', msg: expect.any(String) })
    backend.line.reopen(selection.event)
    expect(await sell(betId, 93)).toMatchObject({ reason: 'WAITING', remainingDelay: 1500 })
    now += 1500
    // The same request is repeated after the wait, as for a live bet.
    expect(await sell(betId, 93)).toMatchObject({ reason: 'DONE' })
  })

  it('is neither for a system nor for the bet of somebody else', async () => {
    const system = await place(30, pricedAt([2, 2, 2]), { slipType: '0_2/3' })
    // The sale of a system is refused whatever the amount, so 1 will do.
    expect(await sell(system.betId!, 1)).toMatchObject({ reason: 'DISABLED' })
    const single = await place(100, pricedAt([2]))
    await logIn('1000007')
    // A bet of another customer is reported as missing, although it exists and could be sold by
    // its owner.
    expect(await sell(single.betId!, 93)).toMatchObject({ reason: 'BET_MISSING' })
  })
})
