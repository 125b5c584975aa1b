/*
 * Tries sample texts on the two patterns, compiled with the `u` flag.
 */
import { expect, it } from 'vitest'
import { addressPattern, cityPattern } from './personalDataSchema'

const patterns = { city: cityPattern, address: addressPattern }

// 'Ая' fails for its two letters and 'Аа-Бб-Вв-Гг' for its four words, while a space at the end is
// accepted.
it.each([
  ['city', 'N/A', true],
  ['city', 'Уфа', true],
  ['city', 'Ростов-на-Дону', true],
  ['city', 'Нижний Новгород ', true],
  ['city', 'Ая', false],
  ['city', 'Tula', false],
  ['city', 'Аа-Бб-Вв-Гг', false],
  ['address', 'ул. Мира, д. 5/2, кв. №7', true],
  ['address', '5 Mira Street', false],
] as const)('the %s "%s" passes: %s', (field, text, passes) => {
  expect(new RegExp(patterns[field], 'u').test(text)).toBe(passes)
})
