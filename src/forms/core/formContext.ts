import { inject } from 'vue'
import { modalTitleId } from '@/ui-kit/overlay/modalTitle'

export const FormProvideKey = Object.freeze({ FormContext: 'formContext' })
export type FormProvideKey = (typeof FormProvideKey)[keyof typeof FormProvideKey]

/** What a form tells the inputs below it. */
export interface FormProvidableContext {
  /** The form stands in a modal window, whose surface asks for another fill. */
  isFromModal: boolean
}

/** Inputs without a form find out by themselves whether they stand in a dialog. */
export function useFormContext(): FormProvidableContext {
  const isInDialog = inject(modalTitleId, undefined) !== undefined
  return inject<FormProvidableContext>(FormProvideKey.FormContext, { isFromModal: isInDialog })
}
