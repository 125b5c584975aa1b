/*
 * Turns a list of amounts into chips ready to draw, each marked as active or disabled. The limits
 * decide whether an amount is disabled or left out, and the MAX chip is put at one end last.
 */
import { FastMoneyMaxPosition } from '../enums'

export interface FastMoneyItem {
  value: number
  label: string
}

export interface FastMoneyOptions {
  items?: readonly FastMoneyItem[] | undefined
  /** The chips with this amount are active. */
  currentValue?: number | undefined
  disabled?: boolean | undefined
  maxEnabled?: boolean | undefined
  /** The amount of the MAX chip; 0 leaves it out. */
  maxValue?: number | undefined
  maxLabel?: string | undefined
  maxPosition?: FastMoneyMaxPosition | undefined
  minAvailableValue?: number | undefined
  /** 0 sets no limit. */
  maxAvailableValue?: number | undefined
  /** Leaves out what the limits forbid; otherwise it is shown disabled. */
  hideUnavailableOptions?: boolean | undefined
}

export interface FastMoneyChip extends FastMoneyItem {
  isActive: boolean
  isDisabled: boolean
}

export function isAmountAllowed(amount: number, limits: FastMoneyOptions): boolean {
  // Both limits are inclusive: with 100 and 500, the amounts 100 and 500 pass and 50 does not. A
  // missing minimum counts as 0.
  return amount >= (limits.minAvailableValue ?? 0) && (!limits.maxAvailableValue || amount <= limits.maxAvailableValue)
}

export function fastMoneyChips(options: FastMoneyOptions): FastMoneyChip[] {
  const { items = [], currentValue, disabled = false, maxValue = 0, maxLabel = 'MAX' } = options
  const chips = items
    .filter(({ value }) => !options.hideUnavailableOptions || isAmountAllowed(value, options))
    .map((item) => ({
      ...item,
      isActive: item.value === currentValue,
      isDisabled: disabled || !isAmountAllowed(item.value, options),
    }))
  // The MAX chip needs both the switch and an amount other than 0.
  if (!options.maxEnabled || !maxValue) return chips
  const max = { value: maxValue, label: maxLabel, isActive: maxValue === currentValue, isDisabled: false }
  // A position that is not given puts MAX first, just like every value other than END.
  return options.maxPosition === FastMoneyMaxPosition.END ? [...chips, max] : [max, ...chips]
}
