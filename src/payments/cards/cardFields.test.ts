/*
 * Checks the card helpers with tables of inputs and expected results: expiry dates against a given
 * clock, dates as text, holder names and card labels. The clock is built from local date parts, as
 * the end of a card is in isValidExpiration, so the time zone does not matter.
 */
import { expect, it } from 'vitest'
import { cardHolderPattern, isValidExpiration, readWholeExpiration } from './cardFields'
import { CreditCardLabel } from './CreditCardLabel'

// Date counts months from 0, so the first two rows lie just before and just after the start of 31
// March 2030, when card 0330 ends. The last two lie on either side of the limit of 3650 days.
it.each([
  { digits: '0330', now: new Date(2030, 2, 30, 23, 59), isValid: true },
  { digits: '0330', now: new Date(2030, 2, 31, 0, 1), isValid: false },
  { digits: '0030', now: new Date(2028, 0), isValid: false },
  { digits: '1330', now: new Date(2028, 0), isValid: false },
  { digits: '123', now: new Date(2002, 0), isValid: false },
  { digits: '1137', now: new Date(2028, 0), isValid: true },
  { digits: '0138', now: new Date(2028, 0), isValid: false },
])('$digits on $now is valid: $isValid', ({ digits, now, isValid }) => {
  expect(isValidExpiration(digits, now.getTime())).toBe(isValid)
})

// "1220" is December 2020: the optional century gives its "20" back, because the year still needs
// two digits.
it.each([
  ['03/2029', '0329'],
  ['032029', '0329'],
  ['3/29', '0329'],
  ['1220', '1220'],
  ['12/3', undefined],
  ['123', undefined],
])('reads the date %s as %s', (text, digits) => {
  expect(readWholeExpiration(text)).toBe(digits)
})

// The last name is long and fails only at its final character, which would expose a pattern that
// backtracks heavily.
it.each([
  ['IVAN PETROV ', true],
  ['A. Rimsky-Korsakov', true],
  ['IVAN  PETROV', false],
  ['ИВАН', false],
  [`${'A'.repeat(60)}1`, false],
])('takes "%s" for a holder: %s', (name, isTaken) => {
  expect(new RegExp(cardHolderPattern).test(name)).toBe(isTaken)
})

// MIR has no label, so the name begins with the space that joins the two parts.
it.each([
  ['VISA_ELECTRON', '417500******1234', 'Visa Electron •••• 1234'],
  ['MASTER_CARD_NEW', '22**561234', 'MasterCard •••• 1234'],
  ['MIR', '2200000000001234', ' •••• 1234'],
])('names a card of type %s', (type, pan, label) => {
  expect(new CreditCardLabel(type, pan).getName()).toBe(label)
})
