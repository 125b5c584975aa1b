/**
 * Lists fourteen button kinds. Content texts can write paths such as ButtonKind.NAV, which
 * parseValue accepts, so renaming a key can break stored texts.
 */
export const ButtonKind = Object.freeze({
  PRIMARY: 'primary',
  SECONDARY: 'secondary',
  BASE: 'base',
  BASE_OPACITY: 'base-opacity',
  TRANSPARENT: 'transparent',
  TRANSPARENT_BLUE: 'transparent-blue',
  YELLOW: 'yellow',
  RED: 'red',
  CANCEL: 'cancel',
  NAV: 'nav',
  HEADER: 'header',
  HEADER_ACTIVE: 'header-active',
  MONOCHROME: 'monochrome',
  DARK_OPACITY: 'dark-opacity',
})
export type ButtonKind = (typeof ButtonKind)[keyof typeof ButtonKind]
