/*
 * Answers with the customer's balances, taken straight from the customer's record except for the
 * deposit metrics and the cashback amount, which other modules work out. A customer without
 * cashback gets null for it, not zero.
 */
import type { GetBalanceData } from '@/api'
import type { Area, Call } from '../area.ts'
import { cashbackOf } from '../bonuses/cashback.ts'
import { takeDepositMetrics } from '../payments/book.ts'

export default {
  queries: {
    'finance.getBalance': ({ customer }: Call): GetBalanceData => ({
      balance: customer.balance,
      lastModifiedAt: customer.balanceChanged,
      cbcBalance: customer.bonusBalances.CBC,
      currency: customer.currency,
      depositMetrics: takeDepositMetrics(customer),
      cashbackBalance: customer.cashback ? cashbackOf(customer).amount : null,
      cashbackEndDate: null,
    }),
  },
  mutations: {
    'finance.setDepositMetricsNotified': ({ customer }: Call) => {
      // The flag lies in the customer's loose `data` and is only ever lowered here.
      customer.data['isAppsFlyerDepositQualified'] = false
      return { result: 'OK' }
    },
  },
} satisfies Area
