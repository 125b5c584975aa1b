import type { HintProps, InputBaseProps } from '../../core/inputBase'

export interface CurrencyInputProps extends InputBaseProps, HintProps {
  /** A sign before the number. */
  currency?: string | undefined
  /** A sign behind the number. */
  currencyRight?: string | undefined
  /** Writes an amount that nobody is typing, its sign included. Without it the number stays as it was typed. */
  write?: ((amount: number) => string) | undefined
  /** Two, unless it is given. */
  maximumFractionDigits?: number | undefined
}
