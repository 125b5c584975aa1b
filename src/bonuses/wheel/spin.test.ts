/*
 * Checks the wheel's angles at both extremes of the random number, where rounding could carry the
 * disc into a neighbouring sector.
 */
import { expect, it } from 'vitest'
import { drawRotation, prizeAngle, sectorOf } from './spin'

// For prize 3 the lower case is 20 turns, 7200, plus 495 - 90; the upper is 30 turns, 10800, plus
// 495 - 134.
it.each([
  { random: 0, rotation: 7605 },
  { random: 0.999_999, rotation: 11_161 },
])('a random number of $random turns the disc to $rotation', ({ random, rotation }) => {
  expect(drawRotation(3, 8, () => random)).toBe(rotation)
})

it.each([1, 2, 3, 4, 5, 6, 7, 8])('stops with prize %i under the pointer, at both edges of its sector', (rewardId) => {
  const pointer = 90
  for (const random of [0, 0.999_999]) {
    const angle = (drawRotation(rewardId, 8, () => random) + prizeAngle(rewardId - 1, 8)) % 360
    // Half of a 45-degree sector is floored to 22, so prize 1 stops at 113 or 69, which is 23 or
    // 21 away.
    expect(Math.abs(angle - pointer)).toBeLessThanOrEqual(23)
  }
})

it.each([
  ['none', 0],
  ['matrix(-0.707107, 0.707107, -0.707107, -0.707107, 0, 0)', 3],
  ['matrix(6.12323e-17, -1, 1, 6.12323e-17, 0, 0)', 6],
])('reads the sector of "%s"', (transform, sector) => {
  expect(sectorOf(transform, 8)).toBe(sector)
})
