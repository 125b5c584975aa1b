import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import VRadio from './VRadio.vue'

it('marks a picked radio button until its owner says otherwise, and reports one tap', async () => {
  const onClick = vi.fn<() => void>()
  const props = { name: 'policy', value: 'up', label: 'Только рост', onClick }
  const radio = mount(VRadio, { props, attachTo: document.body })
  const input = radio.get('input').element
  // Listeners do not hear a tap of the very millisecond in which they were added.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10 })
  radio.get('.radio__label').element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect([input.checked, input.value, radio.emitted('change')?.length, onClick.mock.calls.length]).toEqual([
    true,
    'up',
    1,
    1,
  ])
  await radio.setProps({ checked: true })
  await radio.setProps({ checked: false })
  expect(input.checked).toBe(false)
})
