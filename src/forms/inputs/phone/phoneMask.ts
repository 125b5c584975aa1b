import { digitsOf, type VInputMaskOptions } from '../../core/values/mask'

export const defaultPhoneMask: Readonly<VInputMaskOptions> = { placeholder: 'X', pattern: '(999) 999-99-99' }

/**
 * The national digits of a number that was pasted or filled in, without the dialling prefix or the Russian "8".
 * Nothing for a few digits, which are only a piece of a number. The empty text for a number that does not fit the
 * field: cut to size, it would be somebody else's.
 */
export function readWholePhoneNumber(text: string, prefix: string, length: number): string | undefined {
  const digits = digitsOf(text)
  const isInternational = /^\D*\+\D*\d/.test(text)
  if (!isInternational && digits.length <= length) return digits.length === length ? digits : undefined

  const leads = prefix === '7' && !isInternational ? [prefix, '8'] : [prefix]
  const lead = leads.find((one) => digits.startsWith(one))
  if (lead === undefined) return ''
  const national = digits.slice(lead.length)
  return national.length <= length ? national : ''
}
