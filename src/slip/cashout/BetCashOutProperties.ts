import type { BetCashOutMode } from './enums'

/** One cash-out as a view draws it. */
export interface BetCashOutProperties {
  betName?: string | undefined
  mode?: BetCashOutMode | undefined
  /** The offer is in. */
  loaded?: boolean | undefined
  price?: number | undefined
  /** What the customer had asked for before the server changed the amount; 0 when it has not. */
  oldPrice?: number | undefined
  /** Chooses the coin icon; amounts are always in the customer's currency. */
  currency?: string | undefined
  errorMessage?: string | undefined
}
