/*
 * Works out whether the submit button may be pressed. The submit mode, read from the UI schema,
 * and the list of required names without a value are computed separately, and `isFormReady` weighs
 * them in a fixed order. Nothing is stored here: the answer follows the refs passed in.
 */
import { computed, type Ref } from 'vue'
import { isArray } from '@/core/guards'
import type { FormSchema } from '@/core/utils/form'
import { isPlainRecord } from './formValues'
import { drawnNamesOf, entryOf, isOutOfSight, kindOf, propertyOf, requiredOf } from './readSchema'
import { FormSubmitMode, type FormUiSchema, type FormValues } from './schema'

interface Options {
  schema: Readonly<Ref<FormSchema>>
  uiSchema: Readonly<Ref<FormUiSchema>>
  formData: Readonly<Ref<FormValues>>
  hasErrors: () => boolean
  validationDisabled: boolean
}

/** With several fields a disabled button would not say which one is wrong; a submit does. */
function submitModeOf(uiSchema: FormUiSchema): FormSubmitMode {
  const counted = drawnNamesOf(uiSchema)
    .map((name) => entryOf(uiSchema, name))
    .filter((entry) => !isOutOfSight(entry) && !entry.disabled && !entry.isIgnoredByDisableCounter)
  return counted.length > 1 ? FormSubmitMode.AlwaysEnabled : FormSubmitMode.DisabledByErrors
}

function isFilled(value: unknown, property: FormSchema): boolean {
  // One truthy item is enough: ['', 'x'] is filled, ['', ''] is not.
  if (isArray(value)) return value.some(Boolean)
  // Here 0, false and '' count as missing, so a required checkbox has to be ticked.
  if (kindOf(property) !== 'object' || !isPlainRecord(value)) return Boolean(value)
  const required = requiredOf(property)
  return required.length > 0 ? required.every((child) => value[child]) : Object.values(value).some(Boolean)
}

export function useFormReadiness({ schema, uiSchema, formData, hasErrors, validationDisabled }: Options) {
  const submitMode = computed(() => submitModeOf(uiSchema.value))

  const missing = computed(() =>
    requiredOf(schema.value).filter(
      (name) =>
        !entryOf(uiSchema.value, name).hidden && !isFilled(formData.value[name], propertyOf(schema.value, name)),
    ),
  )
  /** The customer cannot know of it before a submit says so. */
  const isUndrawnMissing = () => missing.value.some((name) => !drawnNamesOf(uiSchema.value).includes(name))

  const isFormReady = computed(() => {
    // The order is the precedence: switched-off validation beats even a submit button that the UI
    // schema disables.
    if (validationDisabled) return true
    if (uiSchema.value.submitButton?.disabled) return false
    if (submitMode.value === FormSubmitMode.AlwaysEnabled) return true
    // A single undrawn name among the missing ones enables the button, as long as there are no
    // errors.
    return !hasErrors() && (missing.value.length === 0 || isUndrawnMissing())
  })

  return { isFormReady }
}
