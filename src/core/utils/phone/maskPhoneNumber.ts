import type { PhoneValue } from './PhoneNumberParser'

/** "+7 (916) ***-*5-67": enough for the customer to know the number by, too little for anybody else. */
export function maskPhoneNumber({ prefix = '', suffix = '' }: Partial<PhoneValue>): string {
  const hasArea = suffix.length >= 9
  const area = hasArea ? `(${suffix.slice(0, 3)})` : ''
  const number = hasArea ? suffix.slice(3) : suffix
  const first = number.slice(0, 3).replace(/^\d{3}$/, '***')
  const second = number.slice(3, 5).replace(/\d/, '*')
  const rest = number.slice(5)
  return `+${prefix} ${area} ${first}-${second}${rest && '-'}${rest}`
}
