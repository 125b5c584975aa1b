// Why a payment is refused.
import { keptFor, Refusal, type Call } from '../area.ts'
import { exceedsLimits, isSelfExcluded, selfExcludedText } from '../limits.ts'
import type { World } from '../world.ts'
import { addPayment, paymentsOf, sumOf, toCents } from './book.ts'
import { catalogueOf, type System } from './catalogue.ts'
import { refusedByBank } from './past.ts'
import { inCurrency } from './systems.ts'

export const refuse = (ru: string, en: string) => new Refusal('PAYMENT_ERROR', { ru, en })

/** The codes with which the next payments are refused, whatever their amounts. */
export const orderedRefusals = keptFor((_world: World): string[] => [])

/**
 * The conditions are worded as what must hold, so NaN from an unreadable amount fails the first
 * comparison and is refused.
 */
function checkAmount({ customer: { currency } }: Call, system: System, amount: number): void {
  // A maximum of 0 becomes Infinity, or no amount could pass.
  const most = inCurrency(system.maxAmount, currency) || Infinity
  // With an increment of 50, 150 passes, while 170 leaves 20 and is refused. Without an increment
  // the test is skipped, because a remainder by 0 is NaN and would refuse everything.
  const increment = inCurrency(system.allowedIncrements, currency)
  const isAllowed =
    amount >= inCurrency(system.minAmount, currency) &&
    amount <= most &&
    amount === toCents(amount) &&
    (!increment || amount % increment === 0) &&
    (!system.allowInputSuggestedAmountsOnly || system.suggestedAmounts?.[currency]?.includes(amount))
  if (!isAllowed) throw refuse('Этот способ не принимает такую сумму', 'This method does not take such an amount')
}

function checkOwnLimits({ customer, world }: Call, amount: number): void {
  if (isSelfExcluded(customer, world.now())) throw new Refusal('SELF_EXCLUDED', selfExcludedText)
  // A deposit that still waits counts too: several begun side by side could pass the limit otherwise.
  const deposits = paymentsOf(customer).filter(
    ({ direction, status }) => direction === 'DEPOSIT' && (status === 'PAY_EXECUTED' || status === 'PAY_WAITING'),
  )
  // The new deposit is counted in before it is in the book: 500 asked for after 300 and 200 within
  // the period makes 1000. A deposit dated exactly `since` falls outside.
  const totalSince = (since: number) => toCents(amount + sumOf(deposits.filter(({ date }) => date > since)))
  if (exceedsLimits(customer.depositLimits, world.now(), totalSince)) {
    throw new Refusal('DEPOSIT_LIMIT_REACHED', {
      ru: 'Вы достигли своего лимита на пополнение',
      en: 'You have reached your own deposit limit',
    })
  }
}

/** All that can stand in the way of a deposit. Asked at each of its steps. */
export function checkDeposit(call: Call, system: System, amount: number): void {
  if (!call.customer.identification.canGamble)
    throw refuse('Сначала пройдите идентификацию', 'Complete identification first')
  checkAmount(call, system, amount)
  checkOwnLimits(call, amount)
}

export function findWithdrawalObstacle(call: Call): { errorCode: string; message: string } | undefined {
  const { withdrawalError: errorCode, identification } = call.customer
  // IDENT_NEEDED stops mattering once the customer is identified; other codes stay in force
  // regardless of that.
  if (!errorCode || (errorCode === 'IDENT_NEEDED' && identification.canGamble)) return undefined
  return { errorCode, message: catalogueOf(call).withdrawalErrors[errorCode] ?? errorCode }
}

export function checkWithdrawal(call: Call, system: System, amount: number): void {
  // Comes first, so a customer who may not withdraw at all hears that and not a complaint about
  // the amount.
  const obstacle = findWithdrawalObstacle(call)
  if (obstacle) throw new Refusal(obstacle.errorCode, obstacle.message)
  checkAmount(call, system, amount)
  // The balance already lacks the withdrawals that are still waiting, since their money left when
  // they were requested. They need no subtracting here.
  if (amount > call.customer.balance) throw refuse('На счёте недостаточно средств', 'There is not enough money')
}

/** The bank's own word, at the last step. Some amounts always fail. */
export function askBank(call: Call, { id: systemId, direction }: System, amount: number): void {
  // Takes the code off the queue, so one order refuses one payment. With an empty queue this is
  // undefined, and the amount decides below. A payment given up before its last step does not use
  // up an order.
  const ordered = orderedRefusals(call.world).shift()
  const refusal = catalogueOf(call).refusals.find((known) =>
    ordered ? known.errorCode === ordered : known.amount === amount,
  )
  if (!refusal) return
  // A refusal with this code leaves a failed payment in the book; the others leave no trace there.
  // The balance is not touched, because at this point nothing has been taken from it or added to
  // it.
  if (refusal.errorCode === refusedByBank.code) {
    const date = call.world.now()
    addPayment(call.customer, { direction, systemId, amount, date, status: 'PAY_BAD_EXECUTED', error: refusedByBank })
  }
  throw new Refusal(refusal.errorCode, refusal.message)
}
