import { expect, it } from 'vitest'
import { formatBonusText } from '.'

const words = {
  formatMoneyAmount: (amount: number, { currency }: { currency: string }) => `$& ${amount} ${currency}`.trim(),
  freespinCount: 'фриспинов',
}

it.each([
  { text: undefined, placeholders: undefined, result: '' },
  { text: 'Бонус {a}', placeholders: [], result: 'Бонус {a}' },
  {
    text: '{a}, {a} и {b}',
    placeholders: [
      { name: '{a}', type: 'MONEY', value: '500', currency: 'RUB' },
      { name: '{b}', type: 'COUNT', value: 20 },
    ],
    result: '$& 500 RUB, $& 500 RUB и 20 фриспинов',
  },
  {
    text: '{a} {c}',
    placeholders: [
      { name: '{a}', type: 'MONEY', value: 5 },
      { name: '5', type: 'COUNT', value: 7 },
      { name: '{c}', type: 'PERCENT', value: 9 },
    ],
    result: '$& 7 фриспинов {c}',
  },
])('fills "$text" in as "$result"', ({ result, ...bonus }) => {
  expect(formatBonusText(bonus, words)).toBe(result)
})
