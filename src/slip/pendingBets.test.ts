/*
 * Loads the open bets of a customer page by page from the test backend and compares the rows on
 * show with the requests that were sent. Before a test the customer is brought to 40 open bets,
 * the first page of 15 is loaded and the record of requests is emptied, so a test counts only what
 * it causes itself. Later tests break, hold or replace an answer, or move the clock to see the
 * refresh timer at work.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useUserStore } from '@/customer/session'
import { beforeEach, expect, it } from 'vitest'
import { legOf } from '../../backend/betting/bet.ts'
import type { Customer } from '../../backend/customers.ts'
import { BetCashOutMode } from './cashout/enums'
import { TopLevelTabs } from './enums'
import { useSlipInTests } from './testing/slipForTests'

const t = useSlipInTests()
/**
 * Writes a request as "15 from 30". Reading also empties the record, which is why some tests call
 * this and drop the result.
 */
const pagesAsked = () => t.takeSent('getPendingBets').map(({ from, count }) => `${count} from ${from}`)
const loadMore = () => t.finish(t.slip.loadMorePendingBets())
let addBet: (owner?: Customer) => void

beforeEach(async () => {
  const { customer } = await t.logIn()
  const { bets, line } = t.backend.world
  const legs = [line.offer(t.price(0).runner)].flatMap((offer) => (offer ? legOf(offer) : []))
  // The bet goes straight into the backend, so the slip learns of it only by loading.
  addBet = (owner = customer) =>
    bets.accept(owner, { type: 'SINGLE', legs, stake: 20, systemSize: undefined, freebet: undefined })
  // Counts up to 40 whatever the customer had before, so the page sums hold: 15, 15 and 10.
  while (bets.pendingOf(customer).length < 40) addBet()
  await t.finish(t.slip.loadPendingBets())
  pagesAsked()
})

it('loads page after page to the end', async () => {
  expect(t.slip).toMatchObject({ pendingBetsLoaded: true, pendingBetsCount: 40 })
  // The third call has nothing left to ask for, hence two requests below.
  for (let page = 0; page < 3; page++) await loadMore()
  expect(pagesAsked()).toEqual(['15 from 15', '15 from 30'])
  expect(t.slip.myBets).toHaveLength(40)
})

it('shows every bet once when one is placed between two pages', async () => {
  addBet()
  // A new bet can shift the places in the list, so a page may bring a row that is already held.
  // The set of ids tells a repeated row from a missing one, which the length alone would not.
  for (let page = 0; page < 4; page++) await loadMore()
  expect(t.slip.myBets).toHaveLength(41)
  expect(new Set(t.slip.myBets.map(({ id }) => id)).size).toBe(41)
})

it('can load more again after a page has failed', async () => {
  t.breakNext('getPendingBets', 'offline')
  await expect(loadMore()).rejects.toBeInstanceOf(Error)
  await loadMore()
  expect(t.slip.myBets).toHaveLength(30)
})

it('leaves out only the bets that it cannot read, and still comes to the end of the list', async () => {
  const answer = (...bets: unknown[]) =>
    t.answerNext('getPendingBets', {
      data: { queries: { customer: { getPendingBets: { ts: 1, data: { totalCount: 3, bets } } } } },
    })
  // The unreadable row still counts towards the total of 3. With bet 1 here and bet 2 on the next
  // page three rows have been received, so the last call asks for nothing. Counting only the two
  // shown rows would make it ask on and on.
  answer(null, { betId: 1, stake: 100, combiStatus: null })
  await t.finish(t.slip.loadPendingBets())
  expect(t.slip.myBets).toMatchObject([{ id: 1 }])
  answer({ betId: 2, stake: 100 })
  await loadMore()
  pagesAsked()
  await loadMore()
  expect(t.slip.myBets).toMatchObject([{ id: 1 }, { id: 2 }])
  expect(pagesAsked()).toEqual([])
})

it('knows why there is no list until the next load', async () => {
  t.breakNext('getPendingBets', 'offline')
  const failure: unknown = await t.finish(t.slip.loadPendingBets()).catch((error: unknown) => error)
  expect(t.slip.pendingBetsFailure).toBe(failure)
  const load = t.slip.loadPendingBets()
  // Read before the load is awaited: the old failure has to go when a load starts, not when it
  // succeeds.
  expect(t.slip.pendingBetsFailure).toBeUndefined()
  await t.finish(load)
})

it('refreshes by one timer, keeping the rows that are on screen', async () => {
  // Two loads at once must not leave two timers, or an interval would bring two requests.
  await t.finish(Promise.all([t.slip.loadPendingBets(), t.slip.loadPendingBets()]))
  await loadMore()
  pagesAsked()
  t.slip.selectTopTab(TopLevelTabs.MY_BETS)
  await t.pass(t.slip.pendingBetsUpdateInterval)
  t.slip.selectTopTab(TopLevelTabs.SLIP)
  await t.pass(t.slip.pendingBetsUpdateInterval)
  // With the list open the refresh covers both loaded pages, 30 rows; with the slip in front the
  // first page is enough.
  expect(pagesAsked()).toEqual(['30 from 0', '15 from 0'])
})

it('refreshes at once when the application comes back to the front, but only a list that a timer keeps current', async () => {
  const comeBack = async () => {
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    await t.settle()
  }
  await comeBack()
  expect(pagesAsked()).toEqual(['15 from 0'])
  t.breakNext('getPendingBets', 'offline')
  // The load rejects as intended. What counts is that it leaves no timer, so coming back
  // afterwards asks nothing.
  await t.finish(t.slip.loadPendingBets()).catch(() => {})
  pagesAsked()
  await comeBack()
  expect(pagesAsked()).toEqual([])
})

it('shows a new bet beside the one that stood alone on the open list', async () => {
  await t.finish(useUserStore().signOut())
  const { customer } = await t.logIn('1000008')
  addBet(customer)
  await t.finish(t.slip.loadPendingBets())
  t.slip.selectTopTab(TopLevelTabs.MY_BETS)
  addBet(customer)
  await t.finish(t.slip.loadPendingBets(true))
  expect(t.slip.myBets).toHaveLength(2)
})

it('takes no list that comes after the end of the session', async () => {
  const release = t.holdAnswer('getPendingBets')
  // Not awaited, because its answer is held until the customer has signed out.
  void t.slip.loadPendingBets()
  await t.settle()
  await t.finish(useUserStore().signOut())
  await release()
  expect(t.slip).toMatchObject({ myBets: [], pendingBetsCount: 0, pendingBetsLoaded: false })
})

it('follows the end of a cash-out', () => {
  const [sold, refused] = t.slip.myBets
  t.slip.resolveCashout({ betId: sold?.id, result: BetCashOutMode.SUCCESS })
  t.slip.resolveCashout({ betId: refused?.id, result: BetCashOutMode.ERROR })
  expect(t.slip.pendingBetsCount).toBe(39)
  // The sold bet has left the list, so the refused one moves to the front, unchanged but for the
  // offer to sell it.
  expect(t.slip.myBets[0]).toEqual({ ...refused, cashOutAvailable: false })
})
