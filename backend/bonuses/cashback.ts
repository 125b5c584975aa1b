import type { CashbackConfirmationState } from '@/api'
import { keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'

interface CustomerCashback {
  state: CashbackConfirmationState
  /** When the customer last confirmed or refused. */
  decidedAt: number | null
  /** Gathered in the running round. */
  amount: number
}

export const cashbackOf = keptFor((_customer: Customer): CustomerCashback => ({
  state: 'NOT_CONFIRMED',
  decidedAt: null,
  amount: 0,
}))
