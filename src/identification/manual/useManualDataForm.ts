import { useI18n } from '@/core/app/i18n'
import type { FormExternalErrors } from '@/core/utils/form'
import { FormFocusType, type FormOutput, type FormUiSchema } from '@/forms/engine/schema'
import { computed, shallowRef } from 'vue'
import { useIdentificationManualInputStore } from './identificationManualInput.store'
import { innLength, isValidInn } from './inn'
import { ManualInputField as Field, toRequestData } from './manualData'
import { getDrawnFields, getSchema, getUiSchema } from './manualForms'

/** The form of the passport data, which grows by the fields that the server asks for. */
export function useManualDataForm() {
  const { $t } = useI18n()
  const store = useIdentificationManualInputStore()
  const wrongInn = shallowRef('')

  const fields = computed(() => getDrawnFields(store.additionalFields))
  const formKey = computed(() => `manual_input_${store.additionalFields.join('_') || 'none'}`)
  const schema = computed(() => getSchema(fields.value))
  const uiSchema = computed<FormUiSchema>(() => ({
    ...getUiSchema(fields.value, store.formDefaults, $t),
    focus: { type: FormFocusType.OnMount, field: fields.value[0] ?? Field.LAST_NAME },
    submitButton: { label: store.isPending ? $t('DUV2_IDENTIFICATION_CHECK') : $t('DUV2_NEXT'), fullWidth: true },
  }))

  const customErrors = computed<FormExternalErrors>(() => {
    const underage = store.customErrors[Field.BIRTH_DATE]?.[0]
    return {
      ...(wrongInn.value && {
        [Field.INN]: [{ message: $t('JS_SIDENT_ESIA_REQUESTED_VALIDATION_ERROR'), value: wrongInn.value }],
      }),
      ...(underage && { [Field.BIRTH_DATE]: [{ message: $t('DUV2_ERROR_UNDERAGE_CUSTOMER'), value: underage.value }] }),
    }
  })

  /** Checks what the schema cannot: the check digits of the INN. */
  function validateForm({ formData }: FormOutput): boolean {
    if (!fields.value.includes(Field.INN)) return true
    const { inn } = toRequestData(formData)
    if (inn.length < innLength) return false
    wrongInn.value = isValidInn(inn) ? '' : inn
    return !wrongInn.value
  }

  async function submit(output: FormOutput): Promise<void> {
    if (!output.errors && validateForm(output)) await store.submitManualData(output.formData)
  }

  /** A value that is known to be wrong is not kept. */
  function saveDraft(output: FormOutput): Promise<void> {
    const isInnWrong = !validateForm(output) && wrongInn.value === output.formData[Field.INN]
    const isWrong = (field: Field) =>
      output.errors?.has(field) || output.customErrors?.has(field) || (field === Field.INN && isInnWrong)
    return store.saveDraftData(
      Object.fromEntries(fields.value.map((field) => [field, isWrong(field) ? '' : output.formData[field]])),
    )
  }

  return { formKey, schema, uiSchema, customErrors, validateForm, submit, saveDraft }
}
