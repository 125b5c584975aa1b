/*
 * Mounts the slip's mobile sheet and checks its focus, its drags, the ways to close it and the end
 * of its slides. `mountSheet` plays the owner, which hides the sheet when told to close, and
 * writes both of the sheet's events into the one list `heard`, so that their order can be
 * compared. A slide ends here either by an `animationend` sent by hand or by moving the fake clock
 * past the fallback timer.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { takeBackStep } from '@/ui-kit/overlay/layers'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import BetSlipConfirmClearOverlay from '../view/BetSlipConfirmClearOverlay.vue'
import BetSlipMobileContainer from './BetSlipMobileContainer.vue'

beforeEach(() => {
  vi.useFakeTimers()
  useEventsBus().initialize()
})

it('gives the focus back to its own button after a question, also when it has been closed before', async () => {
  stubOperations({})
  const sheet = mount(BetSlipMobileContainer, {
    props: { isHidden: false },
    slots: { default: '<button id="clear" />' },
    attachTo: document.body,
  })
  // Closes and reopens the sheet once, ending each slide by hand, so that the focus is tested on a
  // sheet that has already been through a whole cycle.
  for (const isHidden of [true, false]) {
    await sheet.setProps({ isHidden })
    await nextTick()
    await sheet.get('[role=dialog]').trigger('animationend')
  }
  const button = sheet.get<HTMLElement>('#clear').element
  button.focus()
  const question = mount(BetSlipConfirmClearOverlay, { attachTo: document.body })
  expect(document.activeElement).toBe(question.element)
  takeBackStep()
  expect(question.emitted('cancel')).toHaveLength(1)
  question.unmount()
  expect(document.activeElement).toBe(button)
  sheet.unmount()
})

/** A sheet whose owner closes the slip when told so, as the panel does. */
async function mountSheet(props: InstanceType<typeof BetSlipMobileContainer>['$props'] = {}) {
  const heard: string[] = []
  const wrapper = mount(BetSlipMobileContainer, {
    props: {
      ...props,
      // The type names the customer's gesture. It is missing when the owner itself has hidden the
      // sheet through `isHidden`, which is noted as "nobody".
      onHandleClose(type?: string) {
        heard.push(`closed by ${type ?? 'nobody'}`)
        void wrapper.setProps({ isHidden: true })
      },
      onDisplayAnimationEnd: (isShown: boolean) => heard.push(isShown ? 'shown' : 'gone'),
    },
    slots: { default: '<p class="content" />' },
  })
  await nextTick()
  const sheet = wrapper.get<HTMLElement>('[role=dialog]')
  // A no-op, so that the drag does not depend on pointer capture in the test's DOM.
  sheet.element.setPointerCapture = () => {}
  const point = (type: string, clientX = 0, clientY = 0) =>
    sheet.trigger(type, { isPrimary: true, button: 0, pointerId: 1, clientX, clientY })
  async function drag(x: number, y: number) {
    await point('pointerdown')
    await point('pointermove', x, y)
    // Read before the finger goes up, because a drag that is too short puts the sheet back on
    // release.
    const { transform } = sheet.element.style
    await point('pointerup', x, y)
    return transform
  }
  return { wrapper, sheet, heard, drag }
}

// The limit lies at 140 pixels: 139 falls back, 140 closes. An upward drag is cut to an offset of
// 0. The drag by 80, 49 counts as sideways, since 80 is more than 49 and 49 is below the 50 from
// which a gesture is surely vertical.
it.each([
  { x: 0, y: 139, moved: 'translateY(139px)', heard: [] },
  { x: 0, y: 140, moved: 'translateY(140px)', heard: ['closed by SWIPE', 'gone'] },
  { x: 0, y: -200, moved: '', heard: [] },
  { x: 80, y: 49, moved: '', heard: [] },
  { x: 0, y: 200, props: { isCurrentlyScrolling: true }, moved: '', heard: [] },
  { x: 0, y: 200, props: { closeDisabled: true }, moved: '', heard: [] },
])('a drag by $x, $y with $props', async ({ x, y, props, moved, heard }) => {
  const slip = await mountSheet(props)
  expect(await slip.drag(x, y)).toBe(moved)
  // The slide-down begins where the finger has left the sheet.
  expect(slip.sheet.element.style.transform).toBe(heard.length ? moved : '')
  await vi.advanceTimersByTimeAsync(1000)
  expect(slip.heard).toEqual(heard)
})

it('cannot be closed by the customer while a bet is being placed, only by the slip', async () => {
  const { wrapper, heard } = await mountSheet({ closeDisabled: true })
  await wrapper.get('.bet-slip-container__backdrop').trigger('click')
  await wrapper.get('.bet-slip-container__grab').trigger('click')
  // The back step counts as used although the sheet stays open.
  expect(takeBackStep()).toBe(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(heard).toEqual([])

  await wrapper.setProps({ isHidden: true })
  await vi.advanceTimersByTimeAsync(1000)
  expect(heard).toEqual(['closed by nobody', 'gone'])
})

it("waits for its own animation, not for one of its content, and goes on leaving when it's opened meanwhile", async () => {
  const { wrapper, sheet, heard } = await mountSheet()
  await wrapper.setProps({ isHidden: true })
  // Opening starts a slide only from the hidden state, so the sheet that is leaving takes no
  // notice and still reports its end.
  await wrapper.setProps({ isHidden: false })
  await wrapper.get('.content').trigger('animationend')
  expect(heard).toEqual([])
  await sheet.trigger('animationend')
  expect(heard).toEqual(['closed by nobody', 'gone'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(heard).toHaveLength(2)
})

it('reports one disappearance when it is closed while it rises', async () => {
  const { wrapper, heard } = await mountSheet({ isHidden: true })
  await wrapper.setProps({ isHidden: false })
  // Still rising, the sheet skips the slide down and is hidden at once. The owner's `isHidden`
  // then meets a hidden sheet and reports nothing more.
  await wrapper.get('.bet-slip-container__backdrop').trigger('click')
  await vi.advanceTimersByTimeAsync(1000)
  expect(heard).toEqual(['closed by BACKDROP_CLICK', 'gone'])
})

it('ends its slide and frees the page when it is taken away', async () => {
  let locks = 0
  useEventsBus().on(AppBusEvent.LAYOUT_CONTENT_SCROLL_DISABLE, () => (locks += 1))
  useEventsBus().on(AppBusEvent.LAYOUT_CONTENT_SCROLL_ENABLE, () => (locks -= 1))
  const { wrapper, heard } = await mountSheet()
  await wrapper.setProps({ isHidden: true })
  // The page stays locked during the slide down. The unmount has to end that slide, or the lock
  // would never be given back.
  expect(locks).toBe(1)
  wrapper.unmount()
  expect(heard).toEqual(['closed by nobody', 'gone'])
  expect(locks).toBe(0)
})
