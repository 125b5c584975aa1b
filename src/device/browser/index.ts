export { makeEsiaLogin } from './makeEsiaLogin'
export { isBankAppAddress, makeDeposit, makeWithdrawal } from './payments'
