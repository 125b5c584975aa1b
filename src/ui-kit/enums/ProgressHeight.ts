/**
 * Lists four heights, three by word and one by number.
 */
export const ProgressHeight = Object.freeze({
  DEFAULT: 'default',
  TINY: 'tiny',
  TINY_EXTRA: 'tiny-extra',
  SIZE_4: 'size-4',
})
export type ProgressHeight = (typeof ProgressHeight)[keyof typeof ProgressHeight]
