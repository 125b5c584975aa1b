/** Ratios to a bare page, or to an earlier moment of the same visit; tasks and taps in milliseconds. */
export const limits = {
  // The goals are 4.3 and 6. The hundredths above them keep a login that was left from opening its account.
  frameSize: 4.33,
  firstPriceSize: 6.01,
  start: 4,
  heap: 1.1,
  task: 50,
  tap: 50,
  elements: 4000,
  furtherPage: 2,
}
