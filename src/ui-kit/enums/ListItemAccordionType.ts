export const ListItemAccordionType = Object.freeze({
  DEFAULT: 'default',
  /** A step of a promotion's checklist. */
  PROMO: 'promo',
})
export type ListItemAccordionType = (typeof ListItemAccordionType)[keyof typeof ListItemAccordionType]
