/*
 * Checks brand and length range together, from the first digits of a number.
 */
import { expect, it } from 'vitest'
import { detectCardBrand, getCardNumberLengthRange } from './cardBrand'

// Some rows sit on a border: 417500 is VISA_ELECTRON but 417501 is VISA, and 2205 is just past
// MIR, which ends at 2204.
it.each([
  ['4175001', 'VISA_ELECTRON', 16, 16],
  ['4175011', 'VISA', 13, 16],
  ['2200', 'MIR', 16, 19],
  ['2221', 'MASTER_CARD', 16, 16],
  ['37', 'AMEX', 15, 15],
  ['305', 'DINERS', 14, 19],
  ['3528', 'JCB', 16, 19],
  ['601100', 'DISCOVER', 16, 19],
  ['6504', 'DISCOVER', 16, 19],
  ['5018', 'MAESTRO', 12, 19],
  ['2205', null, 12, 19],
  ['9', null, 12, 19],
  ['', null, 12, 19],
])('a number that begins with "%s" is %s, of %i to %i digits', (digits, brand, minLength, maxLength) => {
  expect(detectCardBrand(digits)).toBe(brand)
  expect(getCardNumberLengthRange(detectCardBrand(digits))).toEqual({ minLength, maxLength })
})
