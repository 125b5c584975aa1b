import { createHmac } from 'node:crypto'
import { Refusal } from '../area.ts'
import type { Customer } from '../customers.ts'

export const secretAlphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567'
const step = 30_000
const wrongPinsAllowed = 3
const pinBan = 60_000

/** The six digits that an authenticator app shows for this secret; they change every half minute. */
export function timeBasedCode(secret: string, time: number): string {
  const bits = Array.from(secret, (letter) => secretAlphabet.indexOf(letter).toString(2).padStart(5, '0')).join('')
  const key = Buffer.from((bits.match(/.{8}/g) ?? []).map((byte) => parseInt(byte, 2)))
  const counter = Buffer.alloc(8)
  counter.writeBigUInt64BE(BigInt(Math.floor(time / step)))
  const hash = createHmac('sha1', key).update(counter).digest()
  const offset = (hash.at(-1) ?? 0) & 15
  return String((hash.readUInt32BE(offset) & 0x7fffffff) % 1_000_000).padStart(6, '0')
}

/** One step early or late counts too. */
export function isTimeBasedCode(secret: string, code: string, now: number): boolean {
  return [-step, 0, step].some((shift) => timeBasedCode(secret, now + shift) === code)
}

export const wrongTwoFactorCode = () => new Refusal('INVALID_G2SV_CODE', { ru: 'Неверный код', en: 'Wrong code' })

/** Checks a code of the app, or a reserve key, which is then used up. */
export function takeTwoFactorCode({ twoFactor }: Customer, code: string, now: number): boolean {
  if (!twoFactor) return false
  if (isTimeBasedCode(twoFactor.secret, code, now)) return true
  const isReserveKey = twoFactor.reserveKeys.includes(code)
  twoFactor.reserveKeys = twoFactor.reserveKeys.filter((key) => key !== code)
  return isReserveKey
}

/** Refuses a wrong PIN code; after the third one in a row every code is refused for a minute. */
export function checkPin(customer: Customer, code: string, now: number): void {
  const isBanned = customer.pinBannedUntil > now
  if (!isBanned && customer.pinCode?.code === code) {
    customer.wrongPins = 0
    return
  }
  if (!isBanned) customer.wrongPins += 1
  if (!isBanned && customer.wrongPins < wrongPinsAllowed) {
    throw new Refusal('INVALID_PIN_CODE', { ru: 'Неверный PIN-код', en: 'Wrong PIN code' })
  }
  if (!isBanned) Object.assign(customer, { wrongPins: 0, pinBannedUntil: now + pinBan })
  const text = { ru: 'Слишком много попыток. Подождите минуту', en: 'Too many tries. Wait a minute' }
  throw new Refusal('PIN_CODE_IS_BANNED', text, { bannedUntil: new Date(customer.pinBannedUntil).toISOString() })
}
