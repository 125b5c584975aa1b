/**
 * Lists eight sizes in two styles, four by word and four by number; the type takes either.
 */
export const CircularProgressSize = Object.freeze({
  MINI: 'mini',
  DEFAULT: 'default',
  MEDIUM: 'medium',
  BIG: 'big',
  SIZE_42: 'size-42',
  SIZE_44: 'size-44',
  SIZE_92: 'size-92',
  SIZE_112: 'size-112',
})
export type CircularProgressSize = (typeof CircularProgressSize)[keyof typeof CircularProgressSize]
