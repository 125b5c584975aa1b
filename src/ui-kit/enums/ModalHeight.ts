/**
 * Lists nine modal heights by name; SMALL_MINUS is a step apart from SMALL, not an alias.
 */
export const ModalHeight = Object.freeze({
  DEFAULT: 'default',
  TINY: 'tiny',
  SMALL_MINUS: 'small-minus',
  SMALL: 'small',
  NORMAL: 'normal',
  MEDIUM: 'medium',
  EXTRA: 'extra',
  LARGE: 'large',
  MAX: 'max',
})
export type ModalHeight = (typeof ModalHeight)[keyof typeof ModalHeight]
