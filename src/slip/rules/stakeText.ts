import { finishDecimalValue, getNextDecimalValue } from '@/forms/core/values/decimal'

export enum SlipKeyboardAction {
  NUMBER = 'NUMBER',
  DECIMAL = 'DECIMAL',
  BACKSPACE = 'BACKSPACE',
}

export enum StakeInputErrorKind {
  NONE = 'NONE',
  INVALID_INPUT = 'INVALID_INPUT',
  BELOW_MINIMUM = 'BELOW_MINIMUM',
  ABOVE_MAXIMUM = 'ABOVE_MAXIMUM',
}

/** One key press, on the slip's keyboard or on a physical one. */
export interface SlipKeyboardInput {
  action: SlipKeyboardAction
  /** The digit of a NUMBER press, or a comma as the separator of a DECIMAL one. */
  value?: string
  /** The press replaces the whole text: the stake in the field was put there, not typed. */
  removeCurrentValue?: boolean
}

const DIGITS_ONLY = /^\d+$/

/** The stake text after a key press: that of any field for an amount. */
export function applySlipKeyboardAction(
  current: string,
  { action, value = action === SlipKeyboardAction.DECIMAL ? '.' : '', removeCurrentValue }: SlipKeyboardInput,
): string {
  const text = removeCurrentValue ? '' : current
  if (action === SlipKeyboardAction.BACKSPACE) return text.slice(0, -1)
  return getNextDecimalValue({ input: text + value, currentValue: text, maximumFractionDigits: 2 })
}

/** The number that a stake text begins with; 0 when there is none. */
export function parseStakeValue(text: string): number {
  const stake = Number.parseFloat(finishDecimalValue(text, 2))
  return Number.isFinite(stake) ? stake : 0
}

/** What a key of a physical keyboard does to a stake; nothing for a key that has no place in one. */
export function getSlipKeyboardAction(key: string, removeCurrentValue = false): SlipKeyboardInput | undefined {
  if (DIGITS_ONLY.test(key)) return { action: SlipKeyboardAction.NUMBER, value: key, removeCurrentValue }
  if (/[,.]/.test(key)) return { action: SlipKeyboardAction.DECIMAL, value: key, removeCurrentValue }
  if (key.toLowerCase() === 'backspace') return { action: SlipKeyboardAction.BACKSPACE }
  return undefined
}

interface AmountInput {
  input: string
  isRequired: boolean
  /** 0 is no bound, like a missing one. */
  min?: number | null
  max?: number | null
}

/** Holds a whole amount, such as a fast stake or the standard bet, against its limits. */
export function validateAmountInput({ input, isRequired, min, max }: AmountInput): StakeInputErrorKind {
  if (input === '' && !isRequired) return StakeInputErrorKind.NONE
  const amount = Number(input)
  if (!DIGITS_ONLY.test(input) || !Number.isFinite(amount)) return StakeInputErrorKind.INVALID_INPUT
  if (min && amount < min) return StakeInputErrorKind.BELOW_MINIMUM
  if (max && amount > max) return StakeInputErrorKind.ABOVE_MAXIMUM
  return StakeInputErrorKind.NONE
}
