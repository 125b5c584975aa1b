/*
 * Checks that a checkbox ties its error text to the input only while the error is drawn, and that
 * its mark follows the owner's `checked` and not the browser's own flip.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import VCheckbox from './VCheckbox.vue'

it.each([{}, { checked: true }, { disabled: true }])(
  'describes a box by its error only while that shows: %o',
  (state) => {
    const box = mount(VCheckbox, { props: { error: 'Подтвердите возраст', ...state } })
    const error = box.find('.checkbox__error')
    // Only the first state has no keys, so the error is expected there alone.
    expect(error.exists()).toBe(Object.keys(state).length === 0)
    expect(box.get('input').attributes('aria-describedby')).toBe(error.exists() ? error.attributes('id') : undefined)
  },
)

it('shows what its owner says, not what was tapped', async () => {
  const drawn = mount(VCheckbox, { props: { checked: false }, attachTo: document.body })
  const input = drawn.get('input').element
  const tap = async () => {
    input.click()
    await nextTick()
    await nextTick()
  }
  // Nobody answers this tap, so the mark must go back.
  await tap()
  expect(input.checked).toBe(false)
  await drawn.setProps({ onChange: () => void drawn.setProps({ checked: true }) })
  await tap()
  expect(input.checked).toBe(true)
})
