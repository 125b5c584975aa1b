/*
 * Checks the tab strip as its users meet it: taps, keys, dragging and scrolling to a tab.
 * mountTabs puts the strip into the document and returns tap, which dispatches a cancelable click
 * and gives the event back. Positions are defined by hand and scrollTo is a spy, so scrolling is
 * judged by the requested place.
 */
import { nextFrame } from '@/core/utils/dom'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { TabsType } from '../enums'
import type { TabItem } from './tabs'
import VTabs from './VTabs.vue'

/**
 * The disabled tab stands in the middle, so moving between the other two has to pass over it.
 */
const items: TabItem[] = [
  { id: 'slip', label: 'Купон', badge: { label: 2 }, href: '#/slip' },
  { id: 'history', label: 'История', disabled: true },
  { id: 'bets', label: 'Ставки' },
]

function mountTabs(props: object = {}) {
  // Focus works just for elements in the document, which the keyboard test depends on.
  const tabs = mount(VTabs, { props: { items, ...props }, attachTo: document.body })
  const buttons = tabs.findAll<HTMLElement>('.tabs-button')
  const tap = (index: number) => {
    const event = new MouseEvent('click', { bubbles: true, cancelable: true })
    buttons[index]!.element.dispatchEvent(event)
    return event
  }
  return { tabs, buttons, tap }
}

it.each([false, true])('reports taps on open tabs and leads nowhere itself (links: %s)', (isNavigation) => {
  const { tabs, buttons, tap } = mountTabs({ isNavigation, activeId: 'slip' })
  expect(buttons[0]!.element.tagName).toBe(isNavigation ? 'A' : 'BUTTON')
  const taps = [0, 1, 2].map(tap)
  // The tap on the disabled tab leaves no report.
  expect(tabs.emitted('tab-click')).toEqual([['slip'], ['bets']])
  expect(taps[0]!.defaultPrevented).toBe(true)
})

it('is one stop of the Tab key; arrows lead past disabled tabs and around', async () => {
  const { tabs, buttons } = mountTabs({ activeId: 'bets' })
  // Only the active tab can be reached with Tab; the others are left to the arrow keys.
  expect(buttons.map((button) => button.attributes('tabindex'))).toEqual(['-1', '-1', '0'])
  buttons[2]!.element.focus()
  const reached: string[] = []
  for (const key of ['ArrowRight', 'ArrowRight', 'ArrowLeft', 'ArrowLeft', 'Home', 'End', 'a']) {
    await tabs.get(':focus').trigger('keydown', { key })
    reached.push(tabs.get(':focus').text())
  }
  // Starting from the last tab, the first arrow right wraps to the start and the second skips the
  // disabled tab. A key without a meaning leaves the focus where it was.
  expect(reached).toEqual(['Купон 2', 'Ставки', 'Купон 2', 'Ставки', 'Купон 2', 'Ставки', 'Ставки'])
})

it.each<{ type?: TabsType; text: string }>([{ text: 'Купон 2' }, { type: TabsType.SMALL, text: 'Купон' }])(
  'draws badges on tabs of the normal type only: $text',
  (props) => {
    expect(mountTabs(props).buttons[0]!.text()).toBe(props.text)
  },
)

it('scrolls to the active tab, or to the one behind it', async () => {
  const { tabs, buttons } = mountTabs({ activeId: 'slip' })
  const places = [0, 100, 220]
  buttons.forEach(({ element }, index) => Object.defineProperty(element, 'offsetLeft', { value: places[index] }))
  const scrollTo = vi.spyOn(tabs.get('.tabs__main').element, 'scrollTo').mockReturnValue()
  const { slideToActive, scrollToSlide } = tabs.vm
  slideToActive()
  slideToActive(true)
  scrollToSlide(2)
  const wentTo = () => scrollTo.mock.calls.map(([options]) => (options as ScrollToOptions).left)
  // Each request stops 25 px before its tab: 0, 100 and 220 become -25, 75 and 195. Passing true
  // aims at the tab after the active one. The wait is there because scrolling need not be
  // requested at once.
  await vi.waitFor(() => expect(wentTo()).toEqual([-25, 75, 195]))
})

it.each([{ activeId: 'nobody' }, { items: [] }])('does not scroll without an active tab: %o', async (props) => {
  const { tabs } = mountTabs(props)
  const scrollTo = vi.spyOn(tabs.get('.tabs__main').element, 'scrollTo').mockReturnValue()
  tabs.vm.slideToActive()
  // Gives a delayed scroll the time to happen; without the wait the test could pass too early.
  await nextFrame()
  expect(scrollTo).not.toHaveBeenCalled()
})

it('reports taps also after the clock has been set back', () => {
  const { tabs, tap } = mountTabs()
  // The strip is mounted under the real clock, so the tap seems to come long before that.
  vi.spyOn(Date, 'now').mockReturnValue(1)
  tap(2)
  expect(tabs.emitted('tab-click')).toEqual([['bets']])
})

it('does not take the end of a drag for a tap', () => {
  const { tabs, buttons } = mountTabs()
  const strip = tabs.get('.tabs__main').element
  // A detail of 1 marks a click by pointer, while the clicks of tap carry 0, as those from the
  // keyboard do.
  const click = (detail: number) =>
    buttons[2]!.element.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }))
  strip.dispatchEvent(new MouseEvent('mousedown'))
  // Move and release are sent to the window, where a drag can go on outside the strip.
  window.dispatchEvent(new MouseEvent('mousemove', { movementX: -40 }))
  window.dispatchEvent(new MouseEvent('mouseup'))
  click(1)
  expect(tabs.emitted('tab-click')).toBeUndefined()
  // A new press without movement ends the effect of the drag, so the next click counts again.
  strip.dispatchEvent(new MouseEvent('mousedown'))
  click(1)
  expect(tabs.emitted('tab-click')).toEqual([['bets']])
})
