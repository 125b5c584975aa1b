/**
 * Lists two alignments, top and center, and derives their type.
 */
export const ListItemSuffixAlign = Object.freeze({
  TOP: 'top',
  CENTER: 'center',
})
export type ListItemSuffixAlign = (typeof ListItemSuffixAlign)[keyof typeof ListItemSuffixAlign]
