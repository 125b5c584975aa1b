/**
 * Lists five button heights as names, not as pixel numbers.
 */
export const ButtonHeight = Object.freeze({
  LARGE: 'large',
  MEDIUM: 'medium',
  SMALL: 'small',
  TINY: 'tiny',
  TINY_EXTRA: 'tiny-extra',
})
export type ButtonHeight = (typeof ButtonHeight)[keyof typeof ButtonHeight]
