import type { HintProps, InputBaseProps } from '../../core/inputBase'

export interface CurrencyInputProps extends InputBaseProps, HintProps {
  /** A sign before the number. */
  currency?: string | undefined
  /** A sign behind the number. */
  currencyRight?: string | undefined
  /** Two, unless it is given. */
  maximumFractionDigits?: number | undefined
}
