/**
 * Lists five kinds of extended list item; a new entry here widens the derived type as well.
 */
export const ListItemExtendedKind = Object.freeze({
  ICON: 'icon',
  ICON_WITH_BACKGROUND: 'icon-with-background',
  LOGO: 'logo',
  NOTIFICATION: 'notification',
  CHECKBOX: 'checkbox',
})
export type ListItemExtendedKind = (typeof ListItemExtendedKind)[keyof typeof ListItemExtendedKind]
