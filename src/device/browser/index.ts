export { makeEsiaLogin } from './makeEsiaLogin'
export {
  isBankAppAddress,
  makeDeposit,
  makeWithdrawal,
  type DepositWindowOptions,
  type WithdrawalWindowOptions,
} from './payments'
