/**
 * Lists two spinner colours and derives the type from them.
 */
export const SpinnerColor = Object.freeze({
  DEFAULT: 'default',
  BRANDED: 'branded',
})
export type SpinnerColor = (typeof SpinnerColor)[keyof typeof SpinnerColor]
