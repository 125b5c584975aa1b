/*
 * Pins down how the chart bar shares its width and how score texts are split, mostly at the edges:
 * missing, negative or malformed input.
 */
import { expect, it } from 'vitest'
import { getChartBarParts } from './chartBar'
import { splitScore } from './splitScore'

// Widths are shares while labels repeat the input: 3 and 1 become 75 and 25 wide but read "3%" and
// "1%". With no values both sides get 50 and a blank label, hence the trailing space. `NaN` counts
// as 0 and its part is left out.
it.each([
  [{}, ['host 50 ', 'guest 50 ']],
  [{ homePercentage: 3, awayPercentage: 1 }, ['host 75 3%', 'guest 25 1%']],
  [{ homePercentage: 60, awayPercentage: 40, toFixed: 1 }, ['host 60 60.0%', 'guest 40 40.0%']],
  [{ homePercentage: 50.5, drawPercentage: 49.5, toFixed: 0 }, ['host 50.5 50.5%', 'draws 49.5 49.5%']],
  [{ homePercentage: Number.NaN, awayPercentage: 2 }, ['guest 100 2%']],
  [{ homePercentage: -1, awayPercentage: 2 }, ['guest 100 2%']],
])('shares the bar of %j', (values, parts) => {
  expect(getChartBarParts(values).map(({ role, width, label }) => `${role} ${width} ${label}`)).toEqual(parts)
})

// The fallback replaces an empty score, not a malformed one: "1:2:3" stays blank despite "0:0".
it.each([
  ['2:1', undefined, ['2', '1']],
  ['', '0:0', ['0', '0']],
  [null, undefined, ['', '']],
  ['1:2:3', '0:0', ['', '']],
  ['5', undefined, ['', '']],
  ['3::4', undefined, ['3', '4']],
])('splits the score %j with the fallback %j', (score, fallback, pair) => {
  expect(splitScore(score, fallback)).toEqual(pair)
})
