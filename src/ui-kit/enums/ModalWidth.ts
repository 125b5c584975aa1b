/**
 * Lists five modal widths; their names differ from those in ModalHeight.
 */
export const ModalWidth = Object.freeze({
  DEFAULT: 'default',
  SMALL: 'small',
  MEDIUM: 'medium',
  BIG: 'big',
  LARGE: 'large',
})
export type ModalWidth = (typeof ModalWidth)[keyof typeof ModalWidth]
