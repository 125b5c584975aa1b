/*
 * Merges a customer's bets, payments, casino rounds and bonuses into one list of operations. Each
 * reader maps the entries of its own book to the common shape, with the topic that decides the tab
 * and a describe() that works out the remaining fields on demand. Money that reaches the customer
 * is a credit and money that leaves is a debit.
 */
import type { Call } from '../area.ts'
import { bonusOperationsOf } from '../bonuses/book.ts'
import { casinoOf } from '../casino/casino.ts'
import { isCancellable, paymentsOf } from '../payments/book.ts'
import { systemNameOf } from '../payments/catalogue.ts'
import { betOperations } from './bets.ts'
import { nameOf, type Operation } from './operation.ts'
import { pastBonusOperations } from './pastBonuses.ts'

/** All that the caller has done, the newest first. */
export function operationsOf(call: Call): Operation[] {
  // At equal dates the higher id comes first, which keeps the order steady between calls. Ids are
  // compared as numbers because as text "999" would stand above "1000".
  return [betOperations, payments, rounds, bonuses]
    .flatMap((read) => read(call))
    .sort((one, other) => other.date - one.date || Number(other.objectId) - Number(one.objectId))
}

function payments(call: Call): Operation[] {
  return paymentsOf(call.customer).map((payment) => {
    const { id, direction, systemId, amount, status, date, error, ndflAmounts = null } = payment
    const isDeposit = direction === 'DEPOSIT'
    return {
      topic: isDeposit ? 'DEPOSITS' : 'WITHDRAWALS',
      objectType: 'PAYMENT',
      objectId: String(id),
      accountType: 'MAIN',
      status,
      date,
      // Whether a withdrawal can still be cancelled is asked when the details are built, not when
      // the list is.
      describe: () => ({
        txTypeName: nameOf(call, direction, { system: systemNameOf(call, systemId) }),
        credit: isDeposit ? amount : 0,
        debit: isDeposit ? 0 : amount,
        withdrawCancellable: isCancellable(payment),
        errorCode: error?.code ?? null,
        errorMessage: error?.message ?? null,
        fromAccountType: isDeposit ? null : 'MAIN',
        toAccountType: isDeposit ? 'MAIN' : null,
        taxAmount: ndflAmounts?.tax ?? null,
        ndflAmounts,
      }),
    }
  })
}

function rounds(call: Call): Operation[] {
  return casinoOf(call.world)
    .roundsOf(call.customer)
    .map(({ id, objectType, status, date, gameName, stake, win, odds }) => ({
      topic: 'EGS',
      objectType,
      objectId: id,
      accountType: 'MAIN',
      status,
      date,
      // A round is one operation with both sides: a stake of 100 that won 250 has a debit of 100
      // and a credit of 250.
      describe: () => ({
        txTypeName: nameOf(call, objectType, { game: gameName }),
        egsGameName: gameName,
        debit: stake,
        credit: win,
        odds,
      }),
    }))
}

function bonuses(call: Call): Operation[] {
  const { customer, world } = call
  // Operations from the bonus book and those made from recipes share one shape, so one mapping
  // serves both.
  return [...bonusOperationsOf(customer), ...pastBonusOperations(world, customer)].map(
    ({ id, objectType, accountType, status, date, name, placeholders, points, credit }) => ({
      topic: objectType === 'ZARUVEZI' ? 'ZARUVEZI' : 'BONUS',
      objectType,
      objectId: String(id),
      accountType,
      status,
      date,
      // The name goes in under two keys, so the text of a type can refer to it as an offer or as a
      // promotion.
      describe: () => ({
        txTypeName: nameOf(call, objectType, { offer: name, promotion: name }),
        placeholders,
        debit: 0,
        // Clients read the price of an order from here.
        credit: objectType === 'ZARUVEZI' ? points : credit,
        odds: null,
        egsGameName: null,
      }),
    }),
  )
}
