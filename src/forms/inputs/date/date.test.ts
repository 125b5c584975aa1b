/*
 * Checks how the date field turns typed digits into a stored value and back, when it reports that
 * it is filled, and what clearing it reports. Digits are typed day first, while the stored value
 * runs from the largest unit to the smallest.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { valuesOf } from '../testing/widgetEvents'
import FormDate from './FormDate'

// A date may stop early: without a year only month and day are stored, and a year of two digits
// gets no century.
it.each([
  { typed: '3101', stored: '01-31', shown: '31.01' },
  { typed: '310120', stored: '20-01-31', shown: '31.01.20' },
  { typed: '31012024', stored: '2024-01-31', shown: '31.01.2024' },
])('stores $typed as $stored, and shows that as it was typed', async ({ typed, stored, shown }) => {
  const widget = mount(FormDate, { props: { name: 'birthday', options: {} } })
  await widget.get('input').setValue(typed)
  expect(valuesOf(widget, 'input')).toEqual([stored])
  await widget.setProps({ value: stored })
  expect(widget.get('input').element.value).toBe(shown)
})

it.each([true, false])('is filled by a new whole date, not by the first; emitFilled %s', async (emitFilled) => {
  const widget = mount(FormDate, { props: { name: 'birthday', value: '2024-01-31', options: { emitFilled } } })
  // A year of three digits leaves the date unfinished, so this step must stay silent.
  await widget.setProps({ value: '202-01-31' })
  expect(widget.emitted('filled')).toBeUndefined()
  await widget.setProps({ value: '2025-01-31' })
  expect(widget.emitted('filled')).toEqual(emitFilled ? [[]] : undefined)
})

it('never reports the old date when it is cleared', async () => {
  const widget = mount(FormDate, { props: { name: 'birthday', value: '2024-01-31', options: { legalAge: 18 } } })
  await widget.get('input').trigger('focus')
  await widget.get('button').trigger('mousedown')
  expect(valuesOf(widget, 'change')).toEqual([''])
  // The option must not end up as an attribute of the element; HTML lowercases attribute names, so
  // case is ignored.
  expect(widget.html()).not.toMatch(/legalAge/i)
})
