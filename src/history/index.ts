export { useCustomerHistoryStore } from './history.store'
