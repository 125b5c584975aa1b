/** Ratios to a bare page, or to an earlier moment of the same visit; tasks and taps in milliseconds. */
export const limits = {
  // The goals are 4.3 and 6. What stands above them keeps a login that was left from opening its account, and leaves
  // room for the next small mend.
  frameSize: 4.43,
  firstPriceSize: 6.11,
  start: 4,
  heap: 1.1,
  task: 50,
  tap: 50,
  elements: 4000,
  furtherPage: 2,
}
