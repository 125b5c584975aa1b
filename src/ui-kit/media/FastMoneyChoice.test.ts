/*
 * Checks the quick amount chips twice: as the plain list that fastMoneyChips computes, and as
 * buttons that emit an amount when clicked. A chip's look and its effect are separate matters, as
 * the last test shows with an enabled chip that selects nothing.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import FastMoneyChoice from './FastMoneyChoice.vue'
import { fastMoneyChips, type FastMoneyOptions } from './fastMoneyChips'

const items = [100, 500, 1000].map((value) => ({ value, label: String(value) }))
const limits = { minAvailableValue: 200, maxAvailableValue: 800 }

// Brackets mark a disabled chip and a star the active one. With limits of 200 to 800, 100 and 1000
// are disabled and 500 is not. An upper limit of 0 sets no limit, and a maxValue of 0 draws no MAX
// chip.
it.each<{ options: FastMoneyOptions; chips: string }>([
  { options: limits, chips: '(100) 500 (1000)' },
  { options: { ...limits, hideUnavailableOptions: true }, chips: '500' },
  { options: { maxAvailableValue: 0, currentValue: 500 }, chips: '100 *500 1000' },
  { options: { maxEnabled: true, maxValue: 0 }, chips: '100 500 1000' },
  { options: { maxEnabled: true, maxValue: 199, minAvailableValue: 200 }, chips: 'MAX (100) 500 1000' },
  { options: { maxEnabled: true, maxValue: 500, currentValue: 500 }, chips: '*MAX 100 *500 1000' },
  {
    options: { disabled: true, maxEnabled: true, maxValue: 5000, maxPosition: 'end' },
    chips: '(100) (500) (1000) MAX',
  },
])('with $options the chips are $chips', ({ options, chips }) => {
  const drawn = fastMoneyChips({ items, ...options }).map(({ label, isActive, isDisabled }) =>
    isDisabled ? `(${label})` : `${isActive ? '*' : ''}${label}`,
  )
  expect(drawn.join(' ')).toBe(chips)
})

it('takes no amount beyond the limits, though the chip for the highest one stays enabled', async () => {
  const row = mount(FastMoneyChoice, {
    props: { items, maxEnabled: true, maxValue: 5000, maxAvailableValue: 3000 },
  })
  const [max, first] = row.findAll('button')
  await max?.trigger('click')
  // MAX stands for 5000, which is above the limit of 3000, so its click emits nothing, while 100
  // passes.
  expect(row.emitted('select-value')).toBeUndefined()
  await first?.trigger('click')
  expect(row.emitted('select-value')).toEqual([[100]])
})
