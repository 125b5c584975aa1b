/*
 * Checks three composables of the slip's panel: the dialogs for warnings, the pause of the refresh
 * while scrolling, and the rest of a closed sheet. Each runs inside a mounted component, because
 * they depend on its setup and its lifecycle hooks. The tests act through the bus and the slip
 * store and read the result from the dialogs, the store's lock or the rendered text.
 */
import { onPage } from '@/core/app/testing/onPage'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { BusEvent, useEventsBus, type SlipWarning } from '@/core/bus'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, nextTick } from 'vue'
import { TopLevelTabs, SlipModalWarningType as Warning } from '../../enums'
import { useSlipStore } from '../../slip.store'
import { showKeysAsTexts } from '../testing/showKeysAsTexts'
import { useRestWhileClosed } from './useRestWhileClosed'
import { useScrollPause } from './useScrollPause'
import { useSlipWarnings } from './useSlipWarnings'

beforeEach(async () => {
  await showKeysAsTexts()
  useEventsBus().initialize()
})

function warn(...warnings: SlipWarning[]) {
  // The listener is mounted before anything is emitted. Called without warnings, this shows only
  // what was kept from before.
  onPage(useSlipWarnings)
  for (const warning of warnings) useEventsBus().emit(BusEvent.SHOW_SLIP_MODAL_WARNING, warning)
  const dialogs = useDialogsStore()
  const shown = () => dialogs.currentDialog?.dialog
  // The id is read at the time of the answer, so each answer goes to the dialog that is then on
  // show.
  return { shown, answer: (action: DialogAction) => dialogs.callAction(shown()?.id ?? '', action) }
}

it.each([Warning.GENERIC_WARNING, Warning.MARKET_STATUS_DUPLICATE])("%s shows the server's words as text", (type) => {
  const { shown } = warn({ type, message: '<a href=x>1 < 2' })
  // The link has to appear as characters instead of becoming an element, and the lone angle
  // bracket is escaped as well.
  expect(shown()).toMatchObject({ title: 'DUV2_SLIP_UNABLE_TO_ADD', confirmMessage: '&lt;a href=x&gt;1 &lt; 2' })
})

it.each([
  { type: Warning.MARKET_STATUS_LIMIT, isSecondShown: false },
  { type: Warning.FREEBET_VALIDATION_ERROR, isSecondShown: true },
])('closing the first of two $type leaves the second: $isSecondShown', ({ type, isSecondShown }) => {
  // Both warnings arrive before the first is answered. A second limit warning does not outlive the
  // first, while a second freebet error gets its own turn.
  const { shown, answer } = warn({ type }, { type })
  answer(DialogAction.MODAL_CLOSE)
  expect(Boolean(shown())).toBe(isSecondShown)
})

it.each([
  { action: DialogAction.CONFIRM, retries: 1, cancels: 0 },
  { action: DialogAction.MODAL_CLOSE, retries: 0, cancels: 1 },
])('$action after a lost connection', async ({ action, retries, cancels }) => {
  // The spies are put on the store before the composable starts, so it finds them even if it takes
  // the actions during its setup.
  const retry = vi.spyOn(useSlipStore(), 'syncAddedSlipItems')
  const cancel = vi.spyOn(useSlipStore(), 'cancelSlipAdding')
  const { shown, answer } = warn({ type: Warning.CONNECTION_ERROR })
  answer(action)
  await flushPromises()
  expect(retry).toHaveBeenCalledTimes(retries)
  expect(cancel).toHaveBeenCalledTimes(cancels)
  expect(shown()).toBeUndefined()
})

it('leaves the question about a lost connection to the customer', async () => {
  const slip = useSlipStore()
  const retry = vi.spyOn(slip, 'syncAddedSlipItems')
  slip.isSlipInfoOutdated = true
  const { shown } = warn({ type: Warning.CONNECTION_ERROR })
  // Neither the returning network nor a slip that is up to date again may retry or close the
  // dialog on the customer's behalf.
  window.dispatchEvent(new Event('online'))
  slip.isSlipInfoOutdated = false
  await flushPromises()
  expect(retry).not.toHaveBeenCalled()
  expect(shown()).toBeDefined()
})

it('shows a warning that was raised while no panel was there, once', () => {
  // Called for its effect alone: the store has to exist before the event, as no panel is listening
  // yet.
  useSlipStore()
  useEventsBus().emit(BusEvent.SHOW_SLIP_MODAL_WARNING, { type: Warning.FREEBET_VALIDATION_ERROR })
  const { shown, answer } = warn()
  expect(shown()).toMatchObject({ title: 'DUV2_FREE_BET_IS_NOT_ACCEPTED' })
  answer(DialogAction.MODAL_CLOSE)
  // A second panel must not find the warning that the first has already shown.
  expect(warn().shown()).toBeUndefined()
})

it('pauses the refresh until 300 ms after the last scroll, and no longer than the panel lives', () => {
  vi.useFakeTimers()
  const slip = useSlipStore()
  const { page: panel, used } = onPage(useScrollPause)
  used.onScroll()
  vi.advanceTimersByTime(100)
  // Scrolling at 0 and at 100 ms moves the end to 400: at 399 the lock still holds, and one
  // millisecond later it is gone.
  used.onScroll()
  vi.advanceTimersByTime(299)
  expect(slip.isSlipUpdatesLocked).toBe(true)
  vi.advanceTimersByTime(1)
  expect(slip.isSlipUpdatesLocked).toBe(false)

  used.onScroll()
  // The store outlives the panel, so a lock left behind here would hold the refresh back with no
  // scroll to end it.
  panel.unmount()
  expect(slip.isSlipUpdatesLocked).toBe(false)
})

it('does not redraw a closed sheet, and shows the latest slip as soon as it opens', async () => {
  const slip = useSlipStore()
  // The render function reads the store directly, so without the rest any change of the tab would
  // redraw it.
  const part = mount(defineComponent({ setup: useRestWhileClosed, render: () => slip.activeTopTabId }))
  slip.selectTopTab(TopLevelTabs.MY_BETS)
  await nextTick()
  expect(part.text()).toBe(TopLevelTabs.SLIP)

  // Opening resumes the paused scope, and the redraw that was held back is done by the next tick,
  // without another change of the tab.
  slip.openSlipContextRelatively()
  await nextTick()
  expect(part.text()).toBe(TopLevelTabs.MY_BETS)
})
