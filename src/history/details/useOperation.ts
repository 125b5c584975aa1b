import { AccountHistoryObjectType } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { usePageLoad } from '@/customer/session'
import { useRoute } from 'vue-router'
import { useHistoryCashOutStore } from '../cashout/historyCashOut.store'
import { useCustomerHistoryStore } from '../history.store'
import { isSettled } from '../records'
import { readOperationKey } from './address'

/** Keeps the store's selected operation the one that the URL names, with its cash-out offer if it is an open bet. */
export function useOperation() {
  const route = useRoute()
  const router = useAppRouter()
  const history = useCustomerHistoryStore()
  const cashOut = useHistoryCashOutStore()

  // As text: every navigation makes the parameters a new record, also one that only changes the query.
  const getRecordId = () => Object.values(route.params).join('/')

  function forget(): void {
    cashOut.leave()
    history.clearSelectedItem()
  }

  async function load(isSameVisit: () => boolean): Promise<void> {
    if (route.name !== RouteName.CUSTOMER_HISTORY_TRANSACTION_DETAILS) return
    forget()
    const key = readOperationKey(route.params)
    if (!key) {
      await router.replace({ name: RouteName.ERROR_NOT_FOUND_404 })
      return
    }
    await history.getAccountTransaction(key)
    if (!isSameVisit()) return
    useEventsBus().emit(AppBusEvent.SHOW_SPORT_EVENT_SUBSCRIPTION, { isHistoryDetail: true })
    const operation = history.selectedHistoryItem
    // The list decides it in CustomerHistoryListItemBet.vue, the slip's list of open bets in slip/rules/views.ts.
    if (operation?.objectType === AccountHistoryObjectType.BET && !isSettled(operation))
      void cashOut.offerInline(operation)
  }

  useWhileShown(noop, forget)
  return { ...usePageLoad(load, getRecordId), getRecordId }
}
