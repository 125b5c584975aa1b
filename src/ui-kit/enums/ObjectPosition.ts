/**
 * Lists four sides, all of them valid CSS object-position keywords.
 */
export const ObjectPosition = Object.freeze({
  TOP: 'top',
  BOTTOM: 'bottom',
  RIGHT: 'right',
  LEFT: 'left',
})
export type ObjectPosition = (typeof ObjectPosition)[keyof typeof ObjectPosition]
