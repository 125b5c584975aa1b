/*
 * Drives the slip's store through taps, changes of bet mode, news from the line and restarts,
 * against a simulated backend. The helper `t` taps prices, moves the time on, and can hold, break
 * or replace the next answer of an operation, which has to be arranged before the step that sends
 * the request. The tests then compare the store's state, the requests sent, the warnings and the
 * saved slip. Prices have odds of 2 unless a test gives others, so two runners make 4.00 and three
 * make 8.00.
 */
import { SlipStatus, SlipTypeId, type SlipInfo } from '@/api'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { describe, expect, it } from 'vitest'
import { SlipMainButtonMode, SlipModalWarningType, TopLevelTabs } from './enums'
import type { SlipListItem } from './records'
import { toSlipEntry } from './rules/entries'
import { useSlipSelectedEntriesStore } from './selectedEntries.store'
import { getSlipEntryId as idOf } from './slipEntryId'
import { listen, useSlipInTests } from './testing/slipForTests'

const t = useSlipInTests()
const { SINGLE, EXPRESS, SYSTEM } = SlipTypeId
/**
 * Reading takes the requests away, so a second call lists only those sent since the first. Some
 * tests call it just to start from an empty list.
 */
const askedTypes = () => t.takeSent('getBatchSlipInfo').map(({ slipType }) => slipType)
const prices = (count: number) => Array.from({ length: count }, (_, place) => t.price(place))

/** The next answer is one group of these runners, otherwise like the slip's first. */
function answerWith(items: SlipListItem[], changes: Partial<SlipInfo>) {
  // Copies the group that the slip holds at this moment, so at least one runner must have been
  // answered before. The changes come last and override the copy.
  const group = { ...t.slip.combiOrFirstSlip, entries: items.map(toSlipEntry), ...changes }
  const getBatchSlipInfo = { ts: 1, data: { slipEntries: [group] } }
  t.answerNext('getBatchSlipInfo', { data: { queries: { betSlip: { getBatchSlipInfo } } } })
}

async function countRefreshes() {
  // Drops what was sent earlier. Ten seconds then hold three refreshes, at about 3, 6 and 9
  // seconds, which is why tests expect 3 from a slip that is still being refreshed.
  askedTypes()
  await t.pass(10_000)
  return askedTypes().length
}

describe('taps', () => {
  it('open the slip with the first runner, make an express of two, and close it with the last', async () => {
    const announced = listen(AppBusEvent.SLIP_SELECTION_CHANGE)
    const [a, b] = [t.price(0, 1.5), t.price(1, 3)]
    await t.tap(a)
    expect(t.slip).toMatchObject({ isHidden: false, betMode: SINGLE, stakeInputValue: '20' })
    await t.tap(b)
    expect(t.slip).toMatchObject({ betMode: EXPRESS, formattedTotalOdds: '4.50' })
    await t.tap(a)
    expect(t.slip).toMatchObject({ betMode: SINGLE, formattedTotalOdds: '3.00' })
    await t.tap(b)
    expect(t.slip).toMatchObject({ isHidden: true, slipEventsCount: 0, stakeInputValue: '0' })
    // Four taps send three requests, because removing the last runner leaves nothing to ask for.
    // The removal before it still names the type from before, 'e-2'.
    expect(askedTypes()).toEqual([null, 'e-2', 'e-2'])
    expect(announced.map(({ selected }) => selected.length)).toEqual([1, 2, 1, 0])
    expect(t.savedSlip).toBeNull()
  })

  it.each([
    { multiSinglesEnabled: true, count: 2 },
    { multiSinglesEnabled: false, count: 1 },
  ])('on one event leave $count with several singles $multiSinglesEnabled', async ({ multiSinglesEnabled, count }) => {
    t.configure({ multiSinglesEnabled })
    // Another outcome of the same event. The two cannot be combined, so they stay as two singles,
    // or the later one replaces the earlier where several singles are switched off.
    const second = t.price(0, 3, { outcome: 1 })
    await t.tap(t.price(0), second)
    expect(t.slip).toMatchObject({ betMode: SINGLE, slipEventsCount: count, isSyncInProgress: false })
    expect(t.selection.at(-1)).toBe(idOf(second))
  })

  it('that come faster than the answers still make an express', async () => {
    await t.tap(t.price(0))
    // Clicks without waiting, so the third runner is tapped while the second is still unanswered.
    // Odds of 8.00 prove that all three were counted.
    t.slip.handleRunnerClick(t.price(1))
    await t.tap(t.price(2))
    expect(t.slip).toMatchObject({ betMode: EXPRESS, slipType: 'e-3', formattedTotalOdds: '8.00' })
  })

  it('close the slip when its only runner goes before the first answer', async () => {
    const price = t.price(0)
    t.slip.handleRunnerClick(price)
    await t.tap(price)
    expect(t.slip).toMatchObject({ isHidden: true, slipEventsCount: 0, isSyncInProgress: false })
  })

  it('add nothing to a full slip', async () => {
    const [a, b] = [t.price(0), t.price(1)]
    await t.tap(a)
    // The answer to the second runner lowers the limit to two, so the tap after it finds the slip
    // full.
    answerWith([a, b], { maxSlipSize: 2, slipType: 'e-2' })
    await t.tap(b, t.price(0, 3, { outcome: 1 }))
    expect(t.warnings).toEqual([{ type: SlipModalWarningType.SLIP_LIMIT_REACHED }])
    expect(t.slip).toMatchObject({ slipEventsCount: 2, betMode: EXPRESS })
  })

  it('start a new slip while the cleared one still slides away', async () => {
    await t.tap(t.price(0))
    t.slip.clearBetList()
    const next = t.price(1)
    t.slip.handleRunnerClick(next)
    // The end of the old slip's slide arrives after the new tap. Whatever it clears must not
    // include the runner just chosen.
    t.slip.handleDisplayAnimationEnd(false)
    await t.settle()
    expect(t.selection).toEqual([idOf(next)])
  })
})

describe.each([true, false])('late answers, with filtering %s', (outdatedEventsFilteringEnabled) => {
  it.each(['first', 'last'])('do no harm when the overtaken one comes %s', async (order) => {
    t.configure({ outdatedEventsFilteringEnabled })
    await t.tap(...prices(2))
    const c = t.price(2)
    // The first held answer belongs to adding the third runner, the second to removing it again.
    // The older one is therefore out of date in either order.
    const releaseOld = t.holdAnswer('getBatchSlipInfo')
    await t.tap(c)
    const releaseNew = t.holdAnswer('getBatchSlipInfo')
    await t.tap(c)
    if (order === 'first') await releaseOld()
    // Without filtering, the overtaken answer is let in and leaves no total until the newer one
    // comes. In the other cases the 4.00 of the first two runners still stands.
    expect(t.slip.formattedTotalOdds).toBe(order === 'first' && !outdatedEventsFilteringEnabled ? '-' : '4.00')
    await releaseNew()
    // Brings the old answer last in the second case. In the first case it was released above, and
    // the repeated call must change nothing.
    await releaseOld()
    expect(t.slip).toMatchObject({ formattedTotalOdds: '4.00', isSyncInProgress: false, slipEventsCount: 2 })
  })

  it('of a refresh do not bring back the bet mode from before', async () => {
    t.configure({ outdatedEventsFilteringEnabled })
    await t.tap(...prices(3))
    const release = t.holdAnswer('getBatchSlipInfo')
    // Sends a refresh for the express, whose answer is held until the system has been chosen.
    await t.pass(3000)
    await t.finish(t.slip.selectBetMode(SYSTEM))
    await release()
    expect(t.slip).toMatchObject({ betMode: SYSTEM, slipType: '0_2/3' })
  })
})

it('takes no bet on the odds from before a removal', async () => {
  await t.logIn()
  await t.tap(...prices(3))
  // The removal goes through in the slip but its request fails, so the odds at hand are still
  // those of three runners. Betting stays blocked until the next refresh brings 4.00 for the two
  // that are left.
  t.breakNext('getBatchSlipInfo', 'offline')
  await t.tap(t.price(2))
  t.slip.cancelSlipAdding()
  await t.place(100)
  expect(t.takeSent('makeBatchSlip')).toEqual([])
  await t.pass(3000)
  expect(t.slip).toMatchObject({ formattedTotalOdds: '4.00', placeBetButtonDisabled: false })
})

describe('an addition that fails', () => {
  it('is given up when the server refuses it', async () => {
    const [a, b] = [t.price(0), t.price(1)]
    await t.tap(a)
    answerWith([a, b], { status: SlipStatus.ODDS_LIMIT, message: 'Too high' })
    await t.tap(b)
    expect(t.warnings).toEqual([{ type: SlipModalWarningType.GENERIC_WARNING, message: 'Too high' }])
    expect(t.selection).toEqual([idOf(a)])
    expect(t.slip).toMatchObject({ betMode: SINGLE, isSyncInProgress: false })
    // A refused addition must not stop the regular refresh.
    expect(await countRefreshes()).toBe(3)
  })

  // These are the two ways out that the connection dialog offers: asking again keeps the second
  // runner, cancelling drops it.
  it.each([
    { choice: 'syncAddedSlipItems', betMode: EXPRESS, slipEventsCount: 2 },
    { choice: 'cancelSlipAdding', betMode: SINGLE, slipEventsCount: 1 },
  ] as const)('for want of a connection waits for $choice', async ({ choice, ...outcome }) => {
    await t.tap(t.price(0))
    t.breakNext('getBatchSlipInfo', 'offline')
    await t.tap(t.price(1))
    expect(t.warnings).toEqual([{ type: SlipModalWarningType.CONNECTION_ERROR }])
    void t.slip[choice]()
    await t.settle()
    expect(t.slip).toMatchObject({ ...outcome, isSyncInProgress: false })
    expect(await countRefreshes()).toBe(3)
  })

  it('as a combination falls back to singles until a runner goes', async () => {
    const [a, b] = [t.price(0), t.price(1)]
    await t.tap(a)
    answerWith([a, b], { status: SlipStatus.DUPLICATE_LEAGUE })
    await t.tap(b)
    // After the refused 'e-2' the slip asks for singles by itself, without a tap. Removing a
    // runner lifts the block on the express.
    expect(askedTypes()).toEqual([null, 'e-2', 'single'])
    expect(t.slip).toMatchObject({ isMultiSinglesMode: true, expressModeAvailable: false, systemModeAvailable: false })
    await t.tap(b)
    expect(t.slip.expressModeAvailable).toBe(true)
  })
})

describe('bet modes', () => {
  it('only note a mode that does not fit; the button then closes the slip', async () => {
    await t.tap(...prices(2))
    askedTypes()
    await t.finish(t.slip.selectBetMode(SYSTEM))
    // Two runners are too few for a system, so the mode is noted without asking the server, and
    // pressing the main button closes the slip instead of placing a bet.
    expect(askedTypes()).toEqual([])
    expect(t.slip.mainButtonMode).toBe(SlipMainButtonMode.NOT_ENOUGH_EVENTS)
    await t.place()
    expect(t.slip.isHidden).toBe(true)
  })

  it('take no bet of a type that the server has not answered for', async () => {
    await t.logIn()
    await t.tap(...prices(3))
    // The request for the system fails, so no answer covers the chosen type. The bet is held back
    // until the refresh has brought one for '0_2/3'.
    t.breakNext('getBatchSlipInfo', 'offline')
    await t.finish(t.slip.selectBetMode(SYSTEM))
    t.slip.cancelSlipAdding()
    await t.place(100)
    expect(t.takeSent('makeBatchSlip')).toEqual([])
    await t.pass(3000)
    expect(t.slip).toMatchObject({ betMode: SYSTEM, slipType: '0_2/3', placeBetButtonDisabled: false })
  })

  it('lead from singles to an express again, and keep singles that were chosen by hand', async () => {
    await t.tap(...prices(2))
    await t.finish(t.slip.selectBetMode(SINGLE))
    // Removes one runner and adds another, which makes two again. Singles chosen by hand must not
    // turn into an express by this.
    await t.tap(t.price(1), t.price(2))
    expect(t.slip.isMultiSinglesMode).toBe(true)
    await t.finish(t.slip.selectBetMode(EXPRESS))
    expect(t.slip).toMatchObject({ betMode: EXPRESS, slipType: 'e-2' })
  })

  it('follow a system from five runners down to two', async () => {
    const five = prices(5)
    await t.tap(...five)
    askedTypes()
    await t.finish(t.slip.selectBetMode(SYSTEM))
    await t.finish(t.slip.selectSystemValue('0_3/5'))
    // Removes three of the five runners, one after the other.
    await t.tap(...five.slice(2))
    // The first two entries come from choosing the system and its value. Each removal then names
    // the type known before it: '0_3/5' with five runners, '0_3/4' with four. The last names none,
    // and the two runners left become an express.
    expect(askedTypes()).toEqual(['0_2/5', '0_3/5', '0_3/5', '0_3/4', null])
    expect(t.slip.betMode).toBe(EXPRESS)
  })

  it('offer bankers from four runners on, as many as the server allows', async () => {
    await t.tap(...prices(3))
    await t.finish(t.slip.selectBetMode(SYSTEM))
    expect(t.slip.bankersAvailable).toBe(false)
    await t.tap(t.price(3))
    expect(t.slip.bankersAvailable).toBe(true)
    await t.finish(t.slip.toggleBanker(idOf(t.price(0))))
    // One of the four runners is now the banker, so the system is two out of the other three. The
    // other runners' banker switches are disabled because the one allowed is taken.
    expect(t.slip.selectedSystemValue).toBe('1_2/3')
    expect(t.slip.betEvents.map(({ bankerDisabled }) => bankerDisabled)).toEqual([false, true, true, true])
  })
})

describe('slip and line', () => {
  it('tell each other of locks and odds, and the slip ignores its own news', async () => {
    const locks = listen(AppBusEvent.SPORT_EVENTS_STATUS_CHANGED)
    const moves = listen(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED)
    const price = t.price(0)
    const key = { event: price.event, market: price.market, runner: price.runner }
    await t.tap(price)
    t.backend.line.suspend(price.runner)
    await t.pass(6000)
    t.backend.line.reopen(price.runner)
    t.backend.line.setPrice(price.runner, 2.5)
    await t.pass(6000)
    // Several refreshes pass in each wait, yet a lock, its lifting and the new odds are each
    // announced once.
    expect(locks).toEqual(
      ['SUSPENDED', null].map((marketStatus) => ({ source: 'slip', events: [{ ...key, marketStatus }] })),
    )
    expect(moves).toEqual([{ source: 'slip', events: [{ ...key, odds: 2.5 }] }])

    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { source: 'line', events: [{ ...key, odds: 3 }] })
    // The 4 carries the slip's own source and is ignored, so the 3 from the line remains.
    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { source: 'slip', events: [{ ...key, odds: 4 }] })
    expect(t.slip.betEvents).toMatchObject([{ odd: '3.00' }])
  })

  // A closed runner goes once the timeout of ten seconds has run out, while a suspended one may
  // stay. Suspending after the close does not save it, reopening does.
  it.each([
    { steps: ['close'], stays: false },
    { steps: ['suspend'], stays: true },
    { steps: ['close', 'suspend'], stays: false },
    { steps: ['close', 'reopen'], stays: true },
  ] as const)('after $steps the runner stays: $stays', async ({ steps, stays }) => {
    t.configure({}, { deleteClosedEventTimeout: 10_000 })
    const price = t.price(0)
    await t.tap(price, t.price(1))
    for (const step of steps) {
      t.backend.line[step](price.runner)
      await t.pass(3000)
    }
    await t.pass(10_000)
    expect(t.selection.includes(idOf(price))).toBe(stays)
  })

  it.each([1, 2])('accepting the changes drops %i blocked of two runners', async (blocked) => {
    const both = prices(2)
    await t.tap(...both)
    for (const { runner } of both.slice(0, blocked)) t.backend.line.suspend(runner)
    await t.pass(3000)
    expect(t.slip.mainButtonMode).toBe(SlipMainButtonMode.MUST_ACCEPT_CHANGES)
    await t.place()
    // The blocked runners come first, so the rest of the list is what must remain: one runner, or
    // none when both are blocked.
    expect(t.selection).toEqual(both.slice(blocked).map(idOf))
    expect(t.slip).toMatchObject({ betMode: SINGLE, mustAcceptChanges: false, isPendingChanges: false })
  })

  it('the odds are asked for at once when the application comes back, also behind a refresh from before', async () => {
    const price = t.price(0)
    await t.tap(price)
    const release = t.holdAnswer('getBatchSlipInfo')
    await t.pass(3000)
    // The price changes while a refresh is held. The event must send a new request at once, and
    // the older answer, released afterwards, must not undo its odds.
    t.backend.line.setPrice(price.runner, 1.5)
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    await t.settle()
    expect(t.slip.betEvents).toMatchObject([{ odd: '1.50' }])
    await release()
    expect(t.slip.betEvents).toMatchObject([{ odd: '1.50' }])
  })

  it('the refresh rests while the list is scrolled', async () => {
    await t.tap(t.price(0))
    t.slip.setUpdateLockStatus(true)
    expect(await countRefreshes()).toBe(0)
    t.slip.setUpdateLockStatus(false)
    expect(await countRefreshes()).toBe(3)
  })
})

describe('the saved slip', () => {
  async function restart() {
    // Lets the work under way finish before the restart, so that the new start finds what has been
    // saved.
    await t.settle()
    t.restart()
    await t.settle()
  }

  it('comes back with its stakes, without what was removed or has closed', async () => {
    const [a, b, closed, removed] = [t.price(0), t.price(1), t.price(2), t.price(3)]
    await t.tap(a, b, closed, removed)
    await t.finish(t.slip.selectBetMode(SINGLE))
    t.slip.updateStakeValueInMultiSingles({ id: idOf(b), value: '77' })
    await t.tap(removed)
    t.backend.line.close(closed.runner)
    await restart()
    expect(t.slip.betEvents).toMatchObject([
      { id: idOf(a), betValue: '20', competitors: ['Host', 'Guest'] },
      { id: idOf(b), betValue: '77' },
    ])
    expect(t.slip).toMatchObject({ betMode: SINGLE, restoringSlipFromLS: false, isSyncInProgress: false })
    expect(await countRefreshes()).toBe(3)

    // Several singles cannot stand once they are switched off, so the slip is emptied and its
    // saved copy goes too.
    t.configure({ multiSinglesEnabled: false })
    await t.settle()
    expect(t.selection).toEqual([])
    expect(t.savedSlip).toBeNull()
  })

  it('comes back with the stakes that were typed last, which no answer has followed', async () => {
    const [a, b] = [t.price(0), t.price(1)]
    await t.tap(a, b)
    // Typing a stake brings no answer from the server, so the saving must not depend on one.
    t.slip.summaryInputChange('100')
    await restart()
    expect(t.slip.stakeInputValue).toBe('100')

    await t.finish(t.slip.selectBetMode(SINGLE))
    t.slip.updateStakeValueInMultiSingles({ id: idOf(b), value: '70' })
    await restart()
    expect(t.slip.betEvents).toMatchObject([{ betValue: '20' }, { betValue: '70' }])
  })

  it('outlives a start without connection', async () => {
    await t.tap(...prices(2))
    // Breaks the request that restores the slip. The selection stays empty, but the saved copy
    // must be kept for the next start.
    t.breakNext('getBatchSlipInfo', 'offline')
    await restart()
    expect(t.selection).toEqual([])
    await restart()
    expect(t.slip).toMatchObject({ betMode: EXPRESS, slipEventsCount: 2 })
  })

  it('gives way to a tap, and leaves the new slip alone', async () => {
    await t.tap(t.price(0))
    // Holds the answer to the restoring request, so that the tap comes first and the saved runner
    // arrives too late to be taken in.
    const release = t.holdAnswer('getBatchSlipInfo')
    await restart()
    const tapped = t.price(1)
    await t.tap(tapped)
    await release()
    expect(t.selection).toEqual([idOf(tapped)])
    expect(t.savedSlip).toMatchObject({ selectedEntriesIds: [idOf(tapped)] })
  })

  // Covers broken JSON, valid JSON of the wrong kind, and the right outline with an empty group
  // and an entry that lacks most of its fields.
  it.each(['{', 'null', '[]', '{"batchedSlipInfo":{"slipEntries":[null,{"entries":[{"event":"1"}]}]}}'])(
    'is thrown away without a word when it reads %s',
    async (text) => {
      localStorage.setItem('duv2_slip', text)
      await restart()
      expect(t.slip).toMatchObject({ slipEventsCount: 0, restoringSlipFromLS: false })
      expect(t.savedSlip).toBeNull()
      expect(t.warnings).toEqual([])
    },
  )
})

// With the unsettled bets known, an empty slip opens at them. Opened earlier, it shows the slip's
// own tab and must not jump when the bets arrive.
it.each([
  { time: 'after', tab: TopLevelTabs.MY_BETS },
  { time: 'before', tab: TopLevelTabs.SLIP },
])('opens without a selection, $time the unsettled bets are known, at $tab, and stays there', async ({ time, tab }) => {
  await t.logIn()
  t.restart()
  if (time === 'after') await t.settle()
  // The request goes through the small store as a counter, and the slip's store reacts to it.
  useSlipSelectedEntriesStore().requestOpen()
  await t.settle()
  expect(t.slip).toMatchObject({ isHidden: false, activeTopTabId: tab })
})
