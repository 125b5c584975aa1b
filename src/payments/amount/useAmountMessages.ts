/*
 * Derives the label, placeholder, hint and fault messages of the amount field from its props and
 * current text. Everything is computed from one parsed amount, so the messages change together as
 * the customer types. The left message is decided first; the right hint gives way to it, and the
 * right error reuses that hint.
 */
import { computed, type Ref } from 'vue'
import { useI18n } from '@/core/app/i18n'
import { DEFAULT_CURRENCY, useFormatMoney, type MoneyFormat } from '@/customer/session'
import { isAllowedIncrementAmount, isAmountInRange, isSuggestedAmount, readAmount } from '../records'
import type { PaymentsInputProps } from './PaymentsInputProps'

/** Everything that is written around the amount. */
export function useAmountMessages(props: Readonly<PaymentsInputProps>, text: Readonly<Ref<string>>) {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()

  const amount = computed(() => readAmount(text.value))
  const currency = computed(() => props.currency ?? DEFAULT_CURRENCY)
  const isRangeValid = computed(() => isAmountInRange(amount.value, props.minAmount ?? 0, props.maxAmount ?? 0))

  // Deposits and points are shown without decimals. Withdrawals get empty options and so keep the
  // formatter's defaults.
  const formatMoneyOptions = computed((): MoneyFormat => {
    if (!props.deposit && !props.bonus) return {}
    return { currency: currency.value, minimumFractionDigits: 0, maximumFractionDigits: 0 }
  })

  const errorLeftMessage = computed(() => {
    // A missing balance becomes Infinity, which no amount exceeds.
    const { bonus, deposit, balance = Infinity, suggestedAmounts = [], allowedIncrement: step = 0 } = props
    if (bonus) return undefined
    // Only for amounts within the range: 5001 with a maximum of 5000 is left to the range message.
    if (!deposit && amount.value > balance && isRangeValid.value) return $t('DUV2_WITHDRAWAL_AMOUNT_EXEEDS')
    if (props.allowInputSuggestedAmountsOnly && !isSuggestedAmount(suggestedAmounts, amount.value)) {
      return $t('DUV2_SUGGESTED_AMOUNTS_ONLY')
    }
    // With a step of 500, 1500 passes, while 1200 gets the message with 500, 1000 and 1500 as
    // examples.
    if (step <= 0 || isAllowedIncrementAmount(step, amount.value)) return undefined
    return $t('DUV2_ALLOWED_INCREMENT_ONLY', {
      amount: String(step),
      amount1: String(step),
      amount2: String(step * 2),
      amount3: String(step * 3),
    })
  })

  const hintRightMessage = computed(() => {
    // One fault at a time: as the right error falls back on this hint, it is silent too for an
    // amount of 1 or more.
    if (errorLeftMessage.value) return undefined
    const { minAmount = 0, maxAmount = 0 } = props
    const min = formatMoney(minAmount, formatMoneyOptions.value)
    // The maximum may be what the customer has, and that may be too little.
    const hasRange = maxAmount > 0 && maxAmount >= minAmount
    return hasRange ? `${min} - ${formatMoney(maxAmount, formatMoneyOptions.value)}` : `${$t('DUV2_MIN_STAKE')}: ${min}`
  })

  const errorRightMessage = computed(() => {
    // Comes before the range, so 0.5 asks for an amount instead of naming the limits. An empty
    // text skips this and is judged by the range alone.
    if (text.value && amount.value < 1) return $t('DUV2_ENTER_PRICE')
    return isRangeValid.value ? undefined : hintRightMessage.value
  })

  const inputLabel = computed(
    () => `${$t('JSPACC_ACC_BALANCE')}: ${formatMoney(props.balance ?? 0, { currency: currency.value })}`,
  )

  const placeholderText = computed(() => {
    if (props.deposit) return $t('DUV2_REPLENISH')
    return props.bonus ? $t('DUV2_BONUS_EXCHANGE_LABEL') : $t('DUV2_WITHDRAW')
  })

  return { formatMoneyOptions, errorLeftMessage, errorRightMessage, hintRightMessage, inputLabel, placeholderText }
}
