import type { AccountBetHistoryItem } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { BetCashOutMode } from '@/slip'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { useSlipStore } from '@/slip/slip.store'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { getCombiBetLabels } from '../format'
import { useCustomerHistoryStore } from '../history.store'
import { operationKeyOf } from '../records'

/**
 * How the history's pages use the slip's cash-out. It is a store because a confirmed sale outlasts the modal and the
 * page, and the bet's row is put right after it.
 */
export const useHistoryCashOutStore = defineStore('history-cash-out', () => {
  const cashout = useCashoutStore()
  const slip = useSlipStore()
  const history = useCustomerHistoryStore()
  const rememberCustomer = useCustomerMemory()
  const { $t } = useI18n()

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
    const { betType, betEventParts } = bet
    const betName = getCombiBetLabels(betType, $t, betEventParts ?? []).join(' – ')
    if (wantedKey.value) await cashout.init({ betId: Number(wantedKey.value.id), betType, betName })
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
    if (!slip.cashoutInProgress) cashout.resetState()
  }

  /** Whatever the outcome, the bet's row is loaded again. */
  async function sell(): Promise<void> {
    const key = wantedKey.value
    if (!key || !holdsWanted.value || cashout.pending) return
    const isSameCustomer = rememberCustomer()
    let isSold = false
    try {
      isSold = await cashout.doCashout()
    } finally {
      if (isSameCustomer()) void reloadQuietly(history.updateHistoryListItem(key, { isSold }))
    }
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
    const { mode, currentBetId, isOfferMissing } = cashout
    if (mode === BetCashOutMode.ERROR && !isOfferMissing) slip.resolveCashout({ betId: currentBetId, result: mode })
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
