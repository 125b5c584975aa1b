/*
 * Keeps one stake record for each single, keyed by entry id, in a map that is replaced on each
 * change. Typed values and keypad keys end in the same update, which rewrites the record and then
 * looks again for a single over the balance. Focus and blur only swap the text between empty and
 * '0'. When the server's slip data changes, the records are rebuilt from the previous ones.
 */
import { useI18n } from '@/core/app/i18n'
import { useFormatMoney } from '@/customer/session'
import type { MultisingleInputPayload, MultiSinglesStakeInfo, SinglesKeyBoardInputPayload } from '../records'
import { findSingleOverBalance, markOverBalance, rebuildStakeRecords, withStake } from '../rules/singles'
import { applySlipKeyboardAction } from '../rules/stakeText'
import { getSlipEntryId, type SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'

/** The stakes that several singles have each for itself. */
export function useSingles({ state, getters }: SlipContext) {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()
  const getWording = () => ({ formatMoney, from: $t('DUV2_FROM') })

  function setRecord(id: SlipEntryId, record: MultiSinglesStakeInfo) {
    // The slip state is only shallowly reactive, so setting a key in the existing map would go
    // unnoticed. An id that is already present keeps its place in the order.
    state.multiSinglesMetaInfo = new Map(state.multiSinglesMetaInfo).set(id, record)
  }

  function checkMultisinglesStakeOverBalance(preferred?: SlipEntryId) {
    // Without a known balance, or outside this mode, the existing marks stay as they are.
    if (!getters.isBalanceKnown || !getters.isMultiSinglesMode) return
    const marked = findSingleOverBalance(getters.multiSinglesAvailableForBet, getters.balance, preferred)
    state.multiSinglesMetaInfo = markOverBalance(state.multiSinglesMetaInfo, marked)
  }

  /** The mark "over the balance" stays where it is, for as long as it is true. */
  function updateMultiSinglesMetaInfo() {
    const previous = state.multiSinglesMetaInfo
    // Read from the old map, since the rebuild replaces it; undefined when no record is marked.
    const [marked] = [...previous].find(([, record]) => record.stakeOverBalance) ?? []
    const { batchedSlipInfo } = state
    state.multiSinglesMetaInfo = rebuildStakeRecords(batchedSlipInfo, previous, getters.standardBetAmount, getWording())
    // The old id goes in as the preferred one. If nothing was marked before, a rebuild alone
    // starts no check.
    if (marked) checkMultisinglesStakeOverBalance(marked)
  }

  function presetStakesOfQueue() {
    if (!getters.isMultiSinglesMode) return
    // A missing standard amount gives '0'. Each queued runner gets a fresh record, so anything an
    // earlier one held is dropped.
    const stakeValue = String(getters.standardBetAmount || 0)
    for (const entry of state.slipEntryCache) setRecord(getSlipEntryId(entry), { stakeValue })
  }

  function updateStakeValueInMultiSingles({ id, ...input }: MultisingleInputPayload) {
    const record = state.multiSinglesMetaInfo.get(id)
    if (!record) return
    setRecord(id, withStake(record, input, getWording()))
    // Prefers the single just edited, so that the mark can move to where the customer is typing.
    checkMultisinglesStakeOverBalance(id)
  }

  function handleSinglesMobileInput({ id, ...key }: SinglesKeyBoardInputPayload) {
    const record = state.multiSinglesMetaInfo.get(id)
    if (!record) return
    // A value flagged for clearing is replaced by the key instead of being extended by it.
    const removeCurrentValue = record.clearValueOnFocus ?? false
    const value = applySlipKeyboardAction(record.stakeValue, { ...key, removeCurrentValue })
    updateStakeValueInMultiSingles({ id, value })
  }

  function onMultiSinglesInputFocus(id: SlipEntryId) {
    const record = state.multiSinglesMetaInfo.get(id)
    // A '0' or a flagged value is emptied on focus; a '5' without the flag stays for further
    // editing.
    if (!record || !(record.clearValueOnFocus || record.stakeValue === '0')) return
    setRecord(id, { ...record, stakeValue: '', selectedFastBetValue: null, stakeWasEdited: true })
  }

  function onMultiSinglesInputBlur(id: SlipEntryId) {
    const record = state.multiSinglesMetaInfo.get(id)
    // A missing record gives undefined here, which also returns.
    if (record?.stakeValue !== '') return
    // The flag lets the next focus or key replace this '0', so a typed 5 does not have to follow
    // it.
    setRecord(id, { ...record, stakeValue: '0', clearValueOnFocus: true })
  }

  return {
    checkMultisinglesStakeOverBalance,
    updateMultiSinglesMetaInfo,
    presetStakesOfQueue,
    actions: {
      updateStakeValueInMultiSingles,
      handleSinglesMobileInput,
      onMultiSinglesInputFocus,
      onMultiSinglesInputBlur,
    },
  }
}

export type Singles = ReturnType<typeof useSingles>
