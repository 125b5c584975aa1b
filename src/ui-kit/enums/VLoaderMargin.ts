/**
 * Lists four margins, with 'none' as a value of its own.
 */
export const VLoaderMargin = Object.freeze({
  NONE: 'none',
  SMALL: 'small',
  MEDIUM: 'medium',
  LARGE: 'large',
})
export type VLoaderMargin = (typeof VLoaderMargin)[keyof typeof VLoaderMargin]
