/**
 * Lists four icon kinds; the type is the union of their values.
 */
export const IconKind = Object.freeze({
  DEFAULT: 'default',
  SUCCESS: 'success',
  ALERT: 'alert',
  ERROR: 'error',
})
export type IconKind = (typeof IconKind)[keyof typeof IconKind]
