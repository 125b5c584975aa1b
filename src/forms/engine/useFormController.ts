/*
 * Keeps the state of one form and turns its events into new values, errors and drawn fields. An
 * input or a blur first changes the data, then the validator runs on the nested values. Its errors
 * and the server's refusals meet in the fields, the readiness and the output. The flat map of
 * values and the set of touched paths are shared by reference, so the parts see each other's
 * changes without being told. New schemas arrive through watchers, while a reset or a restored
 * snapshot replaces the data at once and raises `generation`.
 */
import { computed, shallowRef, toRef, watch } from 'vue'
import { useI18n } from '@/core/app/i18n'
import { useIsDevIP } from '@/core/app/stores/root'
import { isFormValidationDisabled } from '@/core/storage'
import type { FormExternalErrors, FormSchema } from '@/core/utils/form'
import type { InputPayload } from '../core/events'
import { nestValues } from './formValues'
import { readDefaultTexts } from './messages'
import { drawnNamesOf, entryOf, widgetOf } from './readSchema'
import type { FormOutput, FormSnapshot, FormUiSchema } from './schema'
import { chooseError, toOutputErrors } from './shownErrors'
import { useFormData } from './useFormData'
import { useFormExternalErrors } from './useFormExternalErrors'
import { useFormFields } from './useFormFields'
import { useFormReadiness } from './useFormReadiness'
import { useFormValidator } from './useFormValidator'
import { useUnseenFaults } from './useUnseenFaults'

export interface FormDocuments {
  schema: FormSchema
  uiSchema: FormUiSchema
  /** The server's field errors. */
  customErrors?: FormExternalErrors | undefined
}

/**
 * Joins data, validation and server errors. Every step is synchronous: an output holds all effects of its event.
 * `canDraw` says whether there is a component for a widget name.
 */
export function useFormController(props: Readonly<FormDocuments>, canDraw: (widget: string) => boolean) {
  // A getter, so that a schema replaced by the parent is seen. Reading `props.schema` once would
  // freeze the first one.
  const schema = toRef(() => props.schema)
  // The server may know widgets that this client lacks. Their fields are not drawn, so nothing may count on them.
  const uiSchema = computed(() => ({
    ...props.uiSchema,
    order: drawnNamesOf(props.uiSchema).filter((name) => canDraw(widgetOf(entryOf(props.uiSchema, name)))),
  }))
  const customErrors = toRef(() => props.customErrors ?? {})
  // Read once at setup, so a later change of the setting does not reach a form that is already
  // drawn. Both conditions must hold.
  const validationDisabled = isFormValidationDisabled() && useIsDevIP().isDevIP.value
  const { $t } = useI18n()
  const errorPatterns = computed(() => readDefaultTexts($t))

  const data = useFormData(schema, uiSchema)
  // `formDataMap` is flat, with keys such as "phone/suffix"; `formData` is computed from it and
  // nests the same values by field.
  const { formData, formDataMap, touched } = data
  const shared = { schema, uiSchema, validationDisabled }
  const { externalErrors } = useFormExternalErrors({ ...shared, customErrors, formDataMap })
  const validator = useFormValidator({ ...shared, errorPatterns, touched })
  const { isFormReady } = useFormReadiness({
    ...shared,
    formData,
    hasErrors: () => validator.haveAnyValidationErrors.value || externalErrors.value.size > 0,
  })
  // `errorOf` is called while the fields are being computed, so a change in either error map
  // brings them up to date.
  const { fields } = useFormFields({
    ...shared,
    formData,
    errorOf: (name) => chooseError(validator.schemaErrors.value.get(name), externalErrors.value.get(name)),
  })

  const { tellUnseenErrors } = useUnseenFaults({ uiSchema, customErrors })

  /** How often the data has been replaced as a whole. */
  const generation = shallowRef(0)

  watch(
    () => uiSchema.value.fields,
    () => {
      // The data comes first, because new defaults may change values and the errors must be worked
      // out from those. If a default goes from "7" to "44", a field still holding "7" is checked
      // as "44".
      data.refreshFormData()
      validator.renewErrors(formData.value)
    },
    { deep: true },
  )
  // Not deep: this answers to a new schema object, not to a change made inside the old one. The
  // values stay as they are.
  watch(schema, () => validator.renewErrors(formData.value))

  function getOutput(field = ''): FormOutput {
    return {
      formData: nestValues(formDataMap, schema.value),
      errors: toOutputErrors(validator.schemaErrors.value),
      customErrors: toOutputErrors(externalErrors.value),
      field,
    }
  }

  // The value must be stored before validating. Emptying a required field deletes its key, and
  // only then does the validator see it as missing.
  function takeValue(payload: InputPayload) {
    data.handleFieldInput(payload)
    validator.validate(formData.value, payload.name)
  }

  // The value stays the same, but the blur may mark the path as touched, and the validator works
  // with that same set.
  function leaveField(payload: InputPayload) {
    data.handleFieldBlur(payload)
    validator.validate(formData.value, payload.name)
  }

  // Marks all field paths as touched before validating, so that fields the customer has not
  // visited are included.
  function showValidationErrors() {
    data.setTouchedOnSubmit()
    validator.validate(formData.value)
  }

  // Sends nothing and does not stop on errors; it brings the errors up to date for whoever reads
  // the output next.
  function submit() {
    showValidationErrors()
    tellUnseenErrors(validator.schemaErrors.value)
  }

  // Goes back to the defaults read at setup, even if a refresh has brought newer ones since.
  function reset() {
    data.resetFormData()
    validator.resetErrors()
    generation.value += 1
  }

  // Only paths that the present schema has are taken from the snapshot, along with their touched
  // marks. `generation` is raised last, when values and errors already match.
  function restoreFromSnapShot(snapshot: FormSnapshot, shouldValidate = false) {
    data.restoreFormDataFromSnapShot(snapshot)
    if (shouldValidate) validator.validate(formData.value)
    else validator.renewErrors(formData.value)
    generation.value += 1
  }

  return {
    uiSchema,
    fields,
    isFormReady,
    generation,
    getOutput,
    takeValue,
    leaveField,
    submit,
    showValidationErrors,
    reset,
    getSnapshot: data.getSnapshot,
    restoreFromSnapShot,
  }
}
