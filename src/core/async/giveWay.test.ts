/*
 * Runs 100 items on the real clock to show that a timer gets its turn between parts of 25.
 */
import { expect, it } from 'vitest'
import { inSteps } from './giveWay'

it('lets waiting taps have their turn during long work, and keeps the order', async () => {
  const seen: (number | string)[] = []
  setTimeout(() => seen.push('tap'), 0)

  await inSteps(
    Array.from({ length: 100 }, (_, index) => index),
    (part) => {
      // Four parts of 10 ms each exceed the 16 ms stretch, so a pause must come.
      for (const start = performance.now(); performance.now() - start < 10;);
      seen.push(...part)
    },
  )

  expect(seen.indexOf('tap')).toBeGreaterThan(0)
  expect(seen.indexOf('tap')).toBeLessThan(99)
  expect(seen.filter((item) => item !== 'tap')).toEqual(Array.from({ length: 100 }, (_, index) => index))
})
