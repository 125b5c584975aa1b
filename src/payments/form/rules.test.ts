/*
 * Checks the plain rules behind the payment form by tables of input and outcome: which amounts may
 * be paid, which sums a link may set, where the focus goes in a new card, and how the server's
 * fields become those that are drawn. No component is mounted and no store is used; what a rule
 * depends on is passed in.
 */
import type { PaymentFormField } from '@/api'
import { describe, expect, it } from 'vitest'
import { isAmountAllowed, readSumOfLink } from './amountRules'
import { countActiveFields, findHint, processFormUiSchemaFields, type FieldContext } from './fields'
import { findNextCardField } from './nextCardField'

// Each row changes one rule of the base below. A maximum of 0 sets no limit, so 9,000,000 passes,
// yet 0.5 is refused even with a minimum of 0. A step of 0.1 must accept 100.3 although binary
// fractions leave a remainder, and 1000.9 against a balance of 1000.2 shows that the fraction
// counts.
it.each([
  { amount: 100, rules: {}, isAllowed: true },
  { amount: 99.99, rules: {}, isAllowed: false },
  { amount: 9_000_000, rules: {}, isAllowed: true },
  { amount: 500.5, rules: { max: 500 }, isAllowed: false },
  { amount: 0.5, rules: { min: 0 }, isAllowed: false },
  { amount: 150, rules: { increment: 100 }, isAllowed: false },
  { amount: 100.3, rules: { increment: 0.1 }, isAllowed: true },
  { amount: 200, rules: { onlyAmounts: [100, 300] }, isAllowed: false },
  { amount: 1000.2, rules: { balance: 1000.2 }, isAllowed: true },
  { amount: 1000.9, rules: { balance: 1000.2 }, isAllowed: false },
])('$amount under $rules may be paid: $isAllowed', ({ amount, rules, isAllowed }) => {
  expect(isAmountAllowed(amount, { min: 100, max: 0, increment: 0, ...rules })).toBe(isAllowed)
})

// Number would read '1e9' as a valid sum and '' as 0, so conversion alone is not enough. The list
// is refused even though it holds a good sum.
it.each(['-5', '1e9', '3.5', '0', '', ['300']])('a link cannot set the sum %j', (sum) => {
  expect(readSumOfLink(sum)).toBeUndefined()
})

// Both numbers have 16 digits: that is the longest for the first one's brand, while the second
// one's brand allows more, so the focus stays.
it.each([
  ['cardnumber', '4300000000005678', 'cardholder'],
  ['cardnumber', '2200000000001234', undefined],
  ['expiration', '12/34', 'cvc'],
  ['expiration', '', undefined],
  ['cardholder', 'A B', undefined],
])('after %s "%s" the focus goes to %s', (field, value, next) => {
  expect(findNextCardField({ field, formData: { [field]: value }, errors: null, customErrors: null })).toBe(next)
})

describe("the server's fields", () => {
  const field = (id: string, widget: string, more = {}) =>
    ({ id, widget, defaultValue: '', options: [], labels: [], ...more }) as unknown as PaymentFormField
  const russia = { code: 'RU', name: 'Russia', phonePrefix: 7, popular: true }
  // A usual context in which each row states only what it changes.
  const process = (fields: PaymentFormField[], context: Partial<FieldContext> = {}) =>
    processFormUiSchemaFields(fields, {
      systemId: 'wallet',
      country: russia,
      countries: [russia],
      phonePlaceholder: '',
      isExpirationValidationDisabled: false,
      hasBonuses: true,
      selectedBonus: -1,
      enteredValues: {},
      ...context,
    })

  // toMatchObject compares just the listed keys. The same hidden characters are drawn as asterisks
  // in cupurse and as dots in purse, and an amount entered earlier, 750, replaces the server's
  // empty default.
  it.each([
    [field('cupurse', 'Text', { defaultValue: '+79一右1', encrypted: true }), {}, { default: '+79**1' }],
    [field('purse', 'Text', { defaultValue: '41一右1', encrypted: true }), {}, { default: '41••1', widget: 'Text' }],
    [field('cardholder', 'Text'), {}, { widget: 'CardName' }],
    [field('oneClick', 'Switch', { defaultValue: true }), {}, { default: true }],
    [field('cvc', 'CardCVV'), {}, { shortWidth: true }],
    [field('bonus', 'DepositBonus'), { hasBonuses: false }, { hidden: true }],
    [field('bonus', 'DepositBonus'), { selectedBonus: 12 }, { default: '12', hidden: false }],
    [field('amount', 'FastSum'), { enteredValues: { amount: '750' } }, { default: '750' }],
  ])('become those of the form: %#', (given, context, drawn) => {
    expect(process([given], context)[given.id]).toMatchObject(drawn)
  })

  it('count as active only when they are typed in', () => {
    // One of these four counts. useSubmitButton disables a refused amount's button only at a count
    // of 1 or less, so counting more here would keep it enabled.
    const fields = [
      field('amount', 'FastSum'),
      field('card', 'CreditCardSelector'),
      field('cupurse', 'Text', { defaultValue: '7912' }),
      field('step', 'Text', { hidden: true }),
    ]
    expect(countActiveFields(process(fields))).toBe(1)
  })

  it('have a hint only with all three of its texts', () => {
    const options = ['hintTitle', 'hintMessage', 'hintEnterIdButton'].map((key) => ({ key, value: key }))
    expect(findHint([field('id', 'Text', { options })])?.hintTitle).toBe('hintTitle')
    // Without its first text the hint is dropped as a whole, not shown in part.
    expect(findHint([field('id', 'Text', { options: options.slice(1) })])).toBeUndefined()
  })
})
