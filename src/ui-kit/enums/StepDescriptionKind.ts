/**
 * Lists four step description kinds; the type follows the values.
 */
export const StepDescriptionKind = Object.freeze({
  BRAND: 'brand',
  BLUE: 'blue',
  PRIMARY: 'primary',
  HIGHLIGHT: 'highlight',
})
export type StepDescriptionKind = (typeof StepDescriptionKind)[keyof typeof StepDescriptionKind]
