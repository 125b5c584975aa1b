export { isDepositNavigationItem, usePaymentsDepositsRouter, type DepositsRouteOptions } from './depositsRouter'
export { PaymentsRouteName } from './PaymentsRouteName'
export { ConfirmWithdrawalModalType, TaxAmountStorageKey } from './withdrawalConfirmation'
