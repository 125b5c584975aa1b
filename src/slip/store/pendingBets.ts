import type { PendingBets as PendingBetsPage } from '@/api'
import { Timer } from '@/core/async'
import { useSessionMemory } from '@/customer/session'
import { onScopeDispose } from 'vue'
import { noteFailedRefresh, requestPendingBets } from '../api'
import { BetCashOutMode } from '../cashout/enums'
import { TopLevelTabs } from '../enums'
import type { SlipContext } from './context'

/** The customer's unsettled bets. */
export function usePendingBets({ state, getters, selected }: SlipContext) {
  const rememberSession = useSessionMemory()
  let timer = 0
  /** Loads are numbered, so that an older answer never replaces a newer one. */
  let lastLoad = 0
  let shownLoad = 0

  function stopTimer() {
    Timer.clearInterval(timer)
    timer = 0
  }
  onScopeDispose(stopTimer)

  /** Undefined when there is nothing to go by: the session is over, or a silent request has failed. */
  async function ask(count: number, from: number, silent: boolean): Promise<PendingBetsPage | null | undefined> {
    const isSameSession = rememberSession()
    try {
      const page = await requestPendingBets({ count, from }, { silent })
      return isSameSession() ? page : undefined
    } catch (error) {
      if (!isSameSession()) return undefined
      if (silent) return noteFailedRefresh(error)
      throw error
    }
  }

  async function loadList(count: number, silent: boolean): Promise<void> {
    const load = ++lastLoad
    const page = await ask(count, 0, silent)
    if (page === undefined) return
    state.pendingBetsLoaded = true
    if (page && load > shownLoad) {
      shownLoad = load
      state.pendingBets = page.bets
      selected.pendingBetsCount = page.totalCount
    }
    if (timer || !page?.totalCount) return
    timer = Timer.setInterval(() => void loadPendingBets(true), getters.pendingBetsUpdateInterval)
  }

  async function loadPendingBets(silent = false): Promise<void> {
    if (!getters.isLoggedIn) return
    if (!silent) stopTimer()
    const rowsToKeep = silent && state.activeTopTabId === TopLevelTabs.MY_BETS ? state.pendingBets.length : 0
    await loadList(rowsToKeep || getters.myBetsPaginationCount, silent)
  }

  async function loadMorePendingBets(): Promise<void> {
    if (state.pendingBetsLoadMore || state.pendingBets.length >= selected.pendingBetsCount) return
    const continuedLoad = shownLoad
    state.pendingBetsLoadMore = true
    try {
      const page = await ask(getters.myBetsPaginationCount, state.pendingBets.length, false)
      if (!page || continuedLoad !== shownLoad) return
      // A bet placed since the last page shifts the others, so that a page can repeat rows.
      const fresh = page.bets.filter(({ betId }) => !state.pendingBets.some((shown) => shown.betId === betId))
      state.pendingBets = [...state.pendingBets, ...fresh]
      selected.pendingBetsCount = page.totalCount
      // What is still missing then stands at the head of the list, where no further page would find it.
      if (fresh.length === 0 && state.pendingBets.length < page.totalCount) await loadList(page.totalCount, true)
    } finally {
      state.pendingBetsLoadMore = false
    }
  }

  function clearPendingBets() {
    stopTimer()
    state.pendingBets = []
    selected.pendingBetsCount = 0
    state.pendingBetsLoaded = false
    state.pendingBetsLoadMore = false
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
    if (state.pendingBets.length < selected.pendingBetsCount) selected.pendingBetsCount -= 1
  }

  function handleCloseOnCashout() {
    state.pendingBetsLoaded = false
    state.cashoutInProgress = false
    if (state.activeTopTabId === TopLevelTabs.MY_BETS) void loadPendingBets()
  }

  function setCashoutState(isInProgress: boolean) {
    state.cashoutInProgress = isInProgress
  }

  return {
    clearPendingBets,
    handleCloseOnCashout,
    actions: { loadPendingBets, loadMorePendingBets, resolveCashout, setCashoutState },
  }
}

export type PendingBets = ReturnType<typeof usePendingBets>
