/*
 * Checks the amounts of the slip: the one stake of the summary, the stakes that singles have of
 * their own, and the saved settings that preset them. The tests drive the store as a screen would,
 * with taps, keys, focus and blur, against a backend that can hold, delay or fail an answer. They
 * then read the store's fields, or take the requests that were sent. Answers and timers move on
 * only through calls such as `settle`, `pass`, `finish` and `send`, so the order of those calls is
 * part of what is tested.
 */
import { SlipTypeId } from '@/api'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useCustomerDataStore, useCustomerFinanceStore, useUserStore } from '@/customer/session'
import { describe, expect, it, vi } from 'vitest'
import { SlipMainButtonMode } from './enums'
import type { SlipListItem } from './records'
import { SlipKeyboardAction, StakeInputErrorKind } from './rules/stakeText'
import { getSlipEntryId, type SlipEntryId } from './slipEntryId'
import { useSlipInTests } from './testing/slipForTests'

const t = useSlipInTests()
const action = SlipKeyboardAction.NUMBER

/**
 * Sends one key per character, to the single named by `id` or else to the summary.
 * `stakeValueIsPredefined` is read again for each key, so the first may replace a preset amount
 * while the next ones extend it. An empty string sends no key at all.
 */
function type(digits: string, id?: SlipEntryId) {
  for (const value of digits) {
    if (id) t.slip.handleSinglesMobileInput({ id, action, value })
    else t.slip.handleStakeInput({ action, value, removeCurrentValue: t.slip.stakeValueIsPredefined })
  }
}

/**
 * Returns the ids in the order of the taps. The mode is chosen last, because `selectBetMode`
 * merely notes a mode while there is no slip to apply it to.
 */
async function makeSingles() {
  const [a, b] = [t.price(0), t.price(1)]
  await t.tap(a, b)
  await t.finish(t.slip.selectBetMode(SlipTypeId.SINGLE))
  return [getSlipEntryId(a), getSlipEntryId(b)] as const
}

/**
 * A second tap on a selected runner takes it out again.
 */
const remove = (price: SlipListItem) => t.tap(price)

/**
 * Focuses the stake of the first selected runner without typing, to show that a touch alone does
 * not make the stake the customer's own.
 */
function touchStakeAndRemove(price: SlipListItem) {
  const [last] = t.selection
  if (last) t.slip.onMultiSinglesInputFocus(last)
  return remove(price)
}

function removeFromSameStake(price: SlipListItem) {
  t.slip.setLocalSameStakeForSingles(true)
  return remove(price)
}

/**
 * The first `settle` lets the slip hear of the closed runner before the restart; the second lets
 * the restored slip come to rest.
 */
async function closeAndRestart({ runner }: SlipListItem) {
  t.backend.line.close(runner)
  await t.settle()
  t.restart()
  await t.settle()
}

// The stake is 100 and the first runner moves to odds of 3, so one runner wins 100 × 3 = 300. The
// second runner stands at 2, which gives 100 × 3 × 2 = 600, and there the server is asked as well.
it.each([
  { runners: 1, win: 300, isServerAsked: false },
  { runners: 2, win: 600, isServerAsked: true },
])('shows the possible win of a moved price at once, with $runners in the slip', async (given) => {
  const items = [t.price(0), t.price(1)].slice(0, given.runners)
  await t.tap(...items)
  t.slip.summaryInputChange('100')
  // Takes away the requests made so far, so that the last check sees only those that the moved
  // price causes.
  t.takeSent('getBatchSlipInfo')

  const moved = { ...items[0]!, odds: 3 }
  t.backend.line.setPrice(moved.runner, moved.odds)
  useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events: [moved], source: 'line' })
  await t.settle()
  expect(t.slip.maxPrize).toBe(given.win)
  expect(t.takeSent('getBatchSlipInfo').length > 0).toBe(given.isServerAsked)
})

describe('the stake of the summary', () => {
  // The preset 50 gives way to the 2, and the 5 extends it to 25. Leaving the field and coming
  // back does not make a typed amount a preset one, so the 7 ends in 257.
  it('is replaced by a key when it was preset, and extended when it was typed', async () => {
    await t.tap(t.price(0))
    t.slip.selectFastBet(50)
    t.slip.summaryInputFocus()
    type('25')
    t.slip.summaryInputBlur()
    t.slip.summaryInputFocus()
    type('7')
    expect(t.slip).toMatchObject({ stakeInputValue: '257', selectedFastMoneyValue: null })
  })

  // If the answer marked the stake as preset again, the 5 would replace the 1 and the result would
  // be 50 instead of 150.
  it('is left alone by an answer that arrives between two keys', async () => {
    const release = t.holdAnswer('getBatchSlipInfo')
    await t.tap(t.price(0))
    t.slip.summaryInputFocus()
    type('1')
    await release()
    type('50')
    expect(t.slip.stakeInputValue).toBe('150')
  })

  it('loses the focus to the settings', () => {
    t.slip.summaryInputFocus()
    t.slip.setSlipSettingsVisibility(true)
    expect(t.slip).toMatchObject({ summaryInputFocused: false, stakeInputValue: '0' })
  })

  // One amount lies below the minimum of 20, the other above the maximum of 500000. The press only
  // moves the stake to the nearer limit; the button then asks the guest to log in.
  it.each([
    ['5', '20'],
    ['9000000', '500000'],
  ])('is brought from %s to %s by the button, which places nothing', async (typed, fixed) => {
    await t.tap(t.price(0))
    t.slip.summaryInputChange(typed)
    expect(t.slip.mainButtonMode).toBe(SlipMainButtonMode.INCORRECT_RANGE)
    await t.place()
    expect(t.slip).toMatchObject({ stakeInputValue: fixed, mainButtonMode: SlipMainButtonMode.NOT_LOGGED_IN })
  })

  // `toBe` compares identity: the rows must be the very same array after the keys. Two stakes of
  // 50 make 100, and at odds of 2 they win 200.
  it('redraws no row', async () => {
    await makeSingles()
    t.slip.setLocalSameStakeForSingles(true)
    const rows = t.slip.betEvents
    type('50')
    expect(t.slip).toMatchObject({ multiSinglesTotalPrice: 100, maxPrize: 200 })
    expect(t.slip.betEvents).toBe(rows)
  })
})

describe('the stakes of singles', () => {
  // 60 fits the balance of 100, but 60 + 50 = 110 does not, so the mark goes to the 50. The wait
  // is long enough for the new odds to arrive, which must change neither the stakes nor the mark.
  it('outlast answers, with one mark on the one typed last', async () => {
    await t.logIn()
    useCustomerFinanceStore().setBalance(100, Infinity)
    const [a, b] = await makeSingles()
    type('60', a)
    type('50', b)
    t.backend.line.setPrice(t.price(0).runner, 2.2)
    await t.pass(9000)
    expect(t.slip.betEvents).toMatchObject([{ betValue: '60', odd: '2.20' }, { betValue: '50' }])
    expect(t.slip.betEvents.map(({ stakeInputError }) => stakeInputError !== '')).toEqual([false, true])
    expect(t.slip.mainButtonMode).toBe(SlipMainButtonMode.NOT_ENOUGH_BALANCE)
  })

  // A stake typed for the remaining runner stays with it as 300. Where nothing was typed, or one
  // stake held for all, the 5000 of the summary comes back.
  it.each([
    { typed: '300', leaves: 'is removed', leave: remove, left: '300' },
    { typed: '300', leaves: 'has closed before a restart', leave: closeAndRestart, left: '300' },
    { typed: '300', leaves: 'is removed from under one stake for all', leave: removeFromSameStake, left: '5000' },
    { typed: '', leaves: 'is removed', leave: remove, left: '5000' },
    { typed: '', leaves: 'is removed after a tap on the stake', leave: touchStakeAndRemove, left: '5000' },
  ])('after typing "$typed" leave $left to the last one when the other $leaves', async ({ typed, leave, left }) => {
    const [last, other] = [t.price(0), t.price(0, 3, { outcome: 1 })]
    await t.tap(last)
    t.slip.summaryInputChange('5000')
    await t.tap(other)
    type(typed, getSlipEntryId(last))
    await leave(other)
    expect(t.slip).toMatchObject({ slipEventsCount: 1, stakeInputValue: left })
  })

  // Rounding matters here: in floating point 40.3 - 20.1 gives 20.199999999999996, slightly less
  // than 20.2, so an unrounded limit would refuse the second stake.
  it('may use up the balance to the cent', async () => {
    await t.logIn()
    useCustomerFinanceStore().setBalance(40.3, Infinity)
    const [a, b] = await makeSingles()
    t.slip.updateStakeValueInMultiSingles({ id: a, value: '20.1' })
    t.slip.updateStakeValueInMultiSingles({ id: b, value: '20.2' })
    expect(t.slip).toMatchObject({ multiSinglesTotalPrice: 40.3, notEnoughBalance: false })
  })

  // The limit of a row is the balance less the other row's stake, 100 - 20 = 80, whatever the row
  // itself holds.
  it.each([
    { typed: '60', highest: 80, of: 'a stake that counts' },
    { typed: '7', highest: 80, of: 'one below the minimum, which takes nothing from the balance' },
  ])('leave $highest of a balance of 100 to $of', async ({ typed, highest }) => {
    await t.logIn()
    useCustomerFinanceStore().setBalance(100, Infinity)
    const [a] = await makeSingles()
    type(typed, a)
    expect(t.slip.betEvents).toMatchObject([{ betValue: typed, maxAvailableBet: highest }, { betValue: '20' }])
  })

  // Focus drops the preset stake, and blur does not bring it back: both rows read 0, which leaves
  // nothing to place.
  it('count for nothing when they are focused and left empty', async () => {
    await t.logIn()
    for (const id of await makeSingles()) {
      t.slip.onMultiSinglesInputFocus(id)
      t.slip.onMultiSinglesInputBlur(id)
    }
    expect(t.slip.betEvents).toMatchObject([{ betValue: '0' }, { betValue: '0' }])
    expect(t.slip.placeBetButtonDisabled).toBe(true)
  })
})

describe('the settings', () => {
  it('of a guest are not sent', async () => {
    await t.finish(t.slip.saveBetSlipConfiguration({ sameStakeForSingleByDefault: true }))
    expect(t.takeSent('saveBetSlipConfiguration')).toEqual([])
  })

  // Switching the standard bet on does not count as saving its amount. The 5 is refused without a
  // request, so the list taken after the 350 holds exactly one, and that one still carries the
  // switch set before.
  it('save a valid standard bet, with which the next slip starts', async () => {
    await t.logIn()
    await t.finish(t.slip.saveBetSlipConfiguration({ useStandardBet: true }))
    expect(t.slip.standardBetAmountIsSaved).toBe(false)
    t.takeSent('saveBetSlipConfiguration')
    t.slip.onStandardBetInput('5')
    await t.finish(t.slip.onStandardBetBlur())
    expect(t.slip.standardBetInputErrorKind).toBe(StakeInputErrorKind.BELOW_MINIMUM)
    t.slip.onStandardBetInput('350')
    await t.finish(t.slip.onStandardBetBlur())
    expect(t.takeSent('saveBetSlipConfiguration')).toEqual([
      { useStandardBet: true, standardBetAmount: 350, showSlipOnFirstAdded: true, sameStakeForSingleByDefault: false },
    ])
    expect(t.slip.standardBetAmountIsSaved).toBe(true)
    await t.tap(t.price(0))
    expect(t.slip.stakeInputValue).toBe('350')
  })

  /** Until what waits has been sent; its answers may still be on their way. */
  const send = () => vi.advanceTimersByTimeAsync(50)

  // The second choice is made while the first request is still held up for 300 ms, and a customer
  // record is loaded in between. The first row overrides the earlier choice and expects false; the
  // second adds to it and expects both to be true.
  it.each([{ sameStakeForSingleByDefault: false }, { useStandardBet: true }])(
    'stay as they were chosen last when the first request is late, then %o',
    async (second) => {
      const { customer } = await t.logIn()
      const first = { sameStakeForSingleByDefault: true }
      const chosen = { ...first, ...second }
      t.backend.mishaps.add({ kind: 'slow', operation: 'saveBetSlipConfiguration', ms: 300, times: 1 })
      const choices = [first, second].map(t.slip.saveBetSlipConfiguration)
      await send()
      const olderRecord = useUserStore().loadCustomerData()
      await send()
      await olderRecord
      expect(t.slip.sameStakeForSingles).toBe(chosen.sameStakeForSingleByDefault)
      // The next choice is made on top of this one, not of the record that is loaded then.
      const held = Promise.all(choices).then(() => useCustomerDataStore().customerData)
      expect(await t.finish(held)).toMatchObject(chosen)
      expect(customer.data).toMatchObject(chosen)
    },
  )

  // The read leaves before the save and is answered after it, so its record still has the old
  // value and must not win.
  it('stay when a record from before the change is still on its way', async () => {
    await t.logIn()
    const release = t.holdAnswer('getUserData')
    const older = useUserStore().loadCustomerData(true)
    await send()
    const saving = t.slip.saveBetSlipConfiguration({ sameStakeForSingleByDefault: true })
    await send()
    await saving
    await send()
    await release()
    await older
    expect(t.slip.sameStakeForSingles).toBe(true)
  })

  // The first check runs before any answer can arrive, so it proves that the change shows at once.
  // After the failure the caller gets the error and the setting returns to false.
  it('hold at once, and fall back when they cannot be saved', async () => {
    await t.logIn()
    t.breakNext('saveBetSlipConfiguration', 'offline')
    const saving = t.slip.saveBetSlipConfiguration({ sameStakeForSingleByDefault: true })
    expect(t.slip.sameStakeForSingles).toBe(true)
    await expect(t.finish(saving)).rejects.toBeInstanceOf(Error)
    await t.settle()
    expect(t.slip.sameStakeForSingles).toBe(false)
  })
})
