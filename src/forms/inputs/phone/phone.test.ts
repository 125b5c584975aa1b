/*
 * Checks how a phone number is read, shown and reported. `readWholePhoneNumber` is tested alone,
 * as it decides whether a pasted text is a whole number, a piece of one or a misfit. The widgets
 * are then mounted, with one number held as two parts: they report "phone/prefix" and
 * "phone/suffix" under separate names, and take value and error in the same parts.
 */
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { getFormNeighbours, provideFormNeighbours } from '../../core/formNeighbours'
import { paste, payloadsOf, valuesOf } from '../testing/widgetEvents'
import FormPhoneCountriesInput from './FormPhoneCountriesInput.vue'
import FormPhoneInput from './FormPhoneInput.vue'
import { readWholePhoneNumber } from './phoneMask'

// Ten digits without a plus are taken whole, so the 7 of "701…" and the 8 of "812…" stay. With
// eleven, a leading 7 or 8 is cut off beside +7, but no 8 beside +44 or after a plus. "+7 912
// 345-67-8" leaves nine digits, which are accepted though short. The empty text marks a number
// that does not fit; `undefined` leaves the text to be treated as a piece.
it.each([
  { text: '+7 912 345-67-89', prefix: '7', digits: '9123456789' },
  { text: '8 (912) 345-67-89', prefix: '7', digits: '9123456789' },
  { text: '79123456789', prefix: '7', digits: '9123456789' },
  { text: '701 234 56 78', prefix: '7', digits: '7012345678' },
  { text: '812 345 67 89', prefix: '7', digits: '8123456789' },
  { text: '+7 912 345-67-8', prefix: '7', digits: '912345678' },
  { text: '+44 7700 900123', prefix: '44', digits: '7700900123' },
  { text: '8 7700 900123', prefix: '44', digits: '' },
  { text: '+375 29 123-45-67', prefix: '7', digits: '' },
  { text: '+81 3 1234 5678', prefix: '7', digits: '' },
  { text: '+7 912 345-67-89 12', prefix: '7', digits: '' },
  { text: '345-67', prefix: '7', digits: undefined },
  { text: '+', prefix: '7', digits: undefined },
])('reads $text beside +$prefix as $digits', ({ text, prefix, digits }) => {
  expect(readWholePhoneNumber(text, prefix, 10)).toBe(digits)
})

it.each([true, false])('a pasted number replaces what was begun; "filled" follows emitFilled %s', (emitFilled) => {
  // The pasted number must not be added to the "95" that is there already. It fills the mask, so
  // "filled" is due once, without a payload, if the option asks for it.
  const widget = mount(FormPhoneInput, { props: { name: 'phone', value: { suffix: '95' }, options: { emitFilled } } })
  paste(widget.get('input').element, '+7 912 345-67-89')
  expect(payloadsOf(widget, 'input')).toEqual([{ name: 'phone/suffix', value: '9123456789' }])
  expect(widget.emitted('filled')).toEqual(emitFilled ? [[]] : undefined)
})

it('clears with "change" alone', async () => {
  const widget = mount(FormPhoneInput, { props: { name: 'phone', value: { suffix: '912' }, options: {} } })
  // The focus comes first, as a customer would have it before reaching for the button.
  await widget.get('input').trigger('focus')
  await widget.get('button').trigger('mousedown')
  expect(valuesOf(widget, 'change')).toEqual([''])
  expect(valuesOf(widget, 'input')).toEqual([])
})

// Of an error given in parts the one for the suffix is shown; a plain text is shown as it is.
it.each([{ suffix: 'too short', prefix: 'unknown' }, 'too short'])('shows the error %o', (error) => {
  const widget = mount(FormPhoneInput, { props: { name: 'phone', options: {}, error } })
  expect(widget.get('[data-test-el="control-hint"]').text()).toBe('too short')
})

it('lets nothing of a concealed number show through, and asks for another one on the bus', async () => {
  // Spying works because the widget gets the same bus from `useEventsBus`.
  const emit = vi.spyOn(useEventsBus(), 'emit')
  const options = { disablePlaceholder: '***', isChangeLink: true }
  const widget = mount(FormPhoneInput, { props: { name: 'phone', value: { suffix: '912' }, options, disabled: true } })
  expect(widget.get('input').element.value).toBe('***')
  // The placeholder of the mask stays in the page and is hidden by a class, so the class is looked
  // for.
  expect(widget.find('.vanilla-masked-placeholder--hidden').exists()).toBe(true)
  await widget.get('a').trigger('click')
  expect(emit).toHaveBeenCalledWith(AppBusEvent.CHANGE_PHONE_NUMBER, {})
})

// The prefix in the value comes first, then that of the options, then that of the customer's
// country, whose number 375 becomes a text. One that the form does not hold yet is reported.
it.each([
  { value: undefined, options: {}, shown: '+375', added: ['375'] },
  { value: { suffix: '' }, options: { prefix: '44' }, shown: '+44', added: ['44'] },
  { value: { prefix: '7' }, options: { prefix: '44' }, shown: '+7', added: [] },
])('with $value and $options the number goes with the prefix $shown', async ({ value, options, shown, added }) => {
  const neighbours = getFormNeighbours()
  onTestFinished(() => provideFormNeighbours(neighbours))
  provideFormNeighbours({ getCountry: () => ({ code: 'BY', phonePrefix: 375 }) })

  const widget = mount(FormPhoneCountriesInput, { props: { name: 'phone', value, options } })
  expect(widget.get('.phone-input-prefix__text').text()).toBe(shown)
  await widget.get('input').setValue('9')
  // The prefix goes before the first digits, so that the form never holds a suffix without it.
  expect(payloadsOf(widget, 'input')).toEqual([
    ...added.map((prefix) => ({ name: 'phone/prefix', value: prefix })),
    { name: 'phone/suffix', value: '9' },
  ])
})
