/*
 * Sends made-up clicks through a real link and compares the guard's answer, and whether the
 * default action was prevented, with each row.
 */
import { expect, it } from 'vitest'
import { guardLinkClick } from './guardLinkClick'

it.each<{ tap: string; init?: MouseEventInit; target?: string; prevented?: boolean; ours: boolean }>([
  { tap: 'a plain tap', ours: true },
  { tap: 'Control held', init: { ctrlKey: true }, ours: false },
  { tap: 'the middle button', init: { button: 1 }, ours: false },
  { tap: 'a tap that somebody has handled', prevented: true, ours: false },
  { tap: 'a link to a new window', target: '_BLANK', ours: false },
])('$tap is ours to handle: $ours', ({ init, target = '', prevented = false, ours }) => {
  const link = document.createElement('a')
  link.target = target
  // Without cancelable, preventDefault would have no effect and the plain tap's row would fail.
  const event = new MouseEvent('click', { cancelable: true, ...init })
  if (prevented) event.preventDefault()
  let answer: boolean | undefined
  // The guard reads currentTarget, which is set only while a listener runs.
  link.addEventListener('click', (tap) => (answer = guardLinkClick(tap)))
  link.dispatchEvent(event)
  expect(answer).toBe(ours)
  expect(event.defaultPrevented).toBe(ours || prevented)
})
