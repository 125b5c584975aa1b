/*
 * Holds each customer's list of payments and moves the balance in step with their statuses. The
 * list starts as the generated past and grows at its end, while status changes are made on the
 * payment objects in place, so callers must pass the very objects that came from the list. A
 * deposit reaches the balance when it completes. A withdrawal has already been taken off by then,
 * so here its money can only come back, on failure or cancellation. Each completed deposit also
 * leaves a metric that waits until it is taken.
 */
import type { DepositMetric, WithdrawalStats } from '@/api'
import { keptFor } from '../kept.ts'
import { grantDepositBonus } from '../bonuses/campaigns.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'
import { pastPayments, refusedByBank } from './past.ts'
import type { Payment } from './payment.ts'

const idsPerCustomer = 100_000

/**
 * Login 7 owns the ids 700001 to 800000; one payment more would run into the first id of login 8.
 */
const firstIdOf = ({ login }: Customer) => Number(login) * idsPerCustomer + 1

/** All payments of a customer, oldest first. */
export const paymentsOf = keptFor((customer: Customer): Payment[] =>
  pastPayments(customer).map((payment, index) => ({ id: firstIdOf(customer) + index, ...payment })),
)

export function addPayment(customer: Customer, details: Omit<Payment, 'id'>): Payment {
  const payments = paymentsOf(customer)
  // The length is read before the push: with three payments in the list, login 7 gets 700004. Ids
  // stay unique as long as nothing is removed from the list.
  const payment = { id: firstIdOf(customer) + payments.length, ...details }
  payments.push(payment)
  return payment
}

export const hasDeposited = (customer: Customer): boolean =>
  paymentsOf(customer).some(({ direction, status }) => direction === 'DEPOSIT' && status === 'PAY_EXECUTED')

const unreportedOf = keptFor((_customer: Customer): DepositMetric[] => [])

/** The deposits that have arrived since the last call, for the client to report to its analytics. */
export const takeDepositMetrics = (customer: Customer): DepositMetric[] => unreportedOf(customer).splice(0)

export function completeDeposit(world: World, customer: Customer, payment: Payment): void {
  const { id: paymentId, systemId: paymentSystemId, amount: systemAmount, bonus } = payment
  // Must be asked before the status changes below, or this very payment would count as an earlier
  // deposit and `firstDeposit` would be false every time.
  const firstDeposit = !hasDeposited(customer)
  unreportedOf(customer).push({ status: 'OK', firstDeposit, paymentId, paymentSystemId, systemAmount })
  payment.status = 'PAY_EXECUTED'
  customer.data['lastDepositedSystemId'] = paymentSystemId
  world.customers.changeBalance(customer, payment.amount, world.now())
  if (bonus) grantDepositBonus(world, customer, bonus.campaignId, bonus.amount)
}

export function failPayment(world: World, customer: Customer, payment: Payment): void {
  payment.status = 'PAY_BAD_EXECUTED'
  payment.error = refusedByBank
  // A failed deposit never reached the balance, so there is nothing to give back for it.
  if (payment.direction === 'WITHDRAWAL') world.customers.changeBalance(customer, payment.amount, world.now())
}

/** Requested, and not yet paid out. */
export const isCancellable = ({ direction, status }: Payment): boolean =>
  direction === 'WITHDRAWAL' && status === 'PAY_WAITING'

/** The money of a withdrawal leaves the balance when it is requested, so it comes back now. */
export function cancelWithdrawal(world: World, customer: Customer, payment: Payment): void {
  // The status is not checked here. Callers need `isCancellable` first, since a second call would
  // credit the amount again.
  payment.status = 'PAY_CANCELLED'
  world.customers.changeBalance(customer, payment.amount, world.now())
}

export function withdrawalStatsOf(customer: Customer): WithdrawalStats {
  const requested = paymentsOf(customer).filter(isCancellable)
  return {
    requestedAmount: sumOf(requested),
    requestedCount: requested.length,
    singlePaymentId: requested.length === 1 ? (requested[0]?.id ?? null) : null,
  }
}

/**
 * Clears the noise of binary fractions: 0.1 + 0.2 gives 0.30000000000000004, which becomes 0.3.
 */
export const toCents = (amount: number): number => Math.round(amount * 100) / 100

export const sumOf = (payments: readonly Payment[]): number =>
  toCents(payments.reduce((sum, { amount }) => sum + amount, 0))
