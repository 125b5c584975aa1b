import type { AccountHistoryStatus, HistoryAccountType, TextPlaceholder } from '@/api'
import { keptFor } from '../kept.ts'
import type { Customer } from '../customers.ts'
import type { Text } from '../demo.ts'
import type { Setting } from '../setting.ts'

/** One movement of points or bonus money, with all that the account history tells of it. */
export interface BonusOperation {
  readonly id: number
  readonly date: number
  readonly kind: 'ORDER' | 'EXCHANGE' | 'COLLECTED_BONUS' | 'RETURNED_DEPOSIT'
  readonly objectType: 'ZARUVEZI' | 'MARKETING'
  readonly status: AccountHistoryStatus
  /** The wallet that the money came from; "MAIN" for points. */
  readonly accountType: HistoryAccountType
  /** Of the offer or the campaign; an offer's name still holds its placeholders. */
  readonly name: Text
  readonly placeholders: readonly TextPlaceholder[]
  /** Taken from the customer. */
  readonly points: number
  /** Paid to the main balance. */
  readonly credit: number
}

type NewOperation = Pick<BonusOperation, 'kind' | 'name'> &
  Partial<Pick<BonusOperation, 'accountType' | 'placeholders' | 'points' | 'credit'>>

/** A customer's operations since the back end began, the oldest first. */
export const bonusOperationsOf = keptFor((_customer: Customer): BonusOperation[] => [])
const numbering = keptFor((_world: Setting) => ({ last: 7_000_000 }))

/** Enters an operation and pays its money. */
export function enterOperation(world: Setting, customer: Customer, operation: NewOperation): BonusOperation {
  const isOrder = operation.kind === 'ORDER'
  const entered: BonusOperation = {
    id: (numbering(world).last += 1),
    date: world.now(),
    objectType: isOrder ? 'ZARUVEZI' : 'MARKETING',
    status: isOrder ? 'ZARUVEZI_ORDER_DONE' : 'PAY_EXECUTED',
    accountType: 'MAIN',
    placeholders: [],
    points: 0,
    credit: 0,
    ...operation,
  }
  bonusOperationsOf(customer).push(entered)
  if (entered.credit > 0) world.customers.changeBalance(customer, entered.credit, entered.date)
  return entered
}
