/**
 * Lists two countdown types, each value spelling out its units.
 */
export const CountdownType = Object.freeze({
  DAY_HOURS_MINUTES_SECONDS: 'day-hours-minutes-seconds',
  HOURS_MINUTES: 'hours-minutes',
})
export type CountdownType = (typeof CountdownType)[keyof typeof CountdownType]
