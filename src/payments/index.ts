export { usePaymentsDepositsRouter, type DepositsRouteOptions } from './depositsRouter'
export { isDepositNavigationItem } from './isDepositNavigationItem'
export { PaymentsRouteName } from './PaymentsRouteName'
export { ConfirmWithdrawalModalType, TaxAmountStorageKey } from './withdrawalConfirmation'
