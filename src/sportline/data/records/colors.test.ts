/*
 * Holds every sport's lettering background to a contrast of at least 5.4 with white, and checks
 * that a dark enough or otherwise written colour comes back untouched.
 */
import { expect, it } from 'vitest'
import { getLetteringBackground } from './colors'
import { getContrast } from './contrast'
import { sportBackgroundDark } from './sportTables'

it('gives white lettering a background on which it can be read, for every sport', () => {
  const contrasts = Object.values(sportBackgroundDark).map((color) =>
    getContrast(getLetteringBackground(color) ?? '', '#ffffff'),
  )
  expect(Math.min(...contrasts)).toBeGreaterThanOrEqual(5.4)
})

it.each(['#2d7837', 'rgb(1 2 3)', undefined])('leaves %s as it is', (color) => {
  expect(getLetteringBackground(color)).toBe(color)
})
