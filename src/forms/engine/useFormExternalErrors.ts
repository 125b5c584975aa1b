/*
 * Derives the server's errors to be shown from its refusals and the current values, so an error
 * goes when its field's value is changed and comes back if the refused value is entered again.
 */
import { computed, type Ref } from 'vue'
import type { FormExternalErrors, FormSchema } from '@/core/utils/form'
import type { ValuesByPath } from './formValues'
import { createLogOnce } from './logOnce'
import type { FormUiSchema } from './schema'
import { nestRefusals } from './shownErrors'

interface Options {
  customErrors: Readonly<Ref<FormExternalErrors>>
  schema: Readonly<Ref<FormSchema>>
  uiSchema: Readonly<Ref<FormUiSchema>>
  validationDisabled: boolean
  /**
   * Must be the live reactive map: with a plain copy, typing would not recompute the errors.
   */
  formDataMap: ValuesByPath
}

export function useFormExternalErrors({ customErrors, schema, uiSchema, validationDisabled, formDataMap }: Options) {
  // Created outside the computed, so that it outlasts each recomputation.
  const logOnce = createLogOnce()
  const externalErrors = computed(() =>
    nestRefusals(validationDisabled ? {} : customErrors.value, {
      values: formDataMap,
      schema: schema.value,
      uiSchema: uiSchema.value,
      logOnce,
    }),
  )
  return { externalErrors }
}
