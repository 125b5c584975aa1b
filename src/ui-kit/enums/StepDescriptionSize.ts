/**
 * Lists two sizes, each value repeating its key's number.
 */
export const StepDescriptionSize = Object.freeze({
  SIZE_32: 'size-32',
  SIZE_24: 'size-24',
})
export type StepDescriptionSize = (typeof StepDescriptionSize)[keyof typeof StepDescriptionSize]
