import { computed, onMounted, shallowRef, watch } from 'vue'
import type { InputEmit, VInputInputEvent } from '@/forms/core/events'
import { DEFAULT_PAYMENTS_INPUT_VALUE, readAmount } from '../records'
import { writeAmount } from './amountText'
import type { PaymentsInputProps } from './PaymentsInputProps'

/** The text of the amount field, and what its owner hears of it. */
export function useAmountText(props: Readonly<PaymentsInputProps>, emit: InputEmit<VInputInputEvent>) {
  const write = (amount: number) => writeAmount(amount, Boolean(props.deposit))
  const initialText = computed(() => write(Math.max(props.defaultInitInputValue ?? 0, props.minAmount ?? 0)))

  const givenText = write(readAmount(props.inputValue))
  const text = shallowRef(givenText || initialText.value)
  let isTouched = text.value !== initialText.value
  /** The start amount makes way for typing. It is still the amount until a key is pressed. */
  const isInitialValueCleared = shallowRef(false)
  const currentValue = computed(() => (isInitialValueCleared.value ? '' : text.value))

  const event = (): VInputInputEvent => ({ target: { name: props.name ?? '', value: currentValue.value } })

  function report() {
    emit('input', event())
    // Read anew: the owner may have answered the first event with another amount.
    emit('change', event())
  }

  function take(edited: string) {
    // A lone zero is no amount.
    text.value = edited === '0' ? '' : edited
    isInitialValueCleared.value = false
    report()
  }

  /** An amount that stands there already is not reported again, which ends the echo between field and owner. */
  function setAmount(amount: number) {
    if (amount === readAmount(text.value)) return
    const next = write(amount)
    if (next === text.value) return
    isTouched ||= next !== initialText.value
    take(next)
  }

  onMounted(report)
  watch(
    () => props.inputValue,
    (value) => setAmount(readAmount(value)),
  )

  const fieldEvents = {
    input: ({ target }: VInputInputEvent) => {
      isTouched = true
      take(target.value)
    },
    change: ({ target }: VInputInputEvent) => take(target.value),
    focus: () => {
      if (text.value === DEFAULT_PAYMENTS_INPUT_VALUE) text.value = ''
      isInitialValueCleared.value = !isTouched && text.value !== '' && text.value === initialText.value
      emit('focus', event())
    },
    blur: () => {
      isInitialValueCleared.value = false
      if (readAmount(text.value) === 0) text.value = DEFAULT_PAYMENTS_INPUT_VALUE
      emit('blur', event())
    },
  }

  return { text, currentValue, setAmount, fieldEvents }
}
