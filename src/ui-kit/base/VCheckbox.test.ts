import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VCheckbox from './VCheckbox.vue'

it.each([{}, { checked: true }, { disabled: true }])(
  'describes a box by its error only while that shows: %o',
  (state) => {
    const box = mount(VCheckbox, { props: { error: 'Подтвердите возраст', ...state } })
    const error = box.find('.checkbox__error')
    expect(error.exists()).toBe(Object.keys(state).length === 0)
    expect(box.get('input').attributes('aria-describedby')).toBe(error.exists() ? error.attributes('id') : undefined)
  },
)
