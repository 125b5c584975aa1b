import { isAllowedIncrementAmount, isAmountInRange } from '../records'

export interface FastSumSources {
  isDeposit: boolean
  balance: number
  minAmount: number
  /** The payment system's own maximum. */
  systemMaxAmount: number | null
  systemAmounts: readonly number[]
  /** The site's amounts in the customer's currency. */
  siteAmounts: readonly number[]
  allowedIncrement: number
  allowSuggestedAmountsOnly: boolean
}

/** 0 sets no limit. */
export function getMaxAmount({ systemMaxAmount, isDeposit, balance }: FastSumSources): number {
  return systemMaxAmount ?? (isDeposit ? 0 : balance)
}

/** The amounts of the chips, and that of the MAX chip; with 0 there is none. */
export function getFastSums(sources: FastSumSources): { amounts: number[]; maxValue: number } {
  const { isDeposit, balance, minAmount, systemMaxAmount, allowedIncrement } = sources
  const fits = (amount: number) => amount !== 0 && isAmountInRange(amount, minAmount, getMaxAmount(sources))
  const ofSystem = sources.systemAmounts.filter(
    (amount) => fits(amount) && (allowedIncrement <= 0 || isAllowedIncrementAmount(allowedIncrement, amount)),
  )
  const ofSite = sources.siteAmounts.filter(fits)
  // A system that names amounts wants no others, even when none of them fits.
  const amounts = sources.systemAmounts.length > 0 ? ofSystem : ofSite

  if (!isDeposit) return { amounts, maxValue: Math.min(balance, systemMaxAmount ?? balance) }
  if (sources.allowSuggestedAmountsOnly || !systemMaxAmount) return { amounts, maxValue: 0 }
  const isMaxSuggested = [ofSystem, ofSite].some((list) => (list.at(-1) ?? 0) >= systemMaxAmount)
  // Deposits are whole, and a maximum that was rounded up would be refused.
  return { amounts, maxValue: isMaxSuggested ? 0 : Math.floor(systemMaxAmount) }
}
