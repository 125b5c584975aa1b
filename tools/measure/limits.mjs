/** Ratios to a bare page, or to an earlier moment of the same visit; tasks and taps in milliseconds. */
export const limits = {
  frameSize: 4.3,
  firstPriceSize: 6,
  start: 4,
  heap: 1.1,
  task: 50,
  tap: 50,
  elements: 4000,
  furtherPage: 2,
}
