/**
 * Lists five alert kinds; the type admits exactly their string values.
 */
export const AlertKind = Object.freeze({
  DEFAULT: 'default',
  WARNING: 'warning',
  SUCCESS: 'success',
  ERROR: 'error',
  ATTENTION: 'attention',
})
export type AlertKind = (typeof AlertKind)[keyof typeof AlertKind]
