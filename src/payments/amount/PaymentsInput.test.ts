/*
 * Mounts the amount field and checks it through what a customer sees and what its owner receives.
 * A helper draws the field, types into it and reads the last reported amount. The cases cover
 * reading typed text, choosing the start amount, the fault messages, and what focus and blur do to
 * the text.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { useI18nStore } from '@/core/app/i18n'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import type { VInputInputEvent } from '@/forms/core/events'
import PaymentsInput from './PaymentsInput.vue'
import type { PaymentsInputProps } from './PaymentsInputProps'

useBackendInTests()
// Translations return their key, so the expected messages below are keys and do not depend on a
// language.
beforeEach(() => void vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key))

function draw(props: PaymentsInputProps) {
  const input = mount(PaymentsInput, { props })
  const field = input.get('input')
  // Reads the latest input event only; it is undefined if the field has reported nothing yet.
  const reported = () => input.emitted<[VInputInputEvent]>('input')?.at(-1)?.[0].target.value
  async function type(text: string) {
    // Focus comes first, as it does for a customer: it clears the start amount out of the field.
    await field.trigger('focus')
    await field.setValue(text)
  }
  return { input, field, reported, type }
}

// Spaces, the currency sign and the decimal comma are read away. Twelve digits are still accepted
// and thirteen are not; a deposit of 0 counts as empty.
it.each([
  { deposit: true, typed: '0', amount: '' },
  { deposit: true, typed: '1 099,00 ₽', amount: '1099' },
  { deposit: false, typed: '1 099,50 ₽', amount: '1099.50' },
  { deposit: false, typed: '123456789012', amount: '123456789012' },
  { deposit: false, typed: '1234567890123', amount: '' },
])('reads $typed as "$amount" (deposit: $deposit)', async ({ deposit, typed, amount }) => {
  const { type, reported } = draw({ deposit, minAmount: 5 })
  await type(typed)
  expect(reported()).toBe(amount)
})

// A default of 50 under a minimum of 100 starts as 100, a deposit of 99.5 starts as the whole 100,
// and an amount set by the owner beats the default.
it.each<[PaymentsInputProps, string]>([
  [{ defaultInitInputValue: 500, minAmount: 100 }, '500'],
  [{ defaultInitInputValue: 50, minAmount: 100 }, '100'],
  [{}, ''],
  [{ deposit: true, defaultInitInputValue: 99.5 }, '100'],
  [{ defaultInitInputValue: 500, inputValue: '70.29' }, '70.29'],
])('starts %o with "%s"', (props, amount) => {
  expect(draw(props).reported()).toBe(amount)
})

const withdrawal = { balance: 1000.2, minAmount: 100, maxAmount: 5000 }

// Against a balance of 1000.2, 1000.9 is too much, yet 5001 gets the range message because it is
// also above the maximum. Points may exceed the balance. With a maximum of 840 below the minimum
// of 1000, only the minimum is named.
it.each<[PaymentsInputProps, string, string | undefined]>([
  [withdrawal, '1000,2', undefined],
  [withdrawal, '1000,9', 'DUV2_WITHDRAWAL_AMOUNT_EXEEDS'],
  [withdrawal, '5001', '100 ₽ - 5 000 ₽'],
  [withdrawal, '0.5', 'DUV2_ENTER_PRICE'],
  [{ ...withdrawal, bonus: true }, '1500', undefined],
  [{ bonus: true, balance: 840, minAmount: 1000, maxAmount: 840 }, '840', 'DUV2_MIN_STAKE: 1 000 ₽'],
  [{ deposit: true, minAmount: 100 }, '50', 'DUV2_MIN_STAKE: 100 ₽'],
  [{ deposit: true, allowedIncrement: 500 }, '1200', 'DUV2_ALLOWED_INCREMENT_ONLY'],
  [{ deposit: true, allowedIncrement: 500 }, '1500', undefined],
  [{ deposit: true, allowInputSuggestedAmountsOnly: true, suggestedAmounts: [5] }, '6', 'DUV2_SUGGESTED_AMOUNTS_ONLY'],
])('judges by %o that %s has the fault: %s', async (props, typed, message) => {
  const { input, field, type } = draw(props)
  await type(typed)
  // Without a message the attribute must be absent, not 'false'.
  expect(field.attributes('aria-invalid')).toBe(message && 'true')
  // Formatted money may contain non-breaking spaces, which are evened out here. Rows without a
  // message look for an empty text, which always matches, so they rest on the attribute alone.
  expect(input.text().replace(/\s/g, ' ')).toContain(message ?? '')
})

it('makes way for typing, and brings the start amount back when nothing was typed', async () => {
  const { field, type, reported } = draw({ deposit: true, minAmount: 100 })
  await field.trigger('focus')
  expect(field.element.value).toBe('')
  expect(field.attributes('aria-invalid')).toBeUndefined()
  await field.trigger('blur')
  expect(field.element.value).toMatch(/^100\s₽/)

  // Typing and then deleting counts as a choice: blur now shows 0 and not the start amount of 100.
  await type('5')
  await type('')
  await field.trigger('blur')
  expect(field.element.value).toMatch(/^0\s₽/)
  expect(reported()).toBe('')
})

it('does not bring the start amount back behind a paste that was refused', async () => {
  const { field, reported } = draw({ deposit: true, defaultInitInputValue: 500 })
  await field.trigger('focus')
  // Set directly and followed by one input event, as a paste would do. Decimals do not fit a whole
  // deposit, so the amount becomes empty and the default of 500 stays away.
  field.element.value = '1 234,50'
  await field.trigger('input')
  await field.trigger('blur')
  expect(reported()).toBe('')
  expect(field.element.value).toMatch(/^0\s₽/)
})
