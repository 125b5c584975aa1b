import { digitsOf } from '@/forms/core/values/mask'
import { LogoName } from '@/ui-kit/enums'
import { CreditCardType, isCreditCardType } from '../records'

const logoNames: Readonly<Record<CreditCardType, LogoName>> = {
  [CreditCardType.MASTER_CARD_NEW]: LogoName.CARD_MASTERCARD,
  [CreditCardType.MASTER_CARD]: LogoName.CARD_MASTERCARD,
  [CreditCardType.VISA_ELECTRON]: LogoName.CARD_VISA_ELECTRON,
  [CreditCardType.VISA]: LogoName.CARD_VISA,
  [CreditCardType.MAESTRO]: LogoName.CARD_MAESTRO,
  [CreditCardType.AMEX]: LogoName.CARD_AMEX,
  [CreditCardType.DINERS]: LogoName.CARD_DINERS,
  [CreditCardType.DISCOVER]: LogoName.CARD_DISCOVER,
  [CreditCardType.JCB]: LogoName.CARD_JCB,
  [CreditCardType.MIR]: LogoName.CARD_MIR,
}

export const toCardLogoName = (type: unknown): LogoName =>
  isCreditCardType(type) ? logoNames[type] : LogoName.CREDIT_CARD_UNKNOWN

const inFours = (signs: string) => signs.replace(/.{4}(?!$)/g, '$& ')

export const getCardNumberPattern = (length: number) => inFours('9'.repeat(length))

/** Shows a saved card's number: dots for all but its last four digits. */
export function getHiddenCardNumberPattern(pan: string): string {
  return inFours(`${'•'.repeat(pan.replace(/\s/g, '').slice(0, -4).length)}9999`)
}

/** A whole number that is pasted replaces the old one, and is not cut to the length of the old one's brand. */
export function readWholeCardNumber(text: string): string | undefined {
  const digits = digitsOf(text)
  return digits.length >= 12 ? digits.slice(0, 19) : undefined
}

/** Autofill may write "3/29" or "03/2029", of which the mask alone would make "32/9" and "03/20". */
export function readWholeExpiration(text: string): string | undefined {
  const [, month, year] = /^(\d{2}|\d(?=\D))\D*(?:20)?(\d{2})$/.exec(text.trim()) ?? []
  return month && year && month.padStart(2, '0') + year
}

export const formatExpiration = (digits: string) => digits.replace(/^\d{2}/, '$&/')

const longestValidity = 3650 * 24 * 60 * 60 * 1000

/** A card ends when the last day of its month begins. */
export function isValidExpiration(digits: string, now: number): boolean {
  const month = Number(digits.slice(0, 2))
  if (digits.length !== 4 || month < 1 || month > 12) return false
  const end = new Date(2000 + Number(digits.slice(2)), month, 0).getTime()
  return end >= now && end - now <= longestValidity
}

/** Latin words with hyphens and dots, one space apart. No repetition is nested in another, so no name makes it hang. */
export const cardHolderPattern = '^[A-Za-z.-]+(?: [A-Za-z.-]+)* ?$'
