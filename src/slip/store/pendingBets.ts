import { Timer } from '@/core/async'
import { useCustomerMemory } from '@/customer/session'
import { onScopeDispose } from 'vue'
import { noteFailedRefresh, requestPendingBets, type PendingBetsPage } from '../api'
import { BetCashOutMode } from '../cashout/enums'
import { TopLevelTabs } from '../enums'
import type { SlipContext } from './context'

/** The customer's unsettled bets. */
export function usePendingBets({ state, getters, selected }: SlipContext) {
  const rememberCustomer = useCustomerMemory()
  let timer = 0
  /** Loads are numbered, so that an older answer never replaces a newer one. */
  let lastLoad = 0
  let shownLoad = 0
  /** Bets that no row shows, though they were loaded with the others. */
  let unreadableCount = 0
  const countLoaded = () => state.pendingBets.length + unreadableCount

  function stopTimer() {
    Timer.clearInterval(timer)
    timer = 0
  }
  onScopeDispose(stopTimer)

  /** Undefined when the session has ended meanwhile. */
  async function ask(count: number, from: number, silent: boolean): Promise<PendingBetsPage | undefined> {
    const isSameCustomer = rememberCustomer()
    try {
      const page = await requestPendingBets({ count, from }, { silent })
      return isSameCustomer() ? page : undefined
    } catch (error) {
      if (isSameCustomer()) throw error
      return undefined
    }
  }

  async function loadList(count: number, silent: boolean): Promise<void> {
    const load = ++lastLoad
    state.pendingBetsFailure = undefined
    try {
      const page = await ask(count, 0, silent)
      if (page) takeList(page, load)
    } catch (error) {
      if (load === lastLoad) state.pendingBetsFailure = error
      if (!silent) throw error
      noteFailedRefresh(error)
    }
  }

  function takeList(page: PendingBetsPage, load: number) {
    state.pendingBetsLoaded = true
    if (load > shownLoad) {
      shownLoad = load
      state.pendingBets = page.bets
      selected.pendingBetsCount = page.totalCount
      unreadableCount = page.unreadableCount
    }
    if (timer || !page.totalCount) return
    timer = Timer.setInterval(() => void loadPendingBets(true), getters.pendingBetsUpdateInterval)
  }

  async function loadPendingBets(silent = false): Promise<void> {
    if (!getters.isLoggedIn) return
    if (!silent) stopTimer()
    const rowsToKeep = silent && state.activeTopTabId === TopLevelTabs.MY_BETS ? countLoaded() : 0
    // A short list grows with a new bet: as many rows as before would push an old one out.
    await loadList(Math.max(rowsToKeep, getters.myBetsPaginationCount), silent)
  }

  /** Without a timer nobody has asked for a list that is kept current. */
  function refreshBeforeTimer() {
    if (timer) void loadPendingBets(true)
  }

  async function loadMorePendingBets(): Promise<void> {
    if (state.pendingBetsLoadMore || countLoaded() >= selected.pendingBetsCount) return
    const continuedLoad = shownLoad
    state.pendingBetsLoadMore = true
    try {
      const page = await ask(getters.myBetsPaginationCount, countLoaded(), false)
      if (!page || continuedLoad !== shownLoad) return
      // A bet placed since the last page shifts the others, so that a page can repeat rows.
      const fresh = page.bets.filter(({ betId }) => !state.pendingBets.some((shown) => shown.betId === betId))
      state.pendingBets = [...state.pendingBets, ...fresh]
      selected.pendingBetsCount = page.totalCount
      unreadableCount += page.unreadableCount
      // What is still missing then stands at the head of the list, where no further page would find it.
      if (fresh.length === 0 && countLoaded() < page.totalCount) await loadList(page.totalCount, true)
    } finally {
      state.pendingBetsLoadMore = false
    }
  }

  function clearPendingBets() {
    stopTimer()
    state.pendingBets = []
    selected.pendingBetsCount = 0
    state.pendingBetsLoaded = false
    state.pendingBetsFailure = undefined
    state.pendingBetsLoadMore = false
    unreadableCount = 0
  }

  /** A bet that was cashed out leaves the list; after any other result it is no longer offered for cash-out. */
  function resolveCashout({ betId, result }: { betId: number | null | undefined; result: BetCashOutMode }) {
    if (!betId) return
    const bets = state.pendingBets
    if (result !== BetCashOutMode.SUCCESS) {
      state.pendingBets = bets.map((bet) => (bet.betId === betId ? { ...bet, isEnabledForCashout: false } : bet))
      return
    }
    state.pendingBets = bets.filter((bet) => bet.betId !== betId)
    // A whole list without the bet was loaded after the cash-out, and so was its count.
    if (countLoaded() < selected.pendingBetsCount) selected.pendingBetsCount -= 1
  }

  function handleCloseOnCashout() {
    state.pendingBetsLoaded = false
    state.cashoutInProgress = false
    if (state.activeTopTabId === TopLevelTabs.MY_BETS) void loadPendingBets(true)
  }

  function setCashoutState(isInProgress: boolean) {
    state.cashoutInProgress = isInProgress
  }

  return {
    refreshBeforeTimer,
    clearPendingBets,
    handleCloseOnCashout,
    actions: { loadPendingBets, loadMorePendingBets, resolveCashout, setCashoutState },
  }
}

export type PendingBets = ReturnType<typeof usePendingBets>
