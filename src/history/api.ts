import {
  doWithdrawalCancel,
  getCustomerHistoryItem,
  getCustomerHistoryList,
  type ExtendedAccountHistoryItem,
} from '@/api'
import { freshRead, getApiClient } from '@/api/client'
import { assertDone } from '@/core/app/ui-state/outcome'
import type { HistoryListItem, HistoryRequest, OperationKey } from './records'

export async function requestPage(request: HistoryRequest, silent: boolean): Promise<HistoryListItem[]> {
  const { items } = await getCustomerHistoryList(
    getApiClient(),
    (data) => data.queries.account.getHistory,
    { options: { ...request, splitEventName: true } },
    freshRead(silent),
  )
  return items
}

export async function requestOperation(key: OperationKey, silent: boolean): Promise<ExtendedAccountHistoryItem | null> {
  const { item } = await getCustomerHistoryItem(
    getApiClient(),
    (data) => data.queries.account.getHistoryItemV2,
    { options: { ...key, splitEventName: true } },
    freshRead(silent),
  )
  return item
}

/** Fails with the server's message when the withdrawal can no longer be called back. */
export async function cancelWithdrawal(options: { paymentId: number }): Promise<void> {
  assertDone(await doWithdrawalCancel(getApiClient(), (data) => data.mutations.finance.withdrawal.cancel, { options }))
}
