/**
 * Lists two positions, start and end, and their union type.
 */
export const FastMoneyMaxPosition = Object.freeze({
  START: 'start',
  END: 'end',
})
export type FastMoneyMaxPosition = (typeof FastMoneyMaxPosition)[keyof typeof FastMoneyMaxPosition]
