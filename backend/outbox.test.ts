/*
 * Checks that a one-time code is bound to its phone and purpose, and that it dies when used,
 * replaced or guessed at too often. Each test starts a new Backend, so wrong tries do not carry
 * over.
 */
import { expect, it } from 'vitest'
import { Backend } from './server.ts'

const phone = '+79120000001'

// Only the older code counts as a wrong try here; the other purpose and phone have no code.
it('takes a code once, for its own phone and purpose, and only the latest', () => {
  const { outbox } = new Backend().world
  const older = outbox.sendCode(phone, 'PIN reset')
  const code = outbox.sendCode(phone, 'PIN reset', 'CALL')
  expect(outbox.latest(phone)?.code).toMatch(/^\d{4}$/)
  expect(outbox.takeCode(phone, 'PIN reset', older)).toBe(false)
  expect(outbox.takeCode(phone, 'Registration', code)).toBe(false)
  expect(outbox.takeCode('+79120000002', 'PIN reset', code)).toBe(false)
  expect(outbox.takeCode(phone, 'PIN reset', code)).toBe(true)
  expect(outbox.takeCode(phone, 'PIN reset', code)).toBe(false)
})

it('refuses even the right code after three wrong ones', () => {
  const { outbox } = new Backend().world
  const code = outbox.sendCode(phone, 'PIN reset')
  outbox.takeCode(phone, 'PIN reset', 'a')
  outbox.takeCode(phone, 'PIN reset', 'b')
  expect(() => outbox.takeCode(phone, 'PIN reset', 'c')).toThrow('TOO_MANY_ATTEMPTS')
  expect(() => outbox.takeCode(phone, 'PIN reset', code)).toThrow('TOO_MANY_ATTEMPTS')
})
