import { AccountHistoryObjectType, AccountHistoryStatus, HistoryFilter, type ExtendedAccountHistoryItem } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useSyncState } from '@/core/app/stores/modules'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { formatBonusText } from '@/core/utils/bonus'
import {
  toOutcomeError,
  useCustomerMemory,
  useFormatMoney,
  useSessionEnd,
  useSessionRequestOrder,
} from '@/customer/session'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { defineStore } from 'pinia'
import { computed, onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { cancelWithdrawal, requestOperation, requestPage } from './api'
import { cutRows, filterKeyOf, mergePage, nextPageOf, noRows, withoutRow, type PagedRows } from './lists'
import {
  defaultCustomerHistoryRequest,
  isSettled,
  operationKeyOf,
  type HistoryListItem,
  type HistoryRequest,
  type OperationKey,
} from './records'

interface HistoryFilterState {
  readonly rows: PagedRows
  /** The page last asked for. Only the answer to this very request counts. */
  readonly request: HistoryRequest
  readonly isLoading: boolean
  /** Why that page has not come. */
  readonly failure?: unknown
}

/** The customer's operations: one list for each filter and period, and the operation whose details are open. */
export const useCustomerHistoryStore = defineStore('customer-history', () => {
  const { $t } = useI18n()
  const bus = useEventsBus()
  const formatMoneyAmount = useFormatMoney()
  const rememberCustomer = useCustomerMemory()

  /** By `rootTxId`. Lists hold only these keys, so that an operation is the same in all of them. */
  const customerHistory = shallowReactive(new Map<string, HistoryListItem>())
  const filters = shallowReactive(new Map<string, HistoryFilterState>())
  const selectedFilterId = shallowRef('')
  /** The first page of the list on screen: asking for it again reloads that list. */
  const orderFilter = shallowRef(defaultCustomerHistoryRequest)
  const isZaruVeziHistoryExists = shallowRef(false)
  const selectedHistoryItem = shallowRef<ExtendedAccountHistoryItem | null>(null)

  const selection = useSessionRequestOrder()
  /** Operations as they were loaded after a sale or a cancel, by `rootTxId`. */
  const changed = new Map<string, ExtendedAccountHistoryItem>()

  const currentFilterState = computed(() => filters.get(selectedFilterId.value))
  const entries = computed(() => currentFilterState.value?.rows.entries ?? noRows.entries)
  const historyItems = computed(() => entries.value.flatMap((id) => customerHistory.get(id) ?? []))
  const isLoading = computed(() => currentFilterState.value?.isLoading ?? false)
  const isInitialLoader = computed(() => !currentFilterState.value || (isLoading.value && entries.value.length === 0))
  const isLazyLoader = computed(() => isLoading.value && Boolean(currentFilterState.value?.request.page))
  const isLastPage = computed(() => currentFilterState.value?.rows.isLastPage ?? false)
  const failure = computed(() => currentFilterState.value?.failure)
  const selectedHistoryFilter = computed(() => {
    const filter = currentFilterState.value?.request.filter ?? HistoryFilter.ALL
    return filter === HistoryFilter.PENDING_BETS ? HistoryFilter.ALL_BETS : filter
  })

  useSessionEnd(() => {
    customerHistory.clear()
    changed.clear()
    filters.clear()
    selectedFilterId.value = ''
    isZaruVeziHistoryExists.value = false
    onDestroyCustomerHistory()
    clearSelectedItem()
  })
  useSyncState(syncState, 'customer-history')
  bus.on(AppBusEvent.ACCOUNT_HISTORY_CHANGED, refreshList)
  onScopeDispose(() => bus.off(AppBusEvent.ACCOUNT_HISTORY_CHANGED, refreshList))

  /** Keeps the record for all lists, with the amounts in the name of a shop order filled in. */
  function keep<Item extends HistoryListItem>(item: Item): Item {
    const words = { formatMoneyAmount, freespinCount: $t('DUV2_BONUSES_FREESPIN_COUNT') }
    const kept =
      item.objectType === AccountHistoryObjectType.ZARUVEZI
        ? { ...item, txTypeName: formatBonusText({ text: item.txTypeName, placeholders: item.placeholders }, words) }
        : item
    customerHistory.set(kept.rootTxId, kept)
    return kept
  }

  /**
   * An answer that was on its way during a sale or a cancel may still offer it. Call this before the request; what it
   * gives has the newer record of such an operation.
   */
  function watchChanges(): (item: HistoryListItem) => ExtendedAccountHistoryItem | undefined {
    const before = new Map(changed)
    return ({ rootTxId }) => (changed.get(rootTxId) === before.get(rootTxId) ? undefined : changed.get(rootTxId))
  }

  function changeRows(key: string, change: (rows: PagedRows) => PagedRows): void {
    const list = filters.get(key)
    if (list) filters.set(key, { ...list, rows: change(list.rows) })
  }

  function dropIfPending(key: string, bet: HistoryListItem): void {
    const isPendingBets = filters.get(key)?.request.filter === HistoryFilter.PENDING_BETS
    if (isPendingBets) changeRows(key, (rows) => withoutRow(rows, bet.rootTxId))
  }

  /** Selects the list of the request and loads that page of it. A failure keeps the rows, and escapes. */
  async function updateCustomerHistory(wanted: HistoryRequest, silent = false): Promise<void> {
    const request = { ...wanted }
    const key = filterKeyOf(request)
    if (key !== selectedFilterId.value) {
      changeRows(selectedFilterId.value, (rows) => cutRows(rows, defaultCustomerHistoryRequest.rows))
    }
    orderFilter.value = { ...request, page: 0 }
    selectedFilterId.value = key
    filters.set(key, { rows: filters.get(key)?.rows ?? noRows, request, isLoading: true })

    const waitingList = () => (filters.get(key)?.request === request ? filters.get(key) : undefined)
    const newerOf = watchChanges()
    try {
      const items = await requestPage(request, silent)
      const list = waitingList()
      if (!list) return
      const ids = items.map((item) => keep(newerOf(item) ?? item).rootTxId)
      filters.set(key, { rows: mergePage(list.rows, request, ids), request, isLoading: false })
      for (const newer of items.map(newerOf)) if (newer && isSettled(newer)) dropIfPending(key, newer)
    } catch (error) {
      const list = waitingList()
      if (list) filters.set(key, { ...list, isLoading: false, failure: error })
      throw error
    }
  }

  /** The next page of the selected list, or the one that has failed. */
  async function loadMore(): Promise<void> {
    const list = currentFilterState.value
    if (!list || list.isLoading) return
    const { request, rows } = list
    if (list.failure && request.page === 0) return updateCustomerHistory(request)
    if (rows.isLastPage) return

    const page = nextPageOf(rows, request.rows)
    if (request.filter === HistoryFilter.PENDING_BETS && !list.failure) {
      // For each bet that has been settled meanwhile, one has moved up from the next page into the last.
      await updateCustomerHistory({ ...request, page: Math.max(0, page - 1) })
      if (selectedFilterId.value !== filterKeyOf(request)) return
    }
    await updateCustomerHistory({ ...request, page })
  }

  function refreshList(): void {
    if (currentFilterState.value) void reloadQuietly(updateCustomerHistory(orderFilter.value, true))
  }

  function onDestroyCustomerHistory(): void {
    orderFilter.value = defaultCustomerHistoryRequest
  }

  /** Looks for shop orders in the period of the list on screen. */
  async function checkIfZaruVeziHistoryExists(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const orders = await requestPage({ ...orderFilter.value, filter: HistoryFilter.ZARUVEZI }, true)
    if (isSameCustomer()) isZaruVeziHistoryExists.value = orders.length > 0
  }

  /**
   * After a cash-out or a cancel: the operation anew, in its row and in its open details. A bet that is sold or
   * settled leaves the pending bets if those are on screen.
   */
  async function updateHistoryListItem(key: OperationKey, { isSold = false } = {}): Promise<HistoryListItem | null> {
    const isSameCustomer = rememberCustomer()
    const answer = await requestOperation(key, true)
    if (!answer || !isSameCustomer()) return null
    const item = keep(answer)
    changed.set(item.rootTxId, item)
    if (selectedHistoryItem.value?.rootTxId === item.rootTxId) selectedHistoryItem.value = item
    if (isSold || isSettled(item)) dropIfPending(selectedFilterId.value, item)
    return item
  }

  /** Loads the operation for the details page; nothing is selected when the server knows none. */
  async function getAccountTransaction(key: OperationKey, silent = false): Promise<void> {
    const isNewest = selection.begin()
    const newerOf = watchChanges()
    const item = await requestOperation(key, silent)
    if (isNewest()) selectedHistoryItem.value = item && keep(newerOf(item) ?? item)
  }

  /** Answers that are still on their way select nothing any more. */
  function clearSelectedItem(): void {
    selection.dropAll()
    selectedHistoryItem.value = null
  }

  async function syncState(silent: boolean): Promise<void> {
    const key = selectedHistoryItem.value && operationKeyOf(selectedHistoryItem.value)
    if (!key) return
    await getAccountTransaction(key, silent)

    const bet = selectedHistoryItem.value
    if (bet?.objectType !== AccountHistoryObjectType.BET) return
    const cashout = useCashoutStore()
    // The cash-out store is shared with the slip, and may be busy with another bet.
    if (cashout.currentBetId === Number(bet.objectId)) cashout.applyUpdate({ amount: Number(bet.cashoutAmount) })
  }

  /** Fails unless the withdrawal is cancelled. Its row is put right whichever page is open by then. */
  async function doWithdrawalCancel(key: OperationKey): Promise<void> {
    const isSameCustomer = rememberCustomer()
    try {
      await cancelWithdrawal({ paymentId: Number(key.id) })
    } catch (error) {
      // The answer may have been lost, or an earlier cancel has done the work: only the operation itself tells.
      const item = isSameCustomer() ? await requestOperation(key, true).catch(() => null) : null
      if (item?.status !== AccountHistoryStatus.PAY_CANCELLED) throw toOutcomeError(error)
    }
    if (!isSameCustomer()) return
    bus.emit(AppBusEvent.UPDATE_USER_BONUS_DATA, {})
    void reloadQuietly(updateHistoryListItem(key))
  }

  return {
    orderFilter,
    isZaruVeziHistoryExists,
    selectedHistoryItem,
    historyItems,
    isLoading,
    isInitialLoader,
    isLazyLoader,
    isLastPage,
    failure,
    selectedHistoryFilter,
    updateCustomerHistory,
    loadMore,
    onDestroyCustomerHistory,
    checkIfZaruVeziHistoryExists,
    updateHistoryListItem,
    getAccountTransaction,
    clearSelectedItem,
    doWithdrawalCancel,
  }
})
