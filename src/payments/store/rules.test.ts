/*
 * Checks how an answer is read, which card field shows a refusal, which number is tokenised and
 * what is restored from storage. The first four tests are tables of cases, built from small form
 * and payload helpers; the last two check a copy and broken stored values.
 */
import { AppError, ErrorCode } from '@/core/errors'
import { localStorageManager } from '@/core/storage'
import { expect, it } from 'vitest'
import type { SubmitPaymentResult } from '../records'
import { readOutcome } from './answer'
import { getCardFieldErrors } from './cardErrors'
import { restoreTaxFigures, wasDepositBonusTouched } from './storedValues'
import { findTypedCardNumber, withCardToken } from './tokenize'

/**
 * The parts of a further form belong together: a row with `formStep` alone is unclear in both
 * directions.
 */
const form = { formStep: 'SECOND', uiFormSchema: { order: [], fields: [] }, formValidationSchema: '{}' }
const payloadOf = (values: Record<string, string>) => ({
  ts: 1,
  paymentSystemId: 'card',
  schemaId: 's',
  formParams: Object.entries(values).map(([key, value]) => ({ key, value })),
})

// Rows with several parts fix the precedence: content beats a redirect, a redirect beats a further
// form, and a form beats `OK` with a message. Empty `redirectFormParams` beside a form make a
// deposit unclear, but not a withdrawal.
it.each([
  [{ htmlContent: '<p>', redirectUrl: 'https://a' }, 'content', 'content'],
  [{ redirectUrl: 'https://a', ...form, msg: 'm' }, 'hand-off', 'hand-off'],
  [{ ...form, result: 'OK', msg: 'm' }, 'next-step', 'next-step'],
  [{ ...form, redirectFormParams: {} }, 'unclear', 'next-step'],
  [{ result: 'ERROR', msg: 'No' }, 'failure', 'failure'],
  [{ msg: 'Done' }, 'success', 'success'],
  [{ result: 'SUCCESS' }, 'success', 'success'],
  [{ formStep: 'SECOND' }, 'unclear', 'unclear'],
])('the answer %j is "%s" for a deposit and "%s" for a withdrawal', (given, deposit, withdrawal) => {
  const answer = given as unknown as SubmitPaymentResult
  expect(readOutcome(answer, 'deposit')).toBe(deposit)
  expect(readOutcome(answer, 'withdrawal')).toBe(withdrawal)
})

const cardFields = ['card', 'cardnumber', 'expiration', 'cardholder', 'cvc']
/**
 * What is passed in `more` lands on the `cardnumber` field alone; for the others the spread of
 * `false` adds nothing.
 */
const cardForm = (more: object = {}) => ({
  order: cardFields,
  fields: cardFields.map((id) => ({ id, widget: 'Text', ...(id === 'cardnumber' && more) })),
})

const card = { card: 'to_empty', cardnumber: '4300', expiration: '12/34', cardholder: 'A B' }

// The mark carries the refused value and sits where the number was typed: in `cardnumber` beside
// `to_empty`, or in `card` itself. A saved card, a field that was not sent and a general error
// give null.
it.each([
  ['INVALID_PAN', card, { cardnumber: [{ message: 'No', value: '4300' }] }],
  ['INVALID_PAN', { card: '4300' }, { card: [{ message: 'No', value: '4300' }] }],
  ['PAYMENT_ERROR_WRONG_PAN', { card: 'saved' }, null],
  ['PAYMENT_ERROR_DATE_EXPIRED', card, { expiration: [{ message: ' ', value: '12/34' }] }],
  ['PAYMENT_ERROR_WRONG_EXP_DATE', { cvc: '123' }, null],
  ['PAYMENT_ERROR_WRONG_NAME', card, { cardholder: [{ message: ' ', value: 'A B' }] }],
  ['PAYMENT_ERROR', card, null],
])('%s on %j marks %j', (code, values, errors) => {
  const error = new AppError({ code: new ErrorCode(code), message: 'No' })
  expect(getCardFieldErrors(error, cardForm(), payloadOf(values))).toEqual(errors)
})

it.each([{ hidden: true }, { widget: 'Hidden' }, { disabled: true }])(
  'a refused card whose number is in a field with %j marks none',
  (more) => {
    const error = new AppError({ code: new ErrorCode('PAYMENT_ERROR_WRONG_PAN'), message: 'No' })
    expect(getCardFieldErrors(error, cardForm(more), payloadOf({ cardnumber: '43**', cvc: '123' }))).toBeNull()
  },
)

// A typed number wins even when `card` holds a saved token; a saved card's masked number or an
// empty field gives nothing.
it.each([
  [{ card: 'to_empty', cardnumber: '4300' }, '4300'],
  [{ card: 'saved', cardnumber: '4300' }, '4300'],
  [{ card: '43**' }, undefined],
  [{ card: 'to_empty', cardnumber: '' }, undefined],
])('of %j the number to tokenise is %s', (values, pan) => {
  const saved = [{ token: 'saved', pan: '43**', type: null, phone: null }]
  expect(findTypedCardNumber(payloadOf(values), saved)).toBe(pan)
})

it('puts the token only where the number stood, and into a copy', () => {
  // The amount has the same digits as the card number, so a replacement that went by value alone
  // would fail here.
  const payload = payloadOf({ card: 'to_empty', cardnumber: '4300', amount: '4300' })
  expect(withCardToken(payload, '4300', 't')).toEqual(payloadOf({ card: 'to_empty', cardnumber: 't', amount: '4300' }))
  expect(payload.formParams[1]?.value).toBe('4300')
})

it('gets over stored values that are broken', () => {
  // `many` becomes NaN, so the figure stays null and its entry is removed, while `870` is kept.
  // The lone brace makes `JSON.parse` throw, which counts as not touched.
  const stored = { nettoAmount: '870', taxAmount: 'many', isDepositBonusTouched: '{' }
  for (const [key, value] of Object.entries(stored)) localStorageManager.setItem(key, value)
  expect(restoreTaxFigures()).toEqual({ nettoAmount: 870, bruttoAmount: null, taxAmount: null })
  expect(localStorageManager.getItem('taxAmount')).toBeFalsy()
  expect(wasDepositBonusTouched()).toBe(false)
})
