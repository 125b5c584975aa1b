/*
 * Checks the selects from the list upwards: `useSelectOptions` alone for order, search and paging,
 * then the two form widgets built on the same properties. The choices of a form come as `enum`
 * with optional `labels`. Both widgets report a choice with "change", and stay silent when the
 * present one is chosen again.
 */
import { DOMWrapper, flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { payloadsOf } from '../testing/widgetEvents'
import FormSelectWithSearch from './FormSelectWithSearch'
import FormSingleSelect from './FormSingleSelect'
import { useSelectOptions } from './useSelectOptions'

const toOptions = (labels: string[]) => labels.map((label) => ({ value: label, label }))

// Matches for "AN" come in the order of their place in the label: at 0, 1, 2 and 17, whatever the
// case of the letters. "(k" and "." are searched as plain text, not as patterns. Without a query
// the selected option moves to the top, and a selected value that is not in the list changes
// nothing.
it.each([
  { settings: { searchQuery: 'AN' }, listed: ['Angola', 'Canada', 'Iran', 'Congo (Kinshasa) an'] },
  { settings: { searchQuery: '(k' }, listed: ['Congo (Kinshasa) an'] },
  { settings: { searchQuery: '.' }, listed: [] },
  { settings: {}, listed: ['Iran', 'Canada', 'Congo (Kinshasa) an', 'Angola'] },
  { settings: { selectedValue: 'Peru' }, listed: ['Canada', 'Congo (Kinshasa) an', 'Angola', 'Iran'] },
  { settings: { enableSearch: false, hideSelectedOption: true }, listed: ['Canada', 'Congo (Kinshasa) an', 'Angola'] },
])('with $settings a list shows $listed', ({ settings, listed }) => {
  const options = toOptions(['Canada', 'Congo (Kinshasa) an', 'Angola', 'Iran'])
  const list = useSelectOptions({ options, enableSearch: true, searchQuery: '', selectedValue: 'Iran', ...settings })
  expect(list.optionsToRender.value.map(({ label }) => label)).toEqual(listed)
})

it('draws a long list page by page', () => {
  const options = shallowRef(toOptions(Array.from({ length: 45 }, (_, index) => String(index))))
  // A page size of 0 falls back to 20.
  const list = useSelectOptions({ options, enableSearch: true, searchQuery: '', selectedValue: '', itemsPerPage: 0 })
  expect(list.optionsToRender.value).toHaveLength(20)
  list.renderMoreItems()
  expect(list.optionsToRender.value).toHaveLength(40)
  list.resetPagination()
  expect(list.optionsToRender.value).toHaveLength(20)
  // Index 40 is the 41st item and needs a third page, which ends at the 45 there are. Asking for
  // index 3 afterwards must not shrink the list again.
  list.setPaginationToReachIndex(40)
  list.setPaginationToReachIndex(3)
  expect(list.optionsToRender.value).toHaveLength(45)
})

/**
 * "BY" has no label on purpose: its option is still listed, with an empty text.
 */
const extraProperties = { enum: ['RU', 'KZ', 'BY'], labels: { RU: 'Russia', KZ: 'Kazakhstan' } }

it('reports only another choice, and takes the next value of its form', async () => {
  const widget = mount(FormSingleSelect, { props: { name: 'country', title: 'Country', options: {}, extraProperties } })
  const select = widget.get('select')
  expect(widget.findAll('option').map((option) => option.text())).toEqual(['Country', 'Russia', 'Kazakhstan', ''])
  await select.setValue('KZ')
  // The owner has not passed the first choice back, so the widget itself must remember it to keep
  // silent here.
  await select.setValue('KZ')
  expect(payloadsOf(widget, 'change')).toEqual([{ name: 'country', value: 'KZ' }])
  expect(widget.emitted('input')).toBeUndefined()
  await widget.setProps({ value: 'RU' })
  expect(select.element.value).toBe('RU')
})

// A single choice is locked once it is the value. While nothing is chosen the field stays open, or
// the customer could not choose it, and an explicit `disabled: false` wins.
it.each([
  { value: 'RUB', options: {}, isLocked: true },
  { value: undefined, options: {}, isLocked: false },
  { value: 'RUB', options: { disabled: false }, isLocked: false },
])('the only choice with the value $value and $options is locked: $isLocked', ({ value, options, isLocked }) => {
  const widget = mount(FormSingleSelect, {
    props: { name: 'currency', value, options, extraProperties: { enum: ['RUB'] } },
  })
  expect(widget.get('select').element.disabled).toBe(isLocked)
})

it('searches in a list of its own, closes it with the choice and takes the focus back', async () => {
  // The text "false" must count as a no, so no flag is drawn.
  const props = { name: 'country', value: 'RU', options: { isCountrySelector: 'false' }, extraProperties }
  const widget = mount(FormSelectWithSearch, { props, attachTo: document.body })
  // The list opens outside the widget's own element, so it is looked up in the whole page.
  const page = new DOMWrapper(document.body)
  const closedField = widget.get('button')
  expect(widget.find('.country-flag').exists()).toBe(false)

  async function open() {
    await closedField.trigger('click')
    // The list is loaded on demand: first its import has to settle, then the rendering that
    // follows.
    await vi.dynamicImportSettled()
    await flushPromises()
  }

  await open()
  // The first entry is "RU", the present value, so the list closes without a "change".
  await page.get('.select-list__button').trigger('click')
  expect(widget.emitted('change')).toBeUndefined()

  await open()
  await page.get('input[name=search]').setValue('peru')
  expect(page.find('.select-list__not-found').exists()).toBe(true)
  await page.get('input[name=search]').setValue('kaz')
  await page.get('.select-list__button').trigger('click')
  await flushPromises()
  expect(payloadsOf(widget, 'change')).toEqual([{ name: 'country', value: 'KZ' }])
  // The value property is still "RU"; the field shows its own choice without waiting for the
  // owner.
  expect(closedField.text()).toBe('Kazakhstan')
  expect(page.find('.select-modal').exists()).toBe(false)
  // This needs the widget attached to the page, as a detached element cannot take the focus.
  expect(document.activeElement).toBe(closedField.element)
})
