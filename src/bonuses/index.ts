export { getBonusModule, useBonusModule, type BonusContext } from './store/bonus.module'
export { getCashbackModule, useCashbackModule, type CashbackContext } from './store/cashback.module'
