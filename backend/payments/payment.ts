import type { AccountHistoryStatus, IncomeTaxAmounts } from '@/api'
import type { Text } from '../demo.ts'

export type Direction = 'DEPOSIT' | 'WITHDRAWAL'
export type PaymentStatus = Extract<AccountHistoryStatus, `PAY_${string}`>

export interface Payment {
  readonly id: number
  readonly direction: Direction
  /** `systemNameOf` gives its name. */
  readonly systemId: string
  /** What the balance gains or loses; fee and tax are taken out of it. */
  readonly amount: number
  readonly date: number
  status: PaymentStatus
  readonly fee?: number
  readonly ndflAmounts?: IncomeTaxAmounts | null
  /** What a deposit earns when it arrives. */
  readonly bonus?: { campaignId: number; amount: number } | undefined
  /** Why it failed. */
  error?: { code: string; message: Text }
}
