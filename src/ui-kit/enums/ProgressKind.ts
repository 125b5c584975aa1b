/**
 * Lists six progress kinds; WHITE and WHITE_BG are separate values.
 */
export const ProgressKind = Object.freeze({
  DEFAULT: 'default',
  HIGHLIGHT: 'highlight',
  WHITE: 'white',
  BLACK: 'black',
  YELLOW: 'yellow',
  WHITE_BG: 'white-bg',
})
export type ProgressKind = (typeof ProgressKind)[keyof typeof ProgressKind]
