/*
 * Plays whole placements through the slip against a simulated backend: runners are tapped, a stake
 * is set, the button is pressed, and what the slip shows is compared with what the backend has
 * booked. The thread through most tests is the timestamp of a placement. While the outcome is
 * unknown, a further press must repeat the same bet under the same timestamp; after a definite
 * result the next press is a new bet. Answers are lost, held or replaced and the clock is moved by
 * hand, so that a test can put an event exactly between two steps.
 */
import { PriceChangePolicy, SlipTypeId } from '@/api'
import { getApiClient, GqlApiAccessDeniedError } from '@/api/client'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useCustomerDataStore, useCustomerFinanceStore, useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { useIdentificationStateStore } from '@/identification'
import { useAppsFlyer } from '@/device/services/attribution'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createRandom } from '../../backend/random.ts'
import { LeaveBetResultChoice, SlipMainButtonMode, SlipModalWarningType, SlipResultState, TopLevelTabs } from './enums'
import type { SlipListItem } from './records'
import { getSlipEntryId } from './slipEntryId'
import { listen, useSlipInTests } from './testing/slipForTests'

const t = useSlipInTests()
const { INITIAL, WAIT_FOR_RETRY, SUCCESS, ERROR } = SlipResultState
/**
 * A bet on such a price is answered with a delay first: the slip waits in WAIT_FOR_RETRY and sends
 * the bet again by itself.
 */
const live = { betline: 'LIVE' } as const
const success = { resultState: SUCCESS, activeTopTabId: TopLevelTabs.SLIP }
/**
 * What the slip shows when a press turns out to repeat a bet that may already have been sent: no
 * result panel, but the list of bets, and an empty slip.
 */
const myBets = { resultState: INITIAL, activeTopTabId: TopLevelTabs.MY_BETS, slipEventsCount: 0 }
const logOut = () => t.finish(useUserStore().signOut())
const setPolicy = (policy: PriceChangePolicy) => t.finish(useCustomerDataStore().savePriceChangePolicy(policy))

let account: Awaited<ReturnType<typeof t.logIn>>
/**
 * Taken from the books of the backend, so a bet counts here even if the slip never heard of it.
 */
const stakesPlaced = () => account.placedBets().map(({ stake }) => stake)
beforeEach(async () => void (account = await t.logIn()))

it('takes bets of an identified customer also while the identification service is down', async () => {
  useIdentificationStateStore().setIdentificationState(null)
  await t.tap(t.price(0))
  t.slip.selectFastBet(20)
  expect(t.slip.mainButtonMode).toBe(SlipMainButtonMode.READY_TO_PLACE_BET)
})

it('places an express at what the slip shows, reports it, and empties the slip once the panel is gone', async () => {
  // The spies stand in for both services, so nothing is reported outside and the calls can be read
  // afterwards.
  const goals = vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  const attribution = vi.spyOn(useAppsFlyer(), 'trackSportBet').mockResolvedValue()
  const news = listen(AppBusEvent.NEW_BET_HAS_BEEN_PLACED)
  const countBefore = t.slip.pendingBetsCount
  const first = t.price(0, 1.5)
  await t.tap(first, t.price(1, 3))
  t.slip.selectFastBet(100)
  // The odds multiply, 1.5 by 3 gives 4.5, and a stake of 100 then wins 450.
  expect(t.slip).toMatchObject({ formattedTotalOdds: '4.50', maxPrize: 450 })

  await t.place()
  expect(account.placedBets()).toMatchObject([{ type: 'EXPRESS', stake: 100, odds: 4.5 }])
  expect(t.slip).toMatchObject({ resultState: SUCCESS, totalBetsAccepted: 1, pendingBetsCount: countBefore + 1 })
  expect(news).toHaveLength(1)
  expect(t.savedSlip).toBeNull()
  const betId = String(account.placedBets()[0]?.id)
  expect(goals.mock.calls).toMatchObject([
    [
      'zSubmitSlipOK',
      {
        submitSlipData: { multiodinar: false, fastBets: 100, ok: { [betId]: { slipType: { 'e-2': 'prematch' } } } },
        submitSlipDataID: [{ [first.event]: { [first.market]: String(first.runner) } }, {}],
      },
    ],
  ])
  expect(attribution.mock.calls).toMatchObject([[{ betId, price: 100, odds: 4.5, count: 1, login: '1000001' }]])

  // A keyboard still reaches the card below the result.
  await t.finish(t.slip.removeBetClick(getSlipEntryId(first)))
  // The choice takes effect only when the panel's animation ends. Until then both runners stay,
  // also the one whose removal was just asked for.
  t.slip.handleSlipResultLeave(LeaveBetResultChoice.CLEAR_ALL)
  expect(t.selection).toHaveLength(2)
  t.endAnimation()
  expect(t.selection).toEqual([])
  expect(t.slip.resultState).toBe(INITIAL)
})

describe('one intended bet is one bet', () => {
  it('however often the button is pressed', async () => {
    await t.tap(t.price(0, 2, live))
    t.slip.summaryInputChange('100')
    // Not awaited, so that the press inside the next line meets this one still under way.
    void t.slip.handleMainButtonClick()
    await t.place()
    expect(t.slip.resultState).toBe(WAIT_FOR_RETRY)
    await t.place()
    await t.pass(1500)
    expect(t.slip.resultState).toBe(SUCCESS)
    await t.place()
    await t.place()
    // The two requests are the first sending and the client's own repeat after the delay. None of
    // the additional presses, before or after the success, adds a third.
    expect(t.takeSent('makeBatchSlip')).toHaveLength(2)
    expect(stakesPlaced()).toEqual([100])
  })

  it('whatever happens to the slip during the delay', async () => {
    const price = t.price(0, 2, live)
    await t.tap(price)
    await t.place(100)
    // From here on everything that could alter the bet is tried during the delay: new odds,
    // another stake, a second runner, removal, clearing and leaving the tab.
    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events: [{ ...price, odds: 9 }], source: 'line' })
    t.slip.summaryInputChange('999')
    await t.tap(t.price(1))
    await t.finish(t.slip.removeBetClick(getSlipEntryId(price)))
    t.slip.clearBetList()
    t.endAnimation()
    t.slip.switchToMyBets()
    await t.pass(1500)

    const [first, repeat] = t.takeSent('makeBatchSlip')
    // The repeat is compared as a whole, so neither the odds of 9 nor the stake of 999 may have
    // slipped into it.
    expect(repeat).toEqual(first)
    expect(t.selection).toEqual([getSlipEntryId(price)])
    expect(stakesPlaced()).toEqual([100])
  })

  it('when the server makes it wait and turns the repeat away: the next press is still the same bet', async () => {
    await t.tap(t.price(0, 2, live))
    await t.place(100)
    expect(t.slip.resultState).toBe(WAIT_FOR_RETRY)
    const errorCode = 'PIN_CODE_VERIFICATION_NEEDED'
    // This answers the repeat, not the first sending. It says nothing about what became of the
    // first, so the outcome counts as unknown instead of refused.
    t.answerNext('makeBatchSlip', { errors: [{ extensions: { errorCode, message: 'PIN' } }] })
    await t.pass(1500)
    expect(t.slip).toMatchObject({ resultState: ERROR, isOutcomeUnknown: true })

    t.slip.resetResultErrorState()
    await t.place()
    const stamps = t.takeSent('makeBatchSlip').map(({ timestamp }) => timestamp)
    // Guards the next check: a single request would have a single timestamp anyway.
    expect(stamps.length).toBeGreaterThan(1)
    expect(new Set(stamps).size).toBe(1)
  })

  // The recoveries below differ in what happens after the lost answer, but each has to end with
  // the same runner and the stake of 100 in the slip, because the next press is expected to find
  // the first bet again.
  async function failToAdd() {
    t.slip.resetResultErrorState()
    t.breakNext('getBatchSlipInfo', 'offline')
    await t.tap(t.price(1))
    t.slip.cancelSlipAdding()
  }

  async function beTurnedAway() {
    t.slip.resetResultErrorState()
    // An error in answer to a repeat must not wipe out the memory of the first sending, which may
    // have been booked.
    t.answerNext('makeBatchSlip', { errors: [{ extensions: { errorCode: 'BUSY', message: 'Busy' } }] })
    await t.place()
    t.slip.resetResultErrorState()
  }

  async function placeAnother() {
    t.slip.clearBetList()
    t.endAnimation()
    await t.tap(t.price(1))
    await t.place(30)
    // The first tap meets the result of the bet of 30 and empties the slip, the second puts the
    // earlier runner back.
    await t.tap(t.price(1), t.price(0))
    t.slip.summaryInputChange('100')
  }

  async function logOutAndIn() {
    await logOut()
    await t.logIn()
    // The stake is typed again, so that the press after the login means the same bet as before.
    t.slip.summaryInputChange('100')
  }

  it.each([
    { between: 'the error is closed', recover: async () => t.slip.resetResultErrorState() },
    { between: 'the application is started anew', recover: async () => t.restart() },
    { between: 'an addition is given up', recover: failToAdd },
    { between: 'the next press meets an error', recover: beTurnedAway },
    { between: 'another bet is placed', recover: placeAnother, placed: [100, 30] },
    { between: 'the customer logs in again', recover: logOutAndIn },
  ])('when its answer is lost and $between; the next press shows it', async ({ recover, placed = [100] }) => {
    const countBefore = t.slip.pendingBetsCount
    await t.tap(t.price(0))
    // Here "lost" means that the backend books the bet and only the answer goes missing. The count
    // of open bets therefore rises although the slip shows an error.
    t.breakNext('makeBatchSlip', 'lost')
    await t.place(100)
    expect(t.slip).toMatchObject({ resultState: ERROR, pendingBetsCount: countBefore + 1 })
    expect(t.slip.placeBetErrorText).not.toBe('')

    await recover()
    await t.settle()
    await t.place()
    expect(t.slip).toMatchObject(myBets)
    // Checked in the books: the press that followed the recovery has added no second bet of 100.
    expect(stakesPlaced()).toEqual(placed)
  })

  it.each(['SERVICE_SUSPENDED', 'CAPTCHA_NEEDED'])(
    "when its answer is lost and the client's own repeat meets %s",
    async (errorCode) => {
      await t.tap(t.price(0))
      const send = fetch
      // Makes one request fail after it has reached the backend. The real function is put back
      // first, so that only this request is hit, and the error is set up after the sending, so
      // that it meets the client's repeat and not the first request.
      vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
        vi.stubGlobal('fetch', send)
        await send(...request)
        t.answerNext('makeBatchSlip', { errors: [{ extensions: { errorCode, message: 'Not now' } }] })
        // This is how fetch reports a broken connection, which tells the client nothing about
        // whether the bet arrived.
        throw new TypeError('Failed to fetch')
      })
      await t.place(100)
      expect(t.slip).toMatchObject({ resultState: ERROR, isOutcomeUnknown: true })
      t.slip.resetResultErrorState()
      await t.place()
      expect(t.slip).toMatchObject(myBets)
      expect(stakesPlaced()).toEqual([100])
    },
  )

  // After "lost" the bet of 100 is in the books, so 500 must not be booked as well. After
  // "offline" nothing had arrived, and the press books 500. The slip cannot tell these cases apart
  // beforehand and shows the list of bets in both.
  it.each([
    { kind: 'lost', held: 100 },
    { kind: 'offline', held: 500 },
  ] as const)('when the stake is changed after "$kind": the bet of $held is shown', async ({ kind, held }) => {
    const attribution = vi.spyOn(useAppsFlyer(), 'trackSportBet').mockResolvedValue()
    await t.tap(t.price(0))
    t.breakNext('makeBatchSlip', kind)
    await t.place(100)
    t.slip.resetResultErrorState()
    await t.place(500)
    expect(stakesPlaced()).toEqual([held])
    expect(t.slip).toMatchObject(myBets)
    expect(t.slip.pendingBets[0]?.stake).toBe(held)
    // Reported once, with the stake that was really booked and not the one typed last.
    expect(attribution.mock.calls).toMatchObject([[{ price: held }]])
  })

  it.each([
    { change: 'added', place: 2 },
    { change: 'removed', place: 1 },
  ])('and a runner that is $change after a lost answer makes another', async ({ place }) => {
    await t.tap(t.price(0), t.price(1))
    t.breakNext('makeBatchSlip', 'lost')
    await t.place(100)
    t.slip.resetResultErrorState()
    // Tapping price 2 adds it, while price 1 is in the slip already and is taken out by the tap.
    // Either way the runners differ from those of the lost bet, so this is a new one, with an
    // ordinary success.
    await t.tap(t.price(place))
    await t.place(200)
    expect(t.slip).toMatchObject(success)
    expect(stakesPlaced()).toEqual([100, 200])
  })

  it('and does not come back with the next start, although its answer brought new odds', async () => {
    const price = t.price(0)
    await t.tap(price)
    // The backend's price moves before the press, so the answer brings odds that the slip did not
    // have. Taking them over changes the slip after the bet was accepted, and that change must not
    // write the slip back to storage.
    t.backend.line.setPrice(price.runner, 2.1)
    await t.place(100)
    expect(t.slip).toMatchObject({ ...success, totalOdds: 2.1 })
    expect(t.savedSlip).toBeNull()
  })

  it('when its answer is lost and a closed runner then leaves by itself', async () => {
    t.configure({}, { deleteClosedEventTimeout: 2000 })
    const [open, closed] = [t.price(0), t.price(1)]
    await t.tap(open, closed)
    await t.finish(t.slip.selectBetMode(SlipTypeId.SINGLE))
    t.backend.line.close(closed.runner)
    await t.pass(3000)
    t.breakNext('makeBatchSlip', 'lost')
    await t.place()
    // The time for removing the closed runner runs out while the error is on show. It has to stay
    // until the error is closed, and goes right after that.
    await t.pass(2000)
    expect(t.selection).toHaveLength(2)

    t.slip.resetResultErrorState()
    await t.pass(1)
    expect(t.selection).toEqual([getSlipEntryId(open)])
    await t.place(20)
    // One bet of 20 and not two: unlike a runner removed by hand, one that leaves by itself does
    // not turn the next press into a new bet.
    expect(stakesPlaced()).toEqual([20])
  })

  it('and a bet that is meant twice is two, even within one millisecond', async () => {
    await t.tap(t.price(0))
    await t.place(100)
    // Leaving the result is what ends the first bet. The clock is not moved on purpose before the
    // next press, so the two placements need different timestamps even when the time is the same.
    t.slip.handleSlipResultLeave(LeaveBetResultChoice.SAVE_ALL)
    await t.settle()
    await t.place(100)
    expect(stakesPlaced()).toEqual([100, 100])
  })

  it('over a thousand placements with answers lost at random', { timeout: 120_000 }, async () => {
    // The fixed seed makes a run repeatable, with the same stakes and choices each time.
    const random = createRandom(7)
    const prices = [t.price(0, 1.5), t.price(1, 2.25), t.price(2, 3.1)]
    const { customer } = account
    // A thousand stakes of at most 49.99 cost less than 50,000, so the money lasts to the end and
    // no bet fails for want of it.
    t.backend.world.customers.changeBalance(customer, 100_000, Date.now())
    // The slip has to learn of the new balance before the first press.
    await t.finish(useCustomerFinanceStore().loadData())
    const centsBefore = Math.round(customer.balance * 100)
    // This share also hits the repeats, so a bet can lose its answer several times in a row.
    t.backend.mishaps.add({ kind: 'lost', operation: 'makeBatchSlip', share: 0.1 })
    const meant: { cents: number; runners: number[] }[] = []
    let unknownOutcomes = 0

    // Runners are chosen only when the slip is empty. The slice starts at a random place, so it
    // takes the last one, two or all three prices.
    while (meant.length < 1000) {
      // Most bets keep the runners of the last one, which spares the test two questions in three.
      if (t.selection.length === 0) await t.tap(...prices.slice(Math.floor(random() * prices.length)))
      // Whole cents from 2000 to 4999, that is stakes from 20.00 to 49.99.
      const cents = 2000 + Math.floor(random() * 3000)
      // Noted once per intended bet and before the first press, however many presses it takes.
      meant.push({ cents, runners: t.slip.slipEntries.map(({ runner }) => runner) })
      if (random() < 0.1) t.breakNext('makeBatchSlip', random() < 0.7 ? 'lost' : 'offline')
      await t.place(cents / 100)
      let isRepeat = false
      // The press that repeats may itself end in an error, so this goes on until the outcome is
      // known.
      while (t.slip.resultState === ERROR) {
        unknownOutcomes += 1
        isRepeat = true
        t.slip.resetResultErrorState()
        await t.place()
      }
      expect(t.slip).toMatchObject(isRepeat ? myBets : success)
      // A repeated bet has left the slip on the list of bets, so the tab is set back before the
      // next round.
      t.slip.selectTopTab(TopLevelTabs.SLIP)
      t.slip.handleSlipResultLeave(random() < 0.1 ? LeaveBetResultChoice.CLEAR_ALL : LeaveBetResultChoice.SAVE_ALL)
      t.endAnimation()
    }

    // Without enough unknown outcomes the comparison below would prove little about repeats.
    expect(unknownOutcomes).toBeGreaterThan(50)
    const placed = account.placedBets()
    // The order is compared too, so a missing bet, a double one or one with another's stake would
    // show.
    expect(
      placed.map(({ stake, legs }) => ({
        cents: Math.round(stake * 100),
        runners: legs.map(({ runner }) => runner.id),
      })),
    ).toEqual(meant)
    // The sum is kept in whole cents and divided once at the end. Subtracting amounts such as 20.1
    // a thousand times would gather rounding errors, and the exact comparison would fail.
    expect(customer.balance).toBe(meant.reduce((rest, { cents }) => rest - cents, centsBefore) / 100)
    await t.finish(useCustomerFinanceStore().loadData())
    expect(t.slip.balance).toBe(customer.balance)
  })
})

// A press that has to wait for the customer's record is dropped if the customer changes the stake
// or the runners meanwhile: neither 500 nor 5000 is booked. A change of price is not the
// customer's doing, and the bet of 500 goes on.
it.each([
  { event: 'a chip is touched', happen: () => t.slip.selectFastBet(5000), stakes: [] },
  { event: 'another runner joins', happen: () => t.slip.handleRunnerClick(t.price(1)), stakes: [] },
  { event: 'a price rises', happen: (item: SlipListItem) => t.backend.line.setPrice(item.runner, 2.1), stakes: [500] },
])('books $stakes when 500 was pressed, and $event before the record of the customer is there', async (given) => {
  const item = t.price(0)
  await t.tap(item)
  t.slip.selectFastBet(500)
  // Without the record the press cannot go through at once; it waits for the answer that is held
  // in the next line.
  useCustomerDataStore().setCustomerData(null)
  const release = t.holdAnswer('getUserData')
  void t.slip.handleMainButtonClick()
  await t.settle()
  given.happen(item)
  // Gives the slip time to hear of the new price while the press is still waiting.
  await t.pass(4000)
  await release()
  expect(stakesPlaced()).toEqual(given.stakes)
})

describe('the end of the session', () => {
  it('ends a delayed bet: it is not sent for the next customer', async () => {
    await t.tap(t.price(0, 2, live))
    await t.place(100)
    await logOut()
    expect(t.slip).toMatchObject({ resultState: INITIAL, pendingBetsCount: 0, activeTopTabId: TopLevelTabs.SLIP })
    // The chosen runner outlives the session, so the next customer does find something that could
    // be sent.
    expect(t.selection).toHaveLength(1)
    const next = await t.logIn('1000007')
    // Well past the 1500 ms after which a delayed bet is repeated in the tests above.
    await t.pass(5000)
    expect(t.takeSent('makeBatchSlip')).toEqual([])
    expect(next.placedBets()).toEqual([])
  })

  it.each([
    { answer: 'arrives', isCutOff: false },
    { answer: 'is cut off', isCutOff: true },
  ])('shows no result of a bet whose answer $answer afterwards', async ({ isCutOff }) => {
    await t.tap(t.price(0))
    const release = t.holdAnswer('makeBatchSlip')
    t.slip.summaryInputChange('100')
    void t.slip.handleMainButtonClick()
    await t.settle()
    // The waiting request is ended by the client itself, so the placement fails instead of getting
    // an answer. That failure must not appear as an error of the closed session either.
    if (isCutOff) getApiClient().clearQueue()
    useAuthStore().setLoggedIn(false)
    await release()
    expect(t.slip).toMatchObject({ resultState: INITIAL, placeBetErrorText: '' })
  })

  it('places no second bet when it comes before the customer has read of the first', async () => {
    await t.tap(t.price(0))
    await t.place(100)
    // The session ends with the success still on show. As nobody has left the result, the same bet
    // after the login counts as a repeat and leads to the list of bets.
    useAuthStore().setLoggedIn(false)
    await t.logIn()
    await t.place(100)
    expect(t.slip).toMatchObject(myBets)
    expect(stakesPlaced()).toEqual([100])
  })

  it("keeps one customer's lost answer from the first result of the next", async () => {
    await t.tap(t.price(0))
    t.breakNext('makeBatchSlip', 'lost')
    await t.place(100)
    await logOut()
    const next = await t.logIn('1000007')
    await t.place(30)
    // An ordinary success shows that the unknown outcome was not carried over. Otherwise this bet
    // of 30 would be taken for a repeat and would end on the list of bets.
    expect(t.slip).toMatchObject(success)
    expect(next.placedBets()).toMatchObject([{ stake: 30 }])
  })

  it('sends no bet for the next customer that has waited for the record of the one before', async () => {
    await t.tap(t.price(0))
    t.slip.summaryInputChange('100')
    const customer = useCustomerDataStore()
    const record = customer.customerData
    customer.setCustomerData(null)
    // While the press waits for the record, the session ends and a record appears all the same.
    // Checking only that a record is there would let the bet through, so the press must also
    // notice that its session is over.
    vi.spyOn(useUserStore(), 'loadCustomerData').mockImplementation(async () => {
      useAuthStore().setLoggedIn(false)
      customer.setupCustomerData(record!)
      await t.settle()
    })
    void t.slip.handleMainButtonClick()
    await t.pass(1000)
    expect(t.takeSent('makeBatchSlip')).toEqual([])
  })

  it('is left to the application when the server finds it out first', async () => {
    await t.tap(t.price(0))
    t.backend.mishaps.add({ kind: 'session-ended' })
    // The error is passed on to the caller, and the slip shows no result panel of its own for it.
    await expect(t.place(100)).rejects.toBeInstanceOf(GqlApiAccessDeniedError)
    expect(t.slip.resultState).toBe(INITIAL)
  })
})

describe('a refusal', () => {
  it('for want of money leads to a deposit, also when no push has told of the balance', async () => {
    await t.tap(t.price(0))
    // Changed directly in the backend, so the slip still believes in the old balance when it sends
    // the bet. The refusal must make it find out the 50, which is too little for 100.
    Object.assign(account.customer, { balance: 50, balanceChanged: account.customer.balanceChanged + 1 })
    await t.place(100)
    expect(t.slip.resultState).toBe(ERROR)
    t.slip.resetResultErrorState()
    expect(t.slip.mainButtonMode).toBe(SlipMainButtonMode.NOT_ENOUGH_BALANCE)
  })

  it('shows its reason; the next try is a new placement', async () => {
    await t.tap(t.price(0))
    t.backend.world.bets.refuseNext({ code: 'betting.bets-limit-exceeded', text: 'Too much today' })
    await t.place(100)
    expect(t.slip).toMatchObject({ resultState: ERROR, placeBetErrorText: 'Too much today', limitsExceeded: true })

    // With the error on show a press only closes it; the bet is sent by the press after that.
    await t.place()
    expect(t.slip).toMatchObject({ resultState: INITIAL, placeBetErrorText: '', limitsExceeded: false })
    await t.place()
    const [refused, accepted] = t.takeSent('makeBatchSlip')
    // A refusal is a definite outcome, so the timestamp is not used again, unlike after a lost
    // answer.
    expect(accepted?.timestamp).not.toBe(refused?.timestamp)
    expect(stakesPlaced()).toEqual([100])
  })

  const answerWithError = () =>
    t.answerNext('makeBatchSlip', { errors: [{ extensions: { errorCode: 'BUSY', message: 'Busy' } }] })
  // Two singles need two refusals; with one, the other single would be accepted and the result
  // would be a success.
  const refuseTwo = () => [1, 2].forEach(() => t.backend.world.bets.refuseNext())

  // The same error as in the tests of lost answers, but here it meets the first sending. Nothing
  // can have been booked before it, so the next press starts a new bet.
  it.each([
    { refused: 'by an error', mode: SlipTypeId.EXPRESS, refuse: answerWithError },
    { refused: 'as two singles', mode: SlipTypeId.SINGLE, refuse: refuseTwo },
  ])('$refused leaves nothing that the next bet could be taken for', async ({ mode, refuse }) => {
    await t.tap(t.price(0), t.price(1))
    await t.finish(t.slip.selectBetMode(mode))
    refuse()
    await t.place()
    expect(t.slip.resultState).toBe(ERROR)
    t.slip.resetResultErrorState()
    await t.place()
    expect(t.slip).toMatchObject(success)
    const [refused, accepted] = t.takeSent('makeBatchSlip')
    expect(accepted?.timestamp).not.toBe(refused?.timestamp)
  })

  it('for a fallen price comes back as a question', async () => {
    await setPolicy(PriceChangePolicy.ALLOW_INCREASE)
    const price = t.price(0, 2.1)
    await t.tap(price)
    // The fall from 2.10 to 2.05 is not yet known to the slip when it sends. This policy lets
    // prices rise only, so the bet is refused and the button then asks about the new price.
    t.backend.line.setPrice(price.runner, 2.05)
    await t.place(100)
    t.slip.resetResultErrorState()
    expect(t.slip).toMatchObject({ mainButtonMode: SlipMainButtonMode.MUST_ACCEPT_CHANGES, marketsChanged: false })
    expect(t.slip.betEvents).toMatchObject([{ odd: '2.05', originalOdd: '2.10', oddChangeVariant: 'DOWN' }])

    // The second of two quick presses meets the acceptance under way, and must not place the bet.
    void t.slip.handleMainButtonClick()
    await t.place()
    expect(stakesPlaced()).toEqual([])
    // Only a press after the acceptance is finished places the bet, at the accepted 2.05.
    await t.place()
    expect(account.placedBets()).toMatchObject([{ stake: 100, odds: 2.05 }])
  })
})

// The columns tell whether the customer is asked after a rise and after a fall. The rise comes
// first and is checked alone, so that for ALLOW_INCREASE the question is seen to come from the
// fall.
it.each([
  { policy: PriceChangePolicy.ALLOW_CHANGES, up: false, down: false },
  { policy: PriceChangePolicy.ALLOW_INCREASE, up: false, down: true },
  { policy: PriceChangePolicy.DENY_CHANGES, up: true, down: true },
])('$policy asks at the button of an express, and on the cards of singles', async ({ policy, up, down }) => {
  await setPolicy(policy)
  const [rising, falling] = [t.price(0), t.price(1)]
  await t.tap(rising, falling)
  t.backend.line.setPrice(rising.runner, 2.1)
  await t.pass(3000)
  expect(t.slip.mustAcceptChanges).toBe(up)
  t.backend.line.setPrice(falling.runner, 1.9)
  await t.pass(3000)
  expect(t.slip.mustAcceptChanges).toBe(down)

  await t.finish(t.slip.selectBetMode(SlipTypeId.SINGLE))
  // For singles the question moves from the button to the cards, so one open question does not
  // hold up the other bets.
  expect(t.slip.mustAcceptChanges).toBe(false)
  expect(t.slip.betEvents).toMatchObject([{ showAcceptButton: up }, { showAcceptButton: down }])
  await t.finish(t.slip.acceptSinglePriceChanges(getSlipEntryId(falling)))
  await t.place()
  // Only the fallen price was accepted. Where the rise needs an answer as well, that single is
  // left out and just the one at 1.9 is placed; otherwise both go.
  expect(account.placedBets().map(({ odds }) => odds)).toEqual(up ? [1.9] : [2.1, 1.9])
})

describe('singles of which one is refused', () => {
  it.each([
    { choice: LeaveBetResultChoice.CLEAR_ALL, kept: [] },
    { choice: LeaveBetResultChoice.SAVE_ALL, kept: [0, 1, 2] },
    { choice: LeaveBetResultChoice.SAVE_UNACCEPTED, kept: [0, 2] },
  ])('leave $kept after $choice', async ({ choice, kept }) => {
    const prices = [t.price(0), t.price(1), t.price(2)]
    const ids = prices.map(getSlipEntryId)
    await t.tap(...prices)
    await t.finish(t.slip.selectBetMode(SlipTypeId.SINGLE))
    // The refusal below hits the 30, the 40.5 is accepted, and the stake of 0 is not placed at
    // all. One accepted bet is enough for a success.
    ids.forEach((id, place) => t.slip.updateStakeValueInMultiSingles({ id, value: ['30', '40.5', '0'][place] ?? '' }))
    t.backend.world.bets.refuseNext()
    await t.place()
    expect(stakesPlaced()).toEqual([40.5])
    expect(t.slip).toMatchObject({ resultState: SUCCESS, totalBetsAccepted: 1, totalEntriesInSlip: 3 })

    t.slip.handleSlipResultLeave(choice)
    t.endAnimation()
    await t.settle()
    // SAVE_UNACCEPTED keeps places 0 and 2: the refused single and also the one without a stake,
    // since neither was accepted.
    expect(t.selection).toEqual(kept.map((place) => ids[place]))
    expect(t.slip.betEvents.map(({ id }) => id)).toEqual(t.selection)
  })
})

// The tap closes the result and clears out the placed runner. If that was the runner tapped, it is
// not put in again; another one becomes the only entry.
it.each([
  { tapped: 'a placed runner', place: 0, left: 0 },
  { tapped: 'another one', place: 1, left: 1 },
])('a tap on $tapped while the result shows leaves $left in the slip', async ({ place, left }) => {
  await t.tap(t.price(0))
  await t.place(100)
  await t.tap(t.price(place))
  expect(t.slip).toMatchObject({ resultState: INITIAL, slipEventsCount: left })
})

describe('a freebet', () => {
  it('that is not chosen yet promises no win, and no limit of the hidden stake stands in the way', async () => {
    t.backend.world.bets.giveFreebet(account.customer, { amount: 100 })
    await t.tap(t.price(0))
    t.slip.summaryInputChange('1')
    t.slip.setFreeBetSwitchChecked(true)
    expect(t.slip).toMatchObject({
      maxPrize: 0,
      mainButtonMode: SlipMainButtonMode.READY_TO_PLACE_BET,
      placeBetButtonDisabled: true,
    })
  })

  async function chooseFreeBet() {
    const freebet = t.backend.world.bets.giveFreebet(account.customer, { amount: 100 })
    await t.tap(t.price(0, 2.5))
    t.slip.summaryInputChange('100')
    // Gives the slip a third amount beside the typed 100. The tests below expect 20 once the
    // freebet is gone, so neither 100 nor 350 may come back.
    await t.finish(t.slip.saveBetSlipConfiguration({ useStandardBet: true, standardBetAmount: 350 }))
    t.slip.setFreeBetSwitchChecked(true)
    expect(t.slip.placeBetButtonDisabled).toBe(true)
    t.slip.setSelectedFreeBet(String(freebet.id))
    return freebet
  }

  it('pays the stake, and is gone afterwards', async () => {
    const { balance } = account.customer
    await chooseFreeBet()
    // A second runner makes the bet an express, and the chosen freebet has to survive that.
    await t.tap(t.price(1))
    await t.place()
    expect(account.placedBets()).toMatchObject([{ type: 'EXPRESS', stake: 100, freebet: { amount: 100 } }])
    // The stake of 100 was paid by the freebet, so the money is untouched.
    expect(account.customer.balance).toBe(balance)
    t.slip.handleSlipResultLeave(LeaveBetResultChoice.SAVE_ALL)
    expect(t.slip).toMatchObject({ freeBetSwitchChecked: false, currentFreeBet: null, freeBetOptions: [] })
  })

  it('is offered with its amount as the language writes money', async () => {
    useRootStore().formatMoneyLocale = 'en'
    await chooseFreeBet()
    // The space after the sign is a non-breaking one, which an ordinary space in the expected text
    // would not match.
    expect(t.slip.freeBetOptions).toMatchObject([{ freeBetAmount: '₽\u00a0100' }])
  })

  it('is given up for several singles', async () => {
    await chooseFreeBet()
    // This outcome turns the slip into several singles, and the freebet that was already chosen
    // has to be dropped with it.
    await t.tap(t.price(0, 3, { outcome: 1 }))
    expect(t.slip).toMatchObject({ isMultiSinglesMode: true, freeBetSwitchChecked: false, selectedFreeBetId: '' })
  })

  it('that another phone has spent is offered no more, and leaves the least stake', async () => {
    const freebet = await chooseFreeBet()
    // Taken away only in the backend, so the slip goes on offering the freebet until the server
    // refuses it.
    t.backend.world.bets.freebetsOf(account.customer).delete(freebet)
    await t.place()
    await t.pass(10_000)
    expect(t.warnings).toEqual([{ type: SlipModalWarningType.FREEBET_VALIDATION_ERROR }])
    expect(t.slip).toMatchObject({ freeBetOptions: [], freeBetSwitchChecked: false, stakeValue: 20 })
    expect(account.placedBets()).toEqual([])
  })

  it.each(['chosen', 'placed'])('that was just being %s leaves the least stake to the next start', async (step) => {
    await chooseFreeBet()
    // The answer never comes before the restart, so in the "placed" case the application stops in
    // the middle of a placement.
    t.holdAnswer('makeBatchSlip')
    if (step === 'placed') void t.slip.handleMainButtonClick()
    await t.settle()
    t.restart()
    await t.settle()
    expect(t.slip).toMatchObject({ slipEventsCount: 1, currentFreeBet: null, stakeValue: 20 })
  })

  it('that is refused gives a warning in place of a result, and prices go on being refreshed', async () => {
    await chooseFreeBet()
    t.backend.world.bets.refuseNext({ code: 'betting.freebet-not-valid' })
    await t.place()
    expect(t.slip.resultState).toBe(INITIAL)
    expect(t.warnings).toEqual([{ type: SlipModalWarningType.FREEBET_VALIDATION_ERROR }])
    // Empties the record, so that only the questions of the next 10,000 ms are counted.
    t.takeSent('getBatchSlipInfo')
    await t.pass(10_000)
    expect(t.takeSent('getBatchSlipInfo')).toHaveLength(3)

    // Giving up the freebet by hand brings back a bet with money, and the refusal does not stand
    // in its way.
    t.slip.setFreeBetSwitchChecked(false)
    t.slip.setSelectedFreeBet('')
    await t.place()
    expect(t.slip).toMatchObject(success)
  })
})

it('refreshes prices after an empty answer, but not while a success shows', async () => {
  await t.tap(t.price(0))
  // The answer arrives but holds no data, so it tells neither success nor refusal. The slip shows
  // no result, and the bet still counts as open.
  t.answerNext('makeBatchSlip', { data: { mutations: { betSlip: { makeBatchSlip: { ts: 1, data: null } } } } })
  await t.place(100)
  expect(t.slip.resultState).toBe(INITIAL)
  t.takeSent('getBatchSlipInfo')
  await t.pass(10_000)
  expect(t.takeSent('getBatchSlipInfo')).toHaveLength(3)

  await t.place()
  await t.pass(10_000)
  expect(t.takeSent('getBatchSlipInfo')).toEqual([])
  const [unanswered, second] = t.takeSent('makeBatchSlip')
  // The same timestamp as before: had the unanswered bet been booked after all, the second press
  // would not make another.
  expect(second?.timestamp).toBe(unanswered?.timestamp)
})
