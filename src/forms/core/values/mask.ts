import { isObject, isOptionalString, isString } from '@/core/guards'

/** In the pattern each "9" is a slot for one digit; every other character is fixed. */
export interface VInputMaskOptions {
  pattern: string
  /** One character for each free slot, or the picture of the whole field: "DD.MM.YYYY". */
  placeholder?: string | undefined
}

export const InputMaskType = Object.freeze({ Vanilla: 'Vanilla' })
export type InputMaskType = (typeof InputMaskType)[keyof typeof InputMaskType]

export function isInputMaskOptions(value: unknown): value is VInputMaskOptions {
  return isObject(value) && isString(value['pattern']) && isOptionalString(value['placeholder'])
}

export function isPartialInputMaskOptions(value: unknown): value is Partial<VInputMaskOptions> {
  return isObject(value) && isOptionalString(value['pattern']) && isOptionalString(value['placeholder'])
}

export function isInputMask(value: unknown): value is string | VInputMaskOptions {
  return isString(value) || isInputMaskOptions(value)
}

export const digitsOf = (text: string) => text.replace(/\D/g, '')
export const countSlots = (pattern: string) => pattern.split('9').length - 1

/** How many digits stand before that place of the formatted text. */
const digitsBefore = (pattern: string, position: number) => countSlots(pattern.slice(0, position))

/** The place behind that many digits, without the fixed characters that follow them. */
function behindDigits(pattern: string, count: number): number {
  let place = 0
  for (let index = 0; index < count; index += 1) place = pattern.indexOf('9', place) + 1
  return place
}

/** Ends behind the last filled slot: a fixed character shows when a digit follows it. */
export function applyInputMask(value: string, { pattern }: VInputMaskOptions): string {
  const given = value.match(/[\p{L}\d_]/gu) ?? []
  let formatted = ''
  let fixed = ''
  let used = 0
  for (const sign of pattern) {
    if (sign !== '9') {
      fixed += sign
      continue
    }
    const character = given[used]
    if (character === undefined || !/\d/.test(character)) break
    formatted += fixed + character
    fixed = ''
    used += 1
  }
  return formatted
}

/** The value as far as it goes, then what is still to be typed. */
export function fillInputMask(value: string, mask: VInputMaskOptions): string {
  const placeholder = mask.placeholder || 'X'
  const picture = placeholder.length > 1 ? placeholder : mask.pattern.replaceAll('9', () => placeholder)
  const formatted = applyInputMask(value, mask)
  return formatted + picture.slice(formatted.length)
}

interface MaskedEdit {
  /** The formatted text, and the selection in it. */
  oldValue: string
  positionStart: number
  positionEnd: number
  pattern: string
  /** The text typed or pasted; null deletes. */
  data: string | null
}

/** The digits after an edit, and the place of the caret in their formatted text. */
export function applyMaskedEdit({ oldValue, positionStart, positionEnd, pattern, data }: MaskedEdit) {
  const digits = digitsOf(oldValue)
  const start = digitsBefore(pattern, positionStart)
  const end = digitsBefore(pattern, positionEnd)
  const before = digits.slice(0, start)
  const after = digits.slice(start === end && data === null ? start + 1 : end)

  const typed = digitsOf(data ?? '')
  const slots = countSlots(pattern)
  if (!typed) return { value: before + after, position: positionStart }
  return {
    value: (before + typed + after).slice(0, slots),
    position: behindDigits(pattern, Math.min(start + typed.length, slots)),
  }
}

/** Deletes the nearest digit before the caret, also over fixed characters. */
export function deleteDigitBefore(oldValue: string, caret: number, pattern: string) {
  const before = digitsBefore(pattern, caret)
  if (before === 0) return { value: digitsOf(oldValue), position: caret }
  const end = behindDigits(pattern, before)
  return applyMaskedEdit({ oldValue, positionStart: end - 1, positionEnd: end, pattern, data: null })
}

interface ChangedText {
  /** What the browser has made of the formatted text, and where it has put the caret. */
  text: string
  caret: number
  inputType?: string | undefined
  oldValue: string
  pattern: string
}

/** As `applyMaskedEdit`, for a change that the browser has made by itself: few phone keyboards name their keys. */
export function readMaskedText({ text, caret, inputType = '', oldValue, pattern }: ChangedText) {
  const digits = digitsOf(text)
  const before = digitsOf(text.slice(0, caret)).length
  if (digits === digitsOf(oldValue)) {
    // Only a fixed character was deleted, but the digit next to it was meant.
    if (/^delete.*Backward$/.test(inputType)) return deleteDigitBefore(oldValue, behindDigits(pattern, before), pattern)
    if (/^delete.*Forward$/.test(inputType)) {
      const place = behindDigits(pattern, before)
      return applyMaskedEdit({ oldValue, positionStart: place, positionEnd: place, pattern, data: null })
    }
    // The end of composing: the digits are held already, but the text still lacks fixed characters between them.
    if (text.length <= oldValue.length) return { value: digits, position: behindDigits(pattern, before) }
    // Something was typed that does not fit: the caret returns to where it stood.
    return { value: digits, position: caret - (text.length - oldValue.length) }
  }
  const slots = countSlots(pattern)
  return { value: digits.slice(0, slots), position: behindDigits(pattern, Math.min(before, slots)) }
}
