/*
 * Mounts the number fields and checks what they show against what their owner hears. The raw field
 * reports `{ target: { name, value } }`, while the form widget around it reports a plain `{ name,
 * value }`. Typing goes through `type`, which plays one key at a time at the present caret, so a
 * caret that a rewrite has misplaced spoils the text that follows.
 */
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { getFormNeighbours, provideFormNeighbours } from '../../core/formNeighbours'
import FormCurrencyInput from './FormCurrencyInput'
import NumberStringInput from './NumberStringInput.vue'

/**
 * The caret is read anew for each key, since the field may have rewritten its text after the last
 * one. Vue must render in between, or the next key would meet an outdated text.
 */
async function type(field: HTMLInputElement, keys: string) {
  for (const key of keys) {
    const caret = field.selectionStart!
    field.setRangeText(key, caret, caret)
    field.setSelectionRange(caret + 1, caret + 1)
    field.dispatchEvent(new Event('input'))
    await nextTick()
  }
}

// For "0,.555" four keys change the text: "0", "0.", "0.5" and "0.55"; the second separator and
// the third fraction digit are refused without a report. In "12,34" the third report is due to the
// comma, although the number stays 12.
it.each([
  { digits: 0, keys: '.1', text: '1', reports: 2 },
  { digits: 0, keys: '12,34', text: '12', reports: 3 },
  { digits: 0, keys: '005', text: '5', reports: 2 },
  { digits: 2, keys: '0,.555', text: '0.55', reports: 4 },
])('takes "$keys" as $text with $digits fraction digits', async ({ digits, keys, text, reports }) => {
  const input = mount(NumberStringInput, { props: { name: 'stake', maximumFractionDigits: digits } })
  const field = input.get('input')
  await type(field.element, keys)
  // Leaving the field turns its text into the finished number and adds no "input" to the count
  // below.
  await field.trigger('blur')
  expect(field.element.value).toBe(text)
  expect(input.emitted('input')).toHaveLength(reports)
  expect(input.emitted('input')?.at(-1)).toEqual([{ target: { name: 'stake', value: text } }])
})

// The refused "x" must leave the caret at 1, so that "2" lands behind the "1". In the second case
// "1000,50" becomes "1000." and the caret belongs at its end: two places further left, the "5"
// would make "10050.".
it.each([
  { after: 'a refused key', value: '1500', caret: 1, keys: 'x2', text: '12500' },
  { after: 'a comma that cuts off the rest', value: '100050', caret: 4, keys: ',50', text: '1000.' },
])('leaves the caret where it was after $after', async ({ value, caret, keys, text }) => {
  const field = mount(NumberStringInput, { props: { name: 'stake', value } }).get('input').element
  field.setSelectionRange(caret, caret)
  await type(field, keys)
  expect(field.value).toBe(text)
})

it("ignores an owner's value that is no number, and is cleared by an empty one", async () => {
  const input = mount(NumberStringInput, { props: { name: 'stake', value: '100' } })
  await input.setProps({ value: 'abc' })
  expect(input.get('input').element.value).toBe('100')
  await input.setProps({ value: '' })
  expect(input.get('input').element.value).toBe('')
})

it('shows hint and clear button with the focus, and a tick in place of the button once saved', async () => {
  const input = mount(NumberStringInput, {
    props: { name: 'stake', value: '1', hint: 'до 100', showHintOnFocus: true },
  })
  expect(input.text()).not.toContain('до 100')
  await input.get('input').trigger('focus')
  expect(input.text()).toContain('до 100')
  // The button acts on "mousedown", and emptying the field counts as a finished change, hence no
  // "input" below.
  await input.get('button').trigger('mousedown')
  expect(input.emitted('change')).toEqual([[{ target: { name: 'stake', value: '' } }]])
  expect(input.emitted('input')).toBeUndefined()
  await input.setProps({ isSaved: true })
  expect(input.find('button').exists()).toBe(false)
})

it('keeps its hint until a tap beside it has landed, so that nothing moves from under the finger', async () => {
  const input = mount(NumberStringInput, {
    props: { name: 'stake', value: '1', hint: 'до 100', showHintOnFocus: true },
    attachTo: document.body,
  })
  await input.get('input').trigger('focus')
  // The order is that of a browser: the button goes down, the field loses the focus, and the
  // button comes up. The hint may go after the last step, not at the blur.
  document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  await input.get('input').trigger('blur')
  expect(input.text()).toContain('до 100')
  document.body.dispatchEvent(new MouseEvent('mouseup', { bubbles: true }))
  await vi.waitFor(() => expect(input.text()).not.toContain('до 100'))
  input.unmount()
})

it("writes the sign of the customer's currency behind an amount, which stays as it was typed", async () => {
  // The neighbours are shared by the whole module, so the former ones are put back even if an
  // expectation fails.
  const before = getFormNeighbours()
  onTestFinished(() => provideFormNeighbours(before))
  const sign = shallowRef('₸')
  provideFormNeighbours({ getCurrencySign: () => sign.value })
  const input = mount(FormCurrencyInput, {
    props: { name: 'limit', options: { currencyRight: '$' } },
    attachTo: document.body,
  })
  const field = input.get('input')
  const shown = input.get('.currency-input__currency--right')
  expect(shown.isVisible()).toBe(false)
  await field.trigger('focus')
  await type(field.element, '1000,5')
  expect(input.emitted('input')?.at(-1)).toEqual([{ name: 'limit', value: '1000.5' }])
  expect(shown.isVisible()).toBe(true)
  // The customer's sign wins over the "$" of the options, and follows a later change because it is
  // read from a ref.
  expect(shown.text()).toBe('₸')
  sign.value = '€'
  await nextTick()
  expect(shown.text()).toBe('€')

  await field.trigger('blur')
  // Neither grouped nor filled up to "1000.50".
  expect(field.element.value).toBe('1000.5')
  expect(shown.isVisible()).toBe(true)
})
