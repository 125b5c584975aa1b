/*
 * Runs the parser and the mask over tables of inputs. One parser serves the parsing cases and is
 * not changed by them, so their order does not matter.
 */
import { expect, it } from 'vitest'
import { maskPhoneNumber, ParsedPhone, PhoneNumberParser } from '.'

/**
 * The order counts where a calling code is shared: CA stands before US, so 1 gives CA, while 7
 * gives RU although KZ comes first. A prefix of 0 is falsy and matches no number, so "0916" fails
 * in spite of AQ.
 */
const countries = [
  { code: 'BY', phonePrefix: 375 },
  { code: 'CA', phonePrefix: 1 },
  { code: 'KZ', phonePrefix: 7 },
  { code: 'RU', phonePrefix: 7 },
  { code: 'US', phonePrefix: 1 },
  { code: 'AQ', phonePrefix: 0 },
]
const parser = new PhoneNumberParser(countries, 'KZ')

it.each([
  { input: '+7 (916) 123-45-67', phone: new ParsedPhone('RU', '7', '9161234567') },
  { input: 375291234567, phone: new ParsedPhone('BY', '375', '291234567') },
  { input: '+1 202 555 0100', phone: new ParsedPhone('CA', '1', '2025550100') },
  { input: '7', phone: new ParsedPhone('RU', '7', '') },
])('reads $input', ({ input, phone }) => {
  expect(parser.parsePhone(input)).toEqual(phone)
})

it.each([
  { input: ' +7 916', rest: '+7916' },
  { input: '0916', rest: '0916' },
  { input: '', rest: '' },
])('knows no country for "$input"', ({ input, rest }) => {
  expect(() => parser.parsePhone(input)).toThrow(`unable to parse phone number: ${rest}`)
})

// An empty prefix is still a string and is kept; only a missing one is looked up, which gives KZ
// its 7.
it.each([
  { defaultValue: '', phone: new ParsedPhone('KZ', '7') },
  { defaultValue: undefined, phone: new ParsedPhone('KZ', '7') },
  { defaultValue: '+375 29 1', phone: new ParsedPhone('BY', '375', '291') },
  { defaultValue: { prefix: '375', suffix: '291' }, phone: new ParsedPhone('BY', '375', '291') },
  { defaultValue: { prefix: '' }, phone: new ParsedPhone('KZ', '') },
  { defaultValue: { prefix: '', suffix: '' }, phone: new ParsedPhone('KZ', '', '') },
])('a form with the default $defaultValue begins with $phone', ({ defaultValue, phone }) => {
  expect(parser.parsePhoneNumberByUIField({ defaultValue })).toEqual(phone)
})

it('lets a number of no country fail its form', () => {
  expect(() => parser.parsePhoneNumberByUIField({ defaultValue: '999' })).toThrow('unable to parse')
})

// Fewer than nine digits leave the area out, but the blanks around it remain. The first group is
// masked only when it has three digits, so 12 stays readable.
it.each([
  { suffix: '9161234567', masked: '+7 (916) ***-*5-67' },
  { suffix: '123456', masked: '+7  ***-*5-6' },
  { suffix: '12345', masked: '+7  ***-*5' },
  { suffix: '12', masked: '+7  12-' },
  { suffix: undefined, masked: '+7  -' },
])('writes $suffix as $masked', ({ suffix, masked }) => {
  expect(maskPhoneNumber({ prefix: '7', ...(suffix !== undefined && { suffix }) })).toBe(masked)
})
