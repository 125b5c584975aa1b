/**
 * Lists eight badge kinds, four of them variants of the square one; the type is the union of the
 * values.
 */
export const BadgeKind = Object.freeze({
  DEFAULT: 'default',
  SQUARE: 'square',
  SQUARE_WHITE: 'square-white',
  SQUARE_HIGHLIGHT: 'square-highlight',
  SQUARE_LIGHT: 'square-light',
  SQUARE_ERROR: 'square-error',
  CHAT: 'chat',
  WHITE: 'white',
})
export type BadgeKind = (typeof BadgeKind)[keyof typeof BadgeKind]
