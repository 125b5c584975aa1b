/**
 * Lists two list types; the type admits only their values.
 */
export const ListType = Object.freeze({
  SEPARATE: 'separate',
  GROUP: 'group',
})
export type ListType = (typeof ListType)[keyof typeof ListType]
