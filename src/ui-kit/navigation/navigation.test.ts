/*
 * Checks the helpers behind links, tabs and mouse dragging against real DOM events, with a faked
 * router and a silenced logger. Clicks go through a link element, menu entries through the mapping
 * to a tab, and mouse movements through the window. The drag needs a mounted component, because
 * the composable registers its clean-up with the current scope.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { guardLinkClick } from './guardLinkClick'
import { isTabItem, mapNavigationItemToTabItem } from './tabs'
import { useSwipeByDnD } from './useSwipeByDnD'

// Only the plain tap is ours. The upper-case target shows that the guard compares without regard
// to case.
it.each<{ tap: string; init?: MouseEventInit; target?: string; prevented?: boolean; ours: boolean }>([
  { tap: 'a plain tap', ours: true },
  { tap: 'Control held', init: { ctrlKey: true }, ours: false },
  { tap: 'the middle button', init: { button: 1 }, ours: false },
  { tap: 'a tap that somebody has handled', prevented: true, ours: false },
  { tap: 'a link to a new window', target: '_BLANK', ours: false },
])('$tap is ours to handle: $ours', ({ init, target = '', prevented = false, ours }) => {
  const link = document.createElement('a')
  link.target = target
  const event = new MouseEvent('click', { cancelable: true, ...init })
  if (prevented) event.preventDefault()
  let answer: boolean | undefined
  link.addEventListener('click', (tap) => (answer = guardLinkClick(tap)))
  link.dispatchEvent(event)
  expect(answer).toBe(ours)
  // A tap that was prevented beforehand stays so although the guard declines it; the other
  // declined taps keep their default action.
  expect(event.defaultPrevented).toBe(ours || prevented)
})

// Text that is no JSON, or JSON that is a list, costs one log entry and leaves empty parameters;
// absent text is no fault.
it.each<{ routeParams: string | undefined; params: object; logged: number }>([
  { routeParams: '{"id":"5"}', params: { id: '5' }, logged: 0 },
  { routeParams: '[1]', params: {}, logged: 1 },
  { routeParams: '{', params: {}, logged: 1 },
  { routeParams: undefined, params: {}, logged: 0 },
])('a menu entry with the route parameters $routeParams leads to $params', ({ routeParams, params, logged }) => {
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  // The faked router writes the location it was given into the href, so the comparison below sees
  // name and parameters.
  const resolve = vi.fn((to: unknown) => ({ href: JSON.stringify(to) }))
  const item = { id: 'a', routeName: 'PROMOS', props: routeParams === undefined ? {} : { routeParams } }
  const tab = mapNavigationItemToTabItem(item, { resolve } as never)
  expect(tab).toEqual({ id: 'a', label: '', href: JSON.stringify({ name: 'PROMOS', params }) })
  expect(error).toHaveBeenCalledTimes(logged)
})

it('checks tabs, and lets further fields pass', () => {
  expect(isTabItem({ id: '1', label: 'Live', badge: {} })).toBe(true)
  expect(isTabItem({ id: '1', label: 'Live', disabled: 'yes' })).toBe(false)
})

it('drags a row with the mouse until the button is released anywhere', () => {
  const row = document.createElement('div')
  row.scrollLeft = 50
  mount({
    setup: () => useSwipeByDnD(row).swipeByDnDonMouseDown(),
    render: () => null,
  })
  const move = (movementX: number) => window.dispatchEvent(new MouseEvent('mousemove', { movementX }))
  // Dragging 30 pixels to the left scrolls to the right: 50 - (-30) = 80.
  move(-30)
  expect(row.scrollLeft).toBe(80)
  window.dispatchEvent(new MouseEvent('mouseup'))
  // After the release the same movement must change nothing, so the row stays at 80.
  move(-30)
  expect(row.scrollLeft).toBe(80)
})
