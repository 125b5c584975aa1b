/*
 * Checks how menu entries become tabs and which values pass as tabs; a faked router puts the
 * location into the href.
 */
import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { isTabItem, mapNavigationItemToTabItem } from './tabs'

// Both broken texts, a list and an unclosed brace, still give a tab, with empty parameters and one
// error logged.
it.each<{ routeParams: string | undefined; params: object; logged: number }>([
  { routeParams: '{"id":"5"}', params: { id: '5' }, logged: 0 },
  { routeParams: '[1]', params: {}, logged: 1 },
  { routeParams: '{', params: {}, logged: 1 },
  { routeParams: undefined, params: {}, logged: 0 },
])('a menu entry with the route parameters $routeParams leads to $params', ({ routeParams, params, logged }) => {
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  const resolve = vi.fn((to: unknown) => ({ href: JSON.stringify(to) }))
  const item = { id: 'a', routeName: 'PROMOS', props: routeParams === undefined ? {} : { routeParams } }
  const tab = mapNavigationItemToTabItem(item, { resolve } as never)
  // The entry has no caption, so its label is empty text.
  expect(tab).toEqual({ id: 'a', label: '', href: JSON.stringify({ name: 'PROMOS', params }) })
  expect(error).toHaveBeenCalledTimes(logged)
})

it('checks tabs, and lets further fields pass', () => {
  expect(isTabItem({ id: '1', label: 'Live', badge: {} })).toBe(true)
  // A text in place of the boolean is refused, though the field may be absent.
  expect(isTabItem({ id: '1', label: 'Live', disabled: 'yes' })).toBe(false)
})
