/**
 * Lists two switch kinds and derives their union type.
 */
export const SwitchKind = Object.freeze({
  DEFAULT: 'default',
  THEME: 'theme',
})
export type SwitchKind = (typeof SwitchKind)[keyof typeof SwitchKind]
