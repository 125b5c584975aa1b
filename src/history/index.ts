export { useCustomerHistoryStore } from './history.store'
export { defaultCustomerHistoryRequest, type HistoryRequest } from './records'
