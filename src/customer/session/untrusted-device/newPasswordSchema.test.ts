/*
 * Tries the pattern for new passwords: the good samples have eight characters with a letter and a
 * digit, while letters alone, digits alone, seven characters, a space or a question mark fail.
 */
import { expect, it } from 'vitest'
import { newPasswordSchema } from './newPasswordSchema'

it.each([
  { password: 'abcdefgh', isGood: false },
  { password: '12345678', isGood: false },
  { password: 'abc1234', isGood: false },
  { password: 'abcd 1234', isGood: false },
  { password: 'abcd?1234', isGood: false },
  { password: 'abcd1234', isGood: true },
  { password: 'a1+,.-/~', isGood: true },
])('takes "$password": $isGood', ({ password, isGood }) => {
  const { pattern } = (newPasswordSchema['properties'] as { password: { pattern: string } }).password
  expect(new RegExp(pattern).test(password)).toBe(isGood)
})
