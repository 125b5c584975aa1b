/*
 * Supplies the form for a new bonus code with its schema, texts, errors and submit handler. The
 * limits come as a function, so schema and hint follow them when they change. A submit goes
 * through the affiliate store: success fills `createdCode` and reloads the list, while a refusal
 * returns from the store as the field's error.
 */
import { useI18n } from '@/core/app/i18n'
import type { FormExternalErrors, FormSchema } from '@/core/utils/form'
import type { FormOutput, FormUiSchema } from '@/forms/engine/schema'
import { computed, shallowReadonly, shallowRef } from 'vue'
import { useAffiliateModule } from '../partner/affiliate.module'

export function useBonusCodeForm(limits: () => { minLength: number; maxLength: number }) {
  const { $t } = useI18n()
  const { state, actions } = useAffiliateModule()

  const isLoading = shallowRef(false)
  const createdCode = shallowRef<string>()

  const schema = computed<FormSchema>(() => ({
    type: 'object',
    required: ['bonusCode'],
    properties: { bonusCode: { type: 'string', ...limits() } },
  }))
  const uiSchema = computed<FormUiSchema>(() => ({
    submitButton: null,
    fields: {
      bonusCode: {
        title: $t('DUV2_BONUS_CODE_INPUT_LABEL'),
        hintMessage: $t('DUV2_MINIMUM_SYMBOL_LIMIT', { LIMIT: String(limits().minLength) }),
      },
    },
  }))
  // Pairs the message with the code as it was typed. An empty message means no error.
  const customErrors = computed<FormExternalErrors>(() =>
    state.addBonusCodeError
      ? { bonusCode: [{ message: state.addBonusCodeError, value: state.lastAddedBonusCode }] }
      : {},
  )

  /** A refused code may be sent again: the reason may have been the connection. */
  async function formSubmit({ errors, formData: { bonusCode } }: FormOutput): Promise<void> {
    // The flag goes up before the first await, so a second submit during the request ends here.
    if (errors || typeof bonusCode !== 'string' || isLoading.value) return
    isLoading.value = true
    const isCreated = await actions.createBonusCode(bonusCode)
    isLoading.value = false
    if (!isCreated) return
    createdCode.value = bonusCode
    await actions.getBonusCodes()
  }

  return {
    schema,
    uiSchema,
    customErrors,
    isLoading: shallowReadonly(isLoading),
    createdCode: shallowReadonly(createdCode),
    formSubmit,
  }
}
