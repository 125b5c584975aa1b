/*
 * Answers the client's requests about deposits and withdrawals and registers the routes, outside
 * pages and panel section that belong to payments. The rules themselves sit in the payments
 * modules; the handlers here look up the open system, call those modules and shape the answer.
 * Deposits and withdrawals go through the same functions, told apart by the direction passed in.
 * Two helpers at the end supply the fields that the list and the details of one direction share.
 */
import type {
  CompanyFeeInfo,
  CompanyFeeRequest,
  GetDepositSystemInfoRequest,
  GetWithdrawalSystemInfoRequest,
  SubmitPaymentRequest,
  WithdrawalCancelRequest,
} from '@/api'
import type { Area, Call } from '../area.ts'
import {
  cancelWithdrawal,
  hasDeposited,
  isCancellable,
  paymentsOf,
  sumOf,
  toCents,
  withdrawalStatsOf,
} from '../payments/book.ts'
import { tokenize } from '../payments/cards.ts'
import { findOpenSystem } from '../payments/catalogue.ts'
import { findWithdrawalObstacle } from '../payments/checks.ts'
import { paymentControls, paymentsSection } from '../payments/panel.ts'
import { providerPages, returnPaths } from '../payments/provider.ts'
import { companyFeeOf, submitPayment } from '../payments/submit.ts'
import { describeOpenSystem, listSystems } from '../payments/systems.ts'

export default {
  queries: {
    'finance.depositSystem.getDepositSystemsList': (call: Call) => ({
      depositcategories: listSystems(call, 'DEPOSIT'),
    }),
    'finance.deposit.getDepositSystemsList': (call: Call) => ({
      ...aboutDeposits(call),
      paymentCategories: listSystems(call, 'DEPOSIT'),
    }),
    'finance.deposit.getDepositSystemInfo': (call: Call<GetDepositSystemInfoRequest>) => {
      // The system is looked up among the open ones for this call and direction. If none is found,
      // the answer still comes, with paymentSystemData null, instead of a refusal.
      const system = findOpenSystem(call, 'DEPOSIT', call.input.paymentSystemId)
      return {
        ...aboutDeposits(call),
        hideNoSelectedBonusModal: call.customer.data['hideNoSelectedBonusModal'] === true,
        additionalRegistrationNeeded: false,
        paymentSystemData: system ? describeOpenSystem(call, system) : null,
      }
    },

    'finance.withdrawal.getWithdrawalSystemsNotAuthorized': (call: Call) => ({
      errorCode: null,
      message: null,
      hideCommissionHint: false,
      paymentCategories: listSystems(call, 'WITHDRAWAL'),
    }),
    'finance.withdrawal.getWithdrawalSystemsList': (call: Call) => ({
      ...aboutWithdrawals(call),
      paymentCategories: listSystems(call, 'WITHDRAWAL'),
    }),
    'finance.withdrawal.getWithdrawalSystemInfo': (call: Call<GetWithdrawalSystemInfoRequest>) => {
      // The direction has to be WITHDRAWAL here as in the list above, or the details could
      // describe a system the list does not offer.
      const system = findOpenSystem(call, 'WITHDRAWAL', call.input.paymentSystemId)
      return {
        ...aboutWithdrawals(call),
        additionalRegistrationNeeded: false,
        isWithdrawalApplicationRequired: false,
        isWithdrawalRequiredEmailVerification: false,
        paymentSystemData: system ? describeOpenSystem(call, system) : null,
      }
    },
    'finance.getWithdrawalStats': ({ customer }: Call) => withdrawalStatsOf(customer),
    'finance.getCompanyFee': (call: Call<CompanyFeeRequest>): CompanyFeeInfo => {
      const { amount, paymentSystemId } = call.input
      // The system may be undefined here; companyFeeOf is handed it as it is, so it has to cope
      // with that.
      const companyFee = companyFeeOf(call, findOpenSystem(call, 'WITHDRAWAL', paymentSystemId), amount)
      // Subtracting decimals leaves binary remainders, as in 0.3 - 0.1 = 0.19999999999999998,
      // hence toCents. An amount of 100 with a fee of 2.5 leaves 97.5 payable.
      return { companyFee, payableAmount: toCents(amount - companyFee), anchorIgnore: false, result: 'OK' }
    },
  },

  mutations: {
    'finance.deposit.submit': (call: Call<SubmitPaymentRequest>) => submitPayment(call, 'DEPOSIT'),
    'finance.withdrawal.submit': (call: Call<SubmitPaymentRequest>) => submitPayment(call, 'WITHDRAWAL'),
    'finance.withdrawal.cancel': ({ customer, input, say, world }: Call<WithdrawalCancelRequest>) => {
      // The search covers just the payments of the calling customer, so the id of somebody else's
      // payment counts as not found.
      const payment = paymentsOf(customer).find(({ id }) => id === input.paymentId)
      // The state is checked again at this moment, as the payment may have moved on since the
      // client drew its list. A missing payment and one past cancelling get the same answer,
      // returned as a result with a message and not thrown.
      if (!payment || !isCancellable(payment)) {
        const msg = { ru: 'Этот вывод уже нельзя отменить', en: 'This withdrawal can no longer be cancelled' }
        return say({ result: 'ERROR', msg })
      }
      cancelWithdrawal(world, customer, payment)
      return { result: 'OK', msg: null }
    },
    'finance.withdrawal.cancelRequestedWithdrawals': ({ customer, world }: Call) => {
      // The list is fixed before anything is cancelled. Filtering again afterwards could miss
      // payments that cancelling has just made uncancellable, and the totals below would come out
      // too low.
      const requested = paymentsOf(customer).filter(isCancellable)
      for (const payment of requested) cancelWithdrawal(world, customer, payment)
      // With nothing to cancel the loop does not run, and the count is 0.
      return { totalCount: requested.length, totalAmount: sumOf(requested) }
    },
  },

  routes: { 'POST /api-3/v1/cards/tokenize': tokenize, ...returnPaths, ...paymentControls },
  outside: providerPages,
  sections: [paymentsSection],
} satisfies Area

/**
 * Spread into both the list and the details of deposits, so the two agree on whether this is the
 * first one.
 */
function aboutDeposits({ customer }: Call) {
  return {
    isDepositRequiredEmailVerification: false,
    isFirstDeposit: !hasDeposited(customer),
  }
}

function aboutWithdrawals(call: Call) {
  // Order matters: the two nulls stand for "no obstacle" and give way to fields of the same name
  // from findWithdrawalObstacle, while hideCommissionHint comes after the spread and cannot be
  // replaced by it.
  return {
    errorCode: null,
    message: null,
    ...findWithdrawalObstacle(call),
    hideCommissionHint: call.customer.data['hideCommissionHint'] === true,
  }
}
