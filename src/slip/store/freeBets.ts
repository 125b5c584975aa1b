import { SlipTypeId, type SlipFreeBet } from '@/api'
import type { SlipContext } from './context'
import type { Stakes } from './stakes'

export function useFreeBets({ state, getters }: SlipContext, stakes: Stakes) {
  function dropChoice() {
    state.freeBetSwitchChecked = false
    state.selectedFreeBetId = ''
  }

  /** Freebets gather: one that a later answer lacks stays known. Answers about several singles bring none. */
  function collectOffered() {
    const offered = state.batchedSlipInfo?.slipEntries.length === 1 ? getters.combiOrFirstSlip?.freeBets : null
    if (!offered?.length) return
    state.freeBets = new Map([...state.freeBets, ...offered.map((offer) => [String(offer.freeBetId), offer] as const)])
  }

  function spend(freeBetId: number) {
    state.freeBets = new Map([...state.freeBets].filter(([, known]) => known.freeBetId !== freeBetId))
    dropChoice()
  }

  /** Another phone may have spent the chosen one. The customer has chosen no stake of own money, so it is the least. */
  function dropUnlessOffered(offered: readonly SlipFreeBet[]) {
    const chosen = getters.currentFreeBet
    if (!chosen || offered.some(({ freeBetId }) => freeBetId === chosen.freeBetId)) return
    spend(chosen.freeBetId)
    stakes.safeSetStakeValue(0)
  }

  function clearFreeBet() {
    state.freeBets = new Map()
    dropChoice()
  }

  /** Only a single and an express can be paid with a freebet. */
  function checkIfNeedToCancelFreebet() {
    if (!state.freeBetSwitchChecked || (state.betMode !== SlipTypeId.SYSTEM && !getters.isMultiSinglesMode)) return
    dropChoice()
    stakes.safeSetStakeValue(getters.standardBetAmount ?? 0)
  }

  /** The empty id chooses none. */
  function setSelectedFreeBet(id: string) {
    state.selectedFreeBetId = id
    state.stakeInputValue = String(getters.currentFreeBet?.amount ?? getters.minStake ?? 0)
    state.selectedFastMoneyValue = null
  }

  function setFreeBetSwitchChecked(isChecked: boolean) {
    state.freeBetSwitchChecked = isChecked
  }

  return {
    collectOffered,
    spend,
    dropUnlessOffered,
    clearFreeBet,
    checkIfNeedToCancelFreebet,
    actions: { setSelectedFreeBet, setFreeBetSwitchChecked },
  }
}

export type FreeBets = ReturnType<typeof useFreeBets>
