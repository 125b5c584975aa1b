import { LoginType } from '@/api'
import type { PhoneValue } from '@/core/utils/phone'

/** The bookmaker's customers have Russian numbers; "7" is there whatever the text. */
export function splitPhoneNumber(phone: string): PhoneValue {
  return { prefix: '7', suffix: phone.replace(/^\+?7/, '') }
}

export function formatPhoneNumber(phone?: Partial<PhoneValue> | null): string {
  return phone ? `+${phone.prefix ?? ''}${phone.suffix ?? ''}` : ''
}

/** What a customer has typed to log in: an address, a phone number or the account's number. */
export function getLoginTypeByLogin(login: string): LoginType {
  if (login.includes('@')) return LoginType.EMAIL
  return login.length >= 10 ? LoginType.PHONE : LoginType.ACCOUNT
}
