import type { AccountBetHistoryItem } from '@/api'
import { reloadQuietly } from '@/bonuses'
import { useSessionEnd, useSessionMemory } from '@/customer/session'
import { BetCashOutMode } from '@/slip'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { useSlipStore } from '@/slip/slip.store'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { useCustomerHistoryStore } from '../history.store'
import { operationKeyOf, type OperationKey } from '../records'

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
  let betKey: OperationKey | undefined

  useSessionEnd(leave)

  async function start(bet: AccountBetHistoryItem): Promise<void> {
    betKey = operationKeyOf(bet)
    if (betKey) await cashout.init({ betId: Number(betKey.id), betType: bet.betType })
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
    if (!isModalOpen.value && !isInline && !cashout.pending && !slip.cashoutInProgress) cashout.resetState()
  }

  /** Whatever the outcome, the bet is loaded again: after a lost answer only that tells whether it is sold. */
  async function sell(): Promise<void> {
    const key = betKey
    if (!key || cashout.pending) return
    const isSameSession = rememberSession()
    try {
      await cashout.doCashout()
    } finally {
      const isSold = cashout.completed && cashout.currentBetId === Number(key.id)
      release()
      if (isSameSession()) void reloadQuietly(history.updateHistoryListItem(key, { isSold }))
    }
  }

  /** The customer has seen the success. */
  async function confirm(): Promise<void> {
    cashout.finish()
    leave()
    await reloadQuietly(
      ...(betKey ? [history.updateHistoryListItem(betKey, { isSold: true })] : []),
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
    offerInline,
    openFor,
    open: () => void (isModalOpen.value = true),
    pressMainButton: () => (cashout.completed ? confirm() : sell()),
    cancel,
    close,
    leave,
  }
})
