/**
 * Lists two switcher kinds, separate from those in SwitchKind.
 */
export const SwitcherKind = Object.freeze({
  TRANSPARENT: 'transparent',
  TRANSPARENT_WHITE: 'transparent-white',
})
export type SwitcherKind = (typeof SwitcherKind)[keyof typeof SwitcherKind]
