import type { GetDepositSystemInfoRequest, GetWithdrawalSystemInfoRequest } from '@/api'
import type { Area, Call } from '../area.ts'
import { paymentsOf, withdrawalStatsOf } from '../payments/book.ts'
import { catalogueOf, findOpenSystem } from '../payments/catalogue.ts'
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
  },
} satisfies Area

function aboutDeposits({ customer }: Call) {
  return {
    isDepositRequiredEmailVerification: false,
    isFirstDeposit: !paymentsOf(customer).some(
      ({ direction, status }) => direction === 'DEPOSIT' && status === 'PAY_EXECUTED',
    ),
  }
}

function aboutWithdrawals(call: Call) {
  const { withdrawalError, identification, data } = call.customer
  const errorCode = withdrawalError === 'IDENT_NEEDED' && identification.canGamble ? null : withdrawalError
  return {
    errorCode,
    message: errorCode && catalogueOf(call).withdrawalErrors[errorCode],
    hideCommissionHint: data['hideCommissionHint'] === true,
  }
}
