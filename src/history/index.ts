export { useCustomerHistoryStore } from './history.store'
export { defaultCustomerHistoryRequest } from './records'
