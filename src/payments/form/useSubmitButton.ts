/*
 * Derives the submit button from the store, the drawn fields and the amount now entered. One check
 * of the limits serves the label, the disabled state and the caller, which applies it to a sum
 * from the link and before sending. Since the values are computed, a new amount, system or fee
 * redraws the button by itself.
 */
import { useI18n } from '@/core/app/i18n'
import { useBalance, useFormatMoney } from '@/customer/session'
import type { FormSubmitButton } from '@/forms/engine/schema'
import { IconName, IconSize } from '@/ui-kit/enums'
import { computed, type Ref } from 'vue'
import { isDepositPaymentSystem, PaymentsFormStep, readAmount } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { isAmountAllowed } from './amountRules'
import { countActiveFields, hasAmountField, type FormFields } from './fields'

interface Options {
  fields: Readonly<Ref<FormFields>>
  /** What the form holds; nothing while its amount field is empty. */
  amount: Readonly<Ref<number | undefined>>
  isPending: () => boolean
}

/** The button names the amount that a tap on it pays. */
export function useSubmitButton({ fields, amount, isPending }: Options) {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()
  const { balance } = useBalance()
  const { state, getters } = usePaymentsModule()

  const isFirstStep = computed(() => state.formStep === PaymentsFormStep.INITIAL)

  // A missing maximum becomes 0, which sets no limit. The balance caps withdrawals only.
  function isAccepted(asked: number): boolean {
    const isLimitedToSuggested = state.currentPaymentSystem?.allowInputSuggestedAmountsOnly
    return isAmountAllowed(asked, {
      min: getters.paymentSystemMinAmount ?? 0,
      max: getters.paymentSystemMaxAmount ?? 0,
      increment: getters.currentPaymentSystemAllowedIncrement,
      onlyAmounts: isLimitedToSuggested ? getters.currentPaymentSystemSuggestedAmounts : undefined,
      balance: getters.isDeposit ? undefined : balance.value,
    })
  }

  // An empty amount is not refused, and later steps are not checked at all.
  const isAmountRefused = computed(
    () => isFirstStep.value && hasAmountField(fields.value) && amount.value !== undefined && !isAccepted(amount.value),
  )

  function afterFee(asked: number): number {
    const { companyFee: fee, currentPaymentSystem: system } = state
    // A loaded fee belongs to one amount and one system. Asked for 12,000 by card, it may turn
    // that into 11,760, but 11,000 or another system must show its own amount.
    const isThisPayment = !getters.isDeposit && fee?.amount === asked && fee.paymentSystemId === system?.paymentSystemId
    return (isThisPayment && fee.payableAmount) || asked
  }

  const label = computed(() => {
    const system = state.currentPaymentSystem
    if (isDepositPaymentSystem(system) && system.buttonName) return system.buttonName
    // After the first step the amount comes from the store, not from the form.
    const asked = isFirstStep.value ? amount.value : readAmount(state.currentValue)
    if (!asked || isAmountRefused.value) return getters.isDeposit ? $t('JS_ADD_FUNDS') : $t('DUV2_WITHDRAW')
    return `${getters.isDeposit ? $t('DUV2_REPLENISH') : $t('DUV2_WITHDRAW')} ${formatMoney(afterFee(asked))}`
  })

  // With other fields to fill in, a refused amount leaves the button enabled, and usePaymentForm
  // answers the tap by focusing the amount.
  const submitButton = computed((): FormSubmitButton => {
    if (isPending()) return { label: $t('DUV2_PROCESSING') }
    return {
      label: label.value,
      iconName: IconName.SHIELD,
      iconSize: IconSize.SIZE_16,
      fullWidth: true,
      disabled: isAmountRefused.value && countActiveFields(fields.value) <= 1,
    }
  })

  return { submitButton, isAmountRefused, isAccepted }
}
