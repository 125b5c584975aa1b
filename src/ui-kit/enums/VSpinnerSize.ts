/**
 * Lists three spinner sizes and derives their union type.
 */
export const VSpinnerSize = Object.freeze({
  DEFAULT: 'default',
  SMALL: 'small',
  LARGE: 'large',
})
export type VSpinnerSize = (typeof VSpinnerSize)[keyof typeof VSpinnerSize]
