export { makeEsiaLogin } from './makeEsiaLogin'
export { makeDeposit, makeWithdrawal, type DepositWindowOptions, type WithdrawalWindowOptions } from './payments'
