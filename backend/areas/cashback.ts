/*
 * Shows the cashback campaign with the customer's decision on it, and records a confirmation or a
 * refusal. The campaign and its rounds come from the `promotions` demo file, while the state, the
 * decision time and the amount live in the customer's own cashback record. The mutations change
 * that record in place, so the next query reports the decision.
 */
import { Refusal, type Area, type Call } from '../area.ts'
import { cashbackOf } from '../bonuses/cashback.ts'
import type { Customer } from '../customers.ts'

/**
 * Times are numbers of milliseconds here and leave as ISO texts through `dateText`.
 */
interface Campaign {
  campaignStartDate: number
  campaignEndDate: number
  actualRoundStartDate: number
  actualRoundEndDate: number
  rounds: { roundStartDate: number; roundEndDate: number; cashbackAmount: number }[]
}

export default {
  queries: {
    'cashback.getCashback': ({ customer, demo }: Call) => {
      const { state, decidedAt } = findCashback(customer)
      // The one decision time goes out as `confirmedAt` or as `canceled_at`, depending on the
      // state; the other stays null.
      const decided = decidedAt === null ? null : dateText(decidedAt)
      const { cashback } = demo<{ cashback: Campaign }>('promotions')
      return {
        cashback: {
          ...cashback,
          campaignStartDate: dateText(cashback.campaignStartDate),
          campaignEndDate: dateText(cashback.campaignEndDate),
          actualRoundStartDate: dateText(cashback.actualRoundStartDate),
          actualRoundEndDate: dateText(cashback.actualRoundEndDate),
          rounds: cashback.rounds.map(({ roundStartDate, roundEndDate, cashbackAmount }) => ({
            roundStartDate: dateText(roundStartDate),
            roundEndDate: dateText(roundEndDate),
            cashbackAmount,
          })),
          confirmation: {
            confirmationState: state,
            confirmedAt: state === 'CONFIRMED' ? decided : null,
            canceled_at: state === 'REFUSED' ? decided : null,
            declineReason: null,
          },
        },
      }
    },
  },

  mutations: {
    'cashback.confirmCashback': ({ customer, world }: Call) => {
      // Confirming leaves the amount as it is; refusing sets it to zero.
      Object.assign(findCashback(customer), { state: 'CONFIRMED', decidedAt: world.now() })
      return { result: 'OK' }
    },

    'cashback.refuseCashback': ({ customer, world }: Call) => {
      const cashback = findCashback(customer)
      // The push has to come before the record is changed, because it tells the client the amount
      // being given up; after the `Object.assign` below it would read 0.
      world.push(customer, { onRefusedCashback: { amount: cashback.amount } })
      world.push(customer, { onUpdatedCashback: { amount: 0 } })
      Object.assign(cashback, { state: 'REFUSED', decidedAt: world.now(), amount: 0 })
      return { result: 'OK' }
    },
  },
} satisfies Area

/**
 * The check on `customer.cashback` comes first, so a customer without a campaign gets a refusal
 * instead of a record.
 */
function findCashback(customer: Customer) {
  if (customer.cashback) return cashbackOf(customer)
  throw new Refusal('NO_CAMPAIGN', { ru: 'Кэшбэка сейчас нет', en: 'There is no cashback at the moment' })
}

function dateText(time: number): string {
  // Gives UTC with milliseconds: 0 becomes `1970-01-01T00:00:00.000Z`. A time that is not a valid
  // number throws a `RangeError`.
  return new Date(time).toISOString()
}
