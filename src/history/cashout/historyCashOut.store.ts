import type { AccountBetHistoryItem } from '@/api'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { useSessionEnd, useSessionMemory } from '@/customer/session'
import { BetCashOutMode } from '@/slip'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { useSlipStore } from '@/slip/slip.store'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useCustomerHistoryStore } from '../history.store'
import { isSettled, operationKeyOf, type OperationKey } from '../records'

/**
 * How the history's pages use the slip's cash-out. It is a store because a confirmed sale outlasts the modal and the
 * page: it goes on to the server's last word, and then the bet's row is put right.
 */
export const useHistoryCashOutStore = defineStore('history-cash-out', () => {
  const cashout = useCashoutStore()
  const slip = useSlipStore()
  const history = useCustomerHistoryStore()
  const rememberSession = useSessionMemory()

  const isModalOpen = shallowRef(false)
  /** A bet's details show the offer, also without the modal. */
  let isInline = false
  /** The bet that the customer looks at. */
  const wanted = shallowRef<AccountBetHistoryItem>()
  const wantedKey = computed(() => wanted.value && operationKeyOf(wanted.value))
  /** The slip's cash-out holds one bet at a time, and it may be another one. */
  const holdsWanted = computed(() => cashout.currentBetId === Number(wantedKey.value?.id))

  useSessionEnd(leave)

  async function start(bet: AccountBetHistoryItem): Promise<void> {
    wanted.value = bet
    // Asking for this bet's offer would call off the confirmed sale of another, which the server has told to wait.
    if (cashout.pending && !holdsWanted.value) {
      await new Promise((resolve) => watch(() => cashout.pending, resolve, { once: true }))
      if (wanted.value !== bet) return
    }
    if (wantedKey.value) await cashout.init({ betId: Number(wantedKey.value.id), betType: bet.betType })
  }

  async function offerInline(bet: AccountBetHistoryItem): Promise<void> {
    isInline = true
    await start(bet)
  }

  async function openFor(bet: AccountBetHistoryItem): Promise<void> {
    isModalOpen.value = Boolean(bet.objectId)
    await start(bet)
  }

  /** Stops asking for offers once nobody looks at them. */
  function release(): void {
    if (isModalOpen.value || isInline) return
    wanted.value = undefined
    if (!cashout.pending && !slip.cashoutInProgress) cashout.resetState()
  }

  /** Whatever the outcome, the bet is loaded again: after a lost answer only that tells whether it is sold. */
  async function sell(): Promise<void> {
    const key = wantedKey.value
    if (!key || !holdsWanted.value || cashout.pending) return
    const isSameSession = rememberSession()
    let isSold = false
    try {
      isSold = await cashout.doCashout()
    } finally {
      release()
      if (isSameSession()) void reloadQuietly(reloadBet(key, isSold))
    }
  }

  /** A bet that turns out to be sold, though no answer has said so, is not offered again. */
  async function reloadBet(key: OperationKey, isSold: boolean): Promise<void> {
    const bet = await history.updateHistoryListItem(key, { isSold })
    const isOffered = cashout.currentBetId === Number(key.id) && cashout.mode === BetCashOutMode.DEFAULT
    if (bet && isSettled(bet) && isOffered && holdsWanted.value) leave()
  }

  /** The customer has seen the success. */
  async function confirm(): Promise<void> {
    const key = wantedKey.value
    cashout.finish()
    leave()
    await reloadQuietly(
      ...(key ? [history.updateHistoryListItem(key, { isSold: true })] : []),
      ...(slip.pendingBetsLoaded ? [slip.loadPendingBets(true)] : []),
    )
  }

  /** The customer gives up; a refusal that they have read also holds in the slip. */
  function cancel(): void {
    const { mode, currentBetId } = cashout
    if (mode === BetCashOutMode.ERROR) slip.resolveCashout({ betId: currentBetId, result: mode })
    close()
  }

  function close(): void {
    isModalOpen.value = false
    release()
  }

  function leave(): void {
    isInline = false
    close()
  }

  return {
    isModalOpen,
    holdsWanted,
    offerInline,
    openFor,
    open: () => void (isModalOpen.value = true),
    pressMainButton: () => (cashout.completed ? confirm() : sell()),
    cancel,
    close,
    leave,
  }
})
