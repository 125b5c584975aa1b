export { isDepositNavigationItem, usePaymentsDepositsRouter, type DepositsRouteOptions } from './depositsRouter'
