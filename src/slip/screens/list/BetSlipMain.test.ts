/*
 * Mounts the slip's list with prepared rows and checks it from outside, by what it renders and
 * which events it emits after clicks, keys and changed props. Nothing answers those events, so a
 * row leaves or changes only when a test sets the props itself. The clock is faked before each
 * test, and where a delay matters the checks stand one millisecond before its end and right on it.
 * Tests of a single's stake begin with editFirstSingle, which leaves the first row focused and the
 * keyboard open.
 */
import { SlipTypeId } from '@/api'
import { useEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { OddChangeVariant, SlipEntryDisplayStatus as Status } from '../../enums'
import { slipRow } from '../testing/rows'
import { showKeysAsTexts } from '../testing/showKeysAsTexts'
import BetSlipEventCard from './BetSlipEventCard.vue'
import BetSlipMain from './BetSlipMain.vue'

beforeEach(async () => {
  await showKeysAsTexts()
  // Must come before the mounting, so that the timers a card or the list starts run on the fake
  // clock.
  vi.useFakeTimers()
  // A collapsing card emits on the bus, so the bus has to be ready before a remove button is
  // clicked.
  useEventsBus().initialize()
})

const first = slipRow(1, { showStakeInput: true, betValue: '5', stakeInputError: '20 – 1000' })
const second = slipRow(2, { showStakeInput: true, betValue: '100' })
/**
 * Two rows are needed for a collapse: a lone selection is reported at once, as the test of the
 * last selection shows.
 */
const singles = { betEvents: [first, second], isMultiSinglesMode: true, fastBetsItems: [{ value: 50, label: '50' }] }

/**
 * Bubbling lets listeners further up hear the key, whichever element it is sent to.
 */
const pressKey = (key: string, target: EventTarget = document.body) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))

async function editFirstSingle() {
  const list = mount(BetSlipMain, { props: singles })
  await list.get('.stake-input').trigger('click')
  return list
}

it('removes a selection once after its collapse, and shows it again if the slip has kept it', async () => {
  const list = mount(BetSlipMain, { props: singles })
  await list.get('.bet-slip-event-card__remove').trigger('click')
  // This hits the same first card. collapse() returns early because a height is already stored,
  // and a height of 0 counts too, since the check is against undefined.
  await list.get('.bet-slip-event-card__remove').trigger('click')
  expect(list.find('.bet-slip-main__clear--hidden').exists()).toBe(true)
  expect(list.emitted('event-delete-click')).toBeUndefined()

  // 300 ms is past the 200 ms of the collapse, so the animationend that follows comes late.
  // Whether the clock or the event ends the collapse, the removal is reported once.
  await vi.advanceTimersByTimeAsync(300)
  await list.get('.bet-slip-event-card').trigger('animationend')
  expect(list.emitted('event-delete-click')).toEqual([[first.id]])

  // The card comes back 1000 ms after its collapse has ended, which was at 300 ms or before. The
  // props still hold the row, just as when the slip has refused the removal.
  await vi.advanceTimersByTimeAsync(1000)
  expect(list.find('.bet-slip-event-card--collapsing').exists()).toBe(false)
})

it('removes the last selection at once', async () => {
  const list = mount(BetSlipMain, { props: { betEvents: [first] } })
  await list.get('.bet-slip-event-card__remove').trigger('click')
  expect(list.emitted('event-delete-click')).toEqual([[first.id]])
})

it("holds a single's error back until the typing has paused, but not after a fast stake", async () => {
  const list = await editFirstSingle()
  await list.get('[data-value="7"]').trigger('click')
  // Each key starts the delay of 2000 ms again. The 7 at 0 ms would bring the error at 2000, but
  // the comma at 1999 moves that to 3999: at 3998 the text is still without it, one millisecond
  // later it is there.
  await vi.advanceTimersByTimeAsync(1999)
  pressKey(',')
  await vi.advanceTimersByTimeAsync(1999)
  expect(list.text()).not.toContain(first.stakeInputError)
  await vi.advanceTimersByTimeAsync(1)
  expect(list.text()).toContain(first.stakeInputError)
  // A click on the drawn keyboard and a physical key end in the same event, each reported once.
  expect(list.emitted('singles-mobile-input')).toEqual([
    [{ id: first.id, action: 'NUMBER', value: '7' }],
    [{ id: first.id, action: 'DECIMAL', value: ',' }],
  ])

  // Typing again would hide the error for another 2000 ms. A fast stake is a finished amount, so
  // the error must show without any time passing.
  pressKey('1')
  await list.get('.fast-money-choice__button').trigger('click')
  expect(list.text()).toContain(first.stakeInputError)
})

it('keeps the fast stakes for a moment after the keyboard was dismissed', async () => {
  const list = await editFirstSingle()
  await list.get('.virtual-keyboard__hide').trigger('click')
  // The block lingers for 200 ms, so at 199 a fast stake can still be hit and goes to the first
  // single. One more millisecond removes the keyboard: choosing the fast stake has not prolonged
  // the wait.
  await vi.advanceTimersByTimeAsync(199)
  await list.get('.fast-money-choice__button').trigger('click')
  expect(list.emitted('stake-input')).toEqual([[{ id: first.id, value: 50, isFastBetValue: true }]])
  await vi.advanceTimersByTimeAsync(1)
  expect(list.find('.virtual-keyboard').exists()).toBe(false)
})

// Each change takes away the ground for editing the first single, and the test then undoes it. If
// the focus came back with the old props, the next key would go into a stake that the customer has
// not tapped again.
it.each([
  { when: 'something covers the list', change: { isCovered: true } },
  { when: 'all singles get one stake', change: { sameStakeForSingles: true } },
  { when: 'the singles become an express', change: { isMultiSinglesMode: false } },
  { when: 'its market is suspended', change: { betEvents: [{ ...first, status: Status.PAUSED }, second] } },
  { when: 'it is removed', change: { betEvents: [second] } },
])('ends the editing of a single for good when $when', async ({ change }) => {
  const list = await editFirstSingle()
  await list.setProps(change)
  // setProps keeps whatever it is not given, and singles has neither of these two flags, so they
  // are reset by name.
  await list.setProps({ ...singles, isCovered: false, sameStakeForSingles: false })
  pressKey('7')
  expect(list.emitted('singles-mobile-input')).toBeUndefined()
  expect(list.emitted('stake-input-blur')).toEqual([[first.id]])
  expect(list.find('.virtual-keyboard').exists()).toBe(false)
})

it('leaves alone what is typed into a field elsewhere', async () => {
  const list = await editFirstSingle()
  // This key bubbles through the body like the others. Only its target shows that it belongs to
  // another field.
  pressKey('7', document.body.appendChild(document.createElement('input')))
  expect(list.emitted('singles-mobile-input')).toBeUndefined()
})

it('repeats a held backspace, and stops at its release', async () => {
  const list = await editFirstSingle()
  const backspace = list.get('.virtual-keyboard__backspace')
  // Browsers may send a mousedown after a touch, and the pair has to count as one press. Three
  // events have come by 460 ms, and the second after the release adds none.
  await backspace.trigger('touchstart')
  await backspace.trigger('mousedown')
  await vi.advanceTimersByTimeAsync(460)
  await backspace.trigger('touchend')
  await vi.advanceTimersByTimeAsync(1000)
  expect(list.emitted('singles-mobile-input')).toHaveLength(3)
})

it('redraws only the card whose stake has changed', async () => {
  const rows = Array.from({ length: 20 }, (_, event) => slipRow(event, { showStakeInput: true }))
  let redrawn = 0
  // The mixin's hook runs for every component in the tree, so the type of the internal instance
  // picks out the cards.
  const counter = {
    updated(this: { $: { type: unknown } }) {
      if (this.$.type === BetSlipEventCard) redrawn += 1
    },
  }
  const list = mount(BetSlipMain, { props: { ...singles, betEvents: rows }, global: { mixins: [counter] } })
  // Every key changes what the balance leaves for all other singles.
  await list.setProps({
    betEvents: rows.map((row, place) => ({ ...row, maxAvailableBet: 993, betValue: place === 3 ? '7' : '' })),
  })
  // All 20 rows are new objects with a new maxAvailableBet, yet only the card at place 3 has a new
  // stake to draw. Passing the whole row or the limit down to each card could raise this to 20.
  expect(redrawn).toBe(1)
})

it.each([
  { status: Status.DEFAULT, controls: 2, message: '' },
  { status: Status.PAUSED, controls: 0, message: '' },
  { status: Status.BLOCKED, controls: 0, message: 'JS_SLIP_UNAVAILABLE_MARKET' },
  { status: Status.LIMIT, controls: 0, message: 'DUV2_EVENT_CARD_LIMIT_WARNING' },
])('a card that is $status offers $controls controls and says "$message"', ({ status, controls, message }) => {
  // The row's own error is emptied so that an alert can come from the status alone. The accept
  // button and the bankers are asked for in each case, so a count of 0 is the status's doing.
  const row = { ...first, status, showAcceptButton: true, stakeInputError: '' }
  const list = mount(BetSlipMain, { props: { betEvents: [row], betMode: SlipTypeId.SYSTEM, bankersAvailable: true } })
  expect(list.findAll('.bet-slip-event-card__side button')).toHaveLength(controls)
  expect(list.findAll('[role=alert]').map((line) => line.text())).toEqual(message ? [message] : [])
})

it('points the way of the last price change for three seconds', async () => {
  const list = mount(BetSlipMain, { props: { betEvents: [first] } })
  const move = (odd: string, oddChangeVariant: OddChangeVariant) =>
    list.setProps({ betEvents: [{ ...first, odd, oddChangeVariant }] })
  // The first class is the element's own; what is left are the modifiers that show a direction.
  const arrows = () => list.get('.card-odds__current').classes().slice(1)

  await move('8.00', OddChangeVariant.UP)
  // The second change starts the three seconds anew: up at 0 ms, down at 2000, so the arrow stays
  // until 5000. A timer left over from the first change would have removed it at 3000.
  await vi.advanceTimersByTimeAsync(2000)
  await move('7.00', OddChangeVariant.DOWN)
  await vi.advanceTimersByTimeAsync(2999)
  expect(arrows()).toEqual(['card-odds__current--down'])
  await vi.advanceTimersByTimeAsync(1)
  expect(arrows()).toEqual([])
})
