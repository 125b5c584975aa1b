import { usePaymentsConfig } from '@/core/app/composables'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { toBoolean } from '@/core/utils/form'
import { useCountryStore } from '@/customer/session'
import type { FormOutput, FormUiSchema, FormValues } from '@/forms/engine/schema'
import { MONEY_REST_TIME, useButtonRest } from '@/ui-kit/base/useButtonRest'
import { computed, nextTick, shallowRef, watch, type Ref } from 'vue'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { AMOUNT_FIELD, DEPOSIT_BONUS_CODE_FIELD, PaymentCardField, PaymentsFormStep, readAmount } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { readSumOfLink } from './amountRules'
import { findHint, hasAmountField, hasBonusField, processFormUiSchemaFields } from './fields'
import { findNextCardField } from './nextCardField'
import { useAmountQuestions } from './useAmountQuestions'
import { useSubmitButton } from './useSubmitButton'

interface Options {
  form: Readonly<Ref<{ getCurrentOutput: () => FormOutput; focusByName: (name: string) => void } | null>>
  isPending: () => boolean
  enteredValues: () => FormValues
  submit: (values: FormValues) => void
}

const oneClickField = 'tsupisOneClick'

/** The form of the open system's present step. It lives as long as the step, so no refusal loses what was typed. */
export function usePaymentForm({ form, isPending, enteredValues, submit }: Options) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const bus = useEventsBus()
  const countries = useCountryStore()
  const bonuses = useDepositBonusStore()
  const { isExpirationValidationDisabled } = usePaymentsConfig()
  const { state, getters } = usePaymentsModule()
  const questions = useAmountQuestions()

  const serverFields = computed(() => state.uiFormSchema?.fields ?? [])
  const fields = computed(() =>
    processFormUiSchemaFields(serverFields.value, {
      systemId: state.currentPaymentSystem?.id ?? '',
      country: countries.currentCustomerCountryData,
      countries: countries.countriesData,
      phonePlaceholder: $t('DUV2_PHONE_INPUT_PLACEHOLDER'),
      isExpirationValidationDisabled: isExpirationValidationDisabled.value,
      hasBonuses: getters.depositPaymentBonuses.length > 0,
      selectedBonus: bonuses.selectedBonus,
      enteredValues: state.formStep === PaymentsFormStep.INITIAL ? enteredValues() : {},
    }),
  )

  const values = shallowRef<FormValues>({})
  const amount = computed(() => (values.value[AMOUNT_FIELD] ? readAmount(values.value[AMOUNT_FIELD]) : undefined))
  // A second tap on the system in the list must not send the withdrawal that the first has only opened.
  const { isResting, rest } = useButtonRest(MONEY_REST_TIME)
  const { submitButton, isAmountRefused, isAccepted } = useSubmitButton({ fields, amount, isPending })
  const uiSchema = computed((): FormUiSchema => ({
    order: state.uiFormSchema?.order ?? [],
    fields: fields.value,
    submitButton: { ...submitButton.value, 'aria-disabled': isResting.value || undefined },
  }))

  const hint = computed(() => findHint(serverFields.value))
  const isHintOpen = shallowRef(true)

  // Each step has a form of its own.
  watch(form, (drawn) => {
    if (!drawn) return
    if (!getters.isDeposit) rest()
    values.value = drawn.getCurrentOutput().formData
    isHintOpen.value = true
    if (state.formStep === PaymentsFormStep.SMS_CODE) logger.error(`An unused formStep is triggered: ${state.formStep}`)
    if (state.formStep === PaymentsFormStep.NEW_CARD) drawn.focusByName(PaymentCardField.CARD_NUMBER)
    if (state.formStep === PaymentsFormStep.CVC) drawn.focusByName(PaymentCardField.CARD_CVC)
  })

  /** While the address names a sum, the amount stays at it. One that this system does not take would block the form. */
  async function holdSumOfLink() {
    const sum = readSumOfLink(router.getQuery('sum'))
    if (!sum || !isAccepted(sum) || !hasAmountField(fields.value)) return
    // In the same tick the field would see no change of its value, and keep what was typed.
    await nextTick()
    if (amount.value !== sum) bus.emit(AppBusEvent.UPDATE_FAST_SUM_INPUT, { value: sum })
  }

  function handleInput(output: FormOutput) {
    const { field, formData } = output
    const hasChanged = formData[field] !== values.value[field]
    values.value = formData
    void holdSumOfLink()
    if (field === oneClickField) {
      bus.emit(AppBusEvent.SHOW_CREDIT_CARDS_WIDGET, { show: toBoolean(formData[field]) ?? false })
    }
    const nextField = hasChanged && state.formStep === PaymentsFormStep.NEW_CARD && findNextCardField(output)
    if (nextField) form.value?.focusByName(nextField)
  }

  /** The values with the bonus's code in place of its campaign; nothing when the customer thinks again. */
  async function settleBonus({ ...settled }: FormValues): Promise<FormValues | undefined> {
    const choice = settled[DEPOSIT_BONUS_CODE_FIELD]
    const bonus = choice ? state.depositBonusList.find(({ campaignId }) => campaignId === Number(choice)) : undefined
    const asked = readAmount(settled[AMOUNT_FIELD])
    if (!choice && !(await questions.confirmWithoutBonus(asked))) return undefined
    if (bonus && !(await questions.confirmBonusMinimum(asked, bonus))) return undefined

    if (bonus?.bonusCode) settled[DEPOSIT_BONUS_CODE_FIELD] = bonus.bonusCode
    else delete settled[DEPOSIT_BONUS_CODE_FIELD]
    return settled
  }

  async function readValuesToSend(): Promise<FormValues | undefined> {
    // A field that has the focus may show something else than the form holds.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
    await nextTick()
    const output = form.value?.getCurrentOutput()
    if (!output) return undefined
    values.value = output.formData
    // The amount says itself what is wrong with it.
    if (isAmountRefused.value) form.value?.focusByName(AMOUNT_FIELD)
    if (output.errors || output.customErrors || isAmountRefused.value) return undefined
    if (!(await questions.confirmWithoutWantedBonus(readAmount(output.formData[AMOUNT_FIELD])))) return undefined
    return hasBonusField(fields.value) ? settleBonus(output.formData) : output.formData
  }

  let isChecking = false

  async function handleSubmit() {
    if (isChecking || isResting.value) return
    isChecking = true
    const toSend = await readValuesToSend().finally(() => (isChecking = false))
    if (toSend) submit(toSend)
  }

  function handleDisabledClick({ formData }: FormOutput) {
    if (AMOUNT_FIELD in formData) void questions.suggestMinimum(readAmount(formData[AMOUNT_FIELD]))
    if (formData['step'] === PaymentsFormStep.SECOND) isHintOpen.value = true
  }

  return { uiSchema, hint, isHintOpen, handleInput, handleSubmit, handleDisabledClick }
}
