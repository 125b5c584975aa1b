export interface PaymentsInputProps {
  /** Whole amounts, which the balance does not limit. */
  deposit?: boolean | undefined
  /** Points are exchanged: only the range is complained about. */
  bonus?: boolean | undefined
  minAmount?: number | undefined
  /** 0 sets no limit. */
  maxAmount?: number | undefined
  currency?: string | undefined
  balance?: number | undefined
  /** The amount that the owner sets. When it is there from the start, it wins over the default. */
  inputValue?: string | undefined
  /** Above 0 the amount must be a multiple of it. */
  allowedIncrement?: number | undefined
  allowInputSuggestedAmountsOnly?: boolean | undefined
  suggestedAmounts?: readonly number[] | undefined
  /** The amount to start with, unless it lies below the minimum. */
  defaultInitInputValue?: number | undefined
  name?: string | undefined
  /** Handed over by owners; the field shows only what its own checks find. */
  error?: boolean | undefined
}
