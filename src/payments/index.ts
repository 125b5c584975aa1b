export { isDepositNavigationItem, usePaymentsDepositsRouter, type DepositsRouteOptions } from './depositsRouter'
export { PaymentsRouteName } from './PaymentsRouteName'
