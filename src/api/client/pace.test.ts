/*
 * Moves a fake clock by 3 ms a step: 3 and 6 stay below the slice of 8, 9 reaches it, so the
 * earlier timer runs before the fourth step.
 */
import { expect, it, vi } from 'vitest'
import { createPace } from './pace'

it('lets the page draw once the work has taken its part of a frame', async () => {
  let now = 0
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  const order: string[] = []
  setTimeout(() => order.push('draw'))
  const pace = createPace()
  for (const step of ['first', 'second', 'third', 'fourth']) {
    now += 3
    order.push(step)
    await pace()
  }
  expect(order).toEqual(['first', 'second', 'third', 'draw', 'fourth'])
})
