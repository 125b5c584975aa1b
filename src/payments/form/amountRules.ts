import { isAllowedIncrementAmount, isAmountInRange, isSuggestedAmount } from '../records'

export interface AmountRules {
  min: number
  /** 0 for none. */
  max: number
  /** 0 for any. */
  increment: number
  /** Given when no other amounts may be paid. */
  onlyAmounts?: readonly number[] | undefined
  /** Given for a withdrawal. */
  balance?: number | undefined
}

export function isAmountAllowed(amount: number, { min, max, increment, onlyAmounts, balance }: AmountRules): boolean {
  return (
    isAmountInRange(amount, Math.max(min, 1), max) &&
    (increment === 0 || isAllowedIncrementAmount(increment, amount)) &&
    (!onlyAmounts || isSuggestedAmount(onlyAmounts, amount)) &&
    amount <= (balance ?? Infinity)
  )
}

/** A link may set the amount, with digits only. */
export function readSumOfLink(sum: unknown): number | undefined {
  return typeof sum === 'string' && /^\d{1,12}$/.test(sum) ? Number(sum) || undefined : undefined
}
