/*
 * Mounts a radio button, a check box and a switch, and checks what they show and what they tell
 * their owner. The two form widgets report an object with the field's name and a boolean, while
 * the radio button is judged by its element and by the number of its events.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import FormCheckbox from './FormCheckbox.vue'
import FormSwitch from './FormSwitch.vue'
import VRadio from './VRadio.vue'

it('marks a picked radio button until its owner says otherwise, and reports one tap', async () => {
  const onClick = vi.fn<() => void>()
  const props = { name: 'policy', value: 'up', label: 'Только рост', onClick }
  const radio = mount(VRadio, { props, attachTo: document.body })
  const input = radio.get('input').element
  // Listeners do not hear a tap of the very millisecond in which they were added.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10 })
  // A click on a label is followed by one on its input, so a listener could hear a single tap
  // twice.
  radio.get('.radio__label').element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect([input.checked, input.value]).toEqual([true, 'up'])
  expect([radio.emitted('change')?.length, onClick.mock.calls.length]).toEqual([1, 1])
  // Goes through true first, so that false is a change of the prop and Vue has something to
  // update.
  await radio.setProps({ checked: true })
  await radio.setProps({ checked: false })
  expect(input.checked).toBe(false)
})

it('tells a form whether its box is ticked, also when the box is only left', async () => {
  const options = { label: 'Согласен', name: 'inner', tabIndex: 3 }
  const box = mount(FormCheckbox, { props: { name: 'terms', title: 'Мне есть 18 лет', value: true, options } })
  expect(box.text()).toBe('Мне есть 18 лет')
  expect(box.get('input').attributes('tabindex')).toBe('3')
  // Leaving the box reports the value it was given, and is no change.
  await box.get('input').trigger('blur')
  await box.get('input').setValue(false)
  expect(box.emitted()).toMatchObject({
    blur: [[{ name: 'terms', value: true }]],
    change: [[{ name: 'terms', value: false }]],
  })
})

it.each([true, false])('shows one error for a box that is ticked: %s', async (value) => {
  const box = mount(FormCheckbox, { props: { name: 'terms', title: 'Условия', value, options: {} } })
  await box.setProps({ error: 'Условия изменились' })
  expect(box.text().match(/изменились/g)).toHaveLength(1)
})

it('tells a form the state of its switch, and shows no error', async () => {
  const props = { name: 'news', title: 'Новости', hintMessage: 'Раз в неделю', error: 'E', options: { label: 'L' } }
  const widget = mount(FormSwitch, { props })
  // The exact text proves that neither the error "E" nor the label "L" is drawn.
  expect(widget.text()).toBe('НовостиРаз в неделю')
  await widget.get('input').setValue(true)
  expect(widget.emitted('change')).toEqual([[{ name: 'news', value: true }]])
})
