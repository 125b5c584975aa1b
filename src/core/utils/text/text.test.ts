/*
 * Checks the text helpers through the folder's index, mostly as tables of input and expected
 * output. The cases share no state and can run in any order.
 */
import { expect, it } from 'vitest'
import {
  compareNumbers,
  hiddenCharacterMarkers,
  MaskedValue,
  PluralForm,
  StringUtils,
  toTwoDecimalsString,
  uniqueId,
} from '.'

it('shows a symbol for each character that the server hides', () => {
  // A repeated sign would shrink the set, so this also proves that the signs are distinct.
  expect(new Set(hiddenCharacterMarkers).size).toBe(100)
  const [first, last] = [hiddenCharacterMarkers.at(0), hiddenCharacterMarkers.at(-1)]
  expect(new MaskedValue(`791 ${first}${last}${last} 67`).toDecodedString()).toBe('791 *** 67')
  // In a replacement string "$&" would insert the matched sign itself; the symbol comes from a
  // function and is therefore written literally.
  expect(new MaskedValue(`${first}1`, { symbol: '$&' }).toDecodedString()).toBe('$&1')
})

// In ru_RU the last two digits decide: 111 gives 11 and so many, 121 gives 21 and so one. The sign
// is dropped only there, which makes -1 one in ru_RU but many in en_US.
it.each([
  { locale: 'ru_RU', form: 'one', counts: [1, 21, 101, 121, -1] },
  { locale: 'ru_RU', form: 'few', counts: [2, 3, 4, 22, 24, 102] },
  { locale: 'ru_RU', form: 'many', counts: [0, 5, 11, 12, 14, 20, 25, 100, 111, 112, 1.5] },
  { locale: 'en_US', form: 'one', counts: [1] },
  { locale: 'en_US', form: 'many', counts: [0, 2, 21, -1] },
])('takes the form "$form" in $locale for $counts', ({ locale, form, counts }) => {
  const forms = counts.map((count) => PluralForm.plural(['one', 'few', 'many'], count, locale))
  expect(new Set(forms)).toEqual(new Set([form]))
})

it.each([
  [
    'escapeSpecialCharacters',
    `<a href="/x?a=1&b">it's</a>`,
    '&lt;a href=&quot;&#x2F;x?a=1&amp;b&quot;&gt;it&#x27;s&lt;&#x2F;a&gt;',
  ],
  ['escapeSpecialCharactersForJSON', 'a\t<b>\r\n\\d', 'a\\t&lt;b&gt;\\r\\n\\d'],
  ['escapeSpecialCharactersForJSON', '', ''],
  ['removeTrailingSlashFromUrl', '/', '/'],
  ['removeTrailingSlashFromUrl', '/bets/', '/bets'],
  ['removeTrailingSlashFromUrl', '/bets/?a=1/?b', '/bets?a=1/?b'],
  ['removeTrailingSlashFromUrl', '/?a=1', '/?a=1'],
  ['removeTrailingSlashFromUrl', '?a=1', '/?a=1'],
  ['useUnbreakableCharacters', '+7 916 123-45-67', '+7\u00A0916\u00A0123\u201145\u201167'],
  ['kebabCaseToCamelCase', 'customer-data-2', 'customerData2'],
] as const)('%s of "%s"', (operation, text, result) => {
  expect(StringUtils[operation](text)).toBe(result)
})

// Numbers pass through toFixed(8) before the cut: 4.35 * 100 is 434.99999999999994, which a plain
// cut would show as 434.99. The tiny negative rest of 0.3 - 0.1 - 0.2 loses its minus, while
// -0.019 keeps it.
it.each([
  [12, '12.00'],
  [12.5, '12.50'],
  ['12.567', '12.56'],
  [0.1 + 0.2 - 0.3, '0.00'],
  [0.3 - 0.1 - 0.2, '0.00'],
  [4.35 * 100, '435.00'],
  [-0.019, '-0.01'],
  ['0.999.5', '0.99'],
])('writes the amount %s as %s', (amount, text) => {
  expect(toTwoDecimalsString(amount)).toBe(text)
})

it('sorts numbers and keeps whatever is none on one side', () => {
  // null and '2' compare as equal, so the stable sort leaves them in this order in each result.
  const values = [3, null, 1, '2', 10]
  const sort = (options?: Parameters<typeof compareNumbers>[2]) =>
    [...values].sort((a, b) => compareNumbers(a, b, options))
  expect(sort()).toEqual([1, 3, 10, null, '2'])
  expect(sort({ desc: true })).toEqual([10, 3, 1, null, '2'])
  expect(sort({ desc: true, nullsFirst: true })).toEqual([null, '2', 10, 3, 1])
})

it('makes a new element id at every call', () => {
  expect(uniqueId('phone')).toMatch(/^phone-[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
  expect(uniqueId('phone')).not.toBe(uniqueId('phone'))
})
