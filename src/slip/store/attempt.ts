/*
 * Freezes the slip into one record at the moment of placing: the request for the server, plus the
 * facts that reports need about it. It only reads the slip's state and getters, in one go without
 * waiting, so the request and the facts describe the same moment.
 */
import type { BatchMakeBetItem, BatchMakeBetRequest } from '@/api'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { useCustomerDataStore } from '@/customer/session'
import { isLiveEntry, pickSlipEntryFields } from '../rules/entries'
import type { SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'
import type { PlacementFacts } from './reports'
import type { Stamp } from './stamp'

/** What the customer confirmed with one press of the button. Nothing that happens to the slip later changes it. */
export interface Attempt {
  readonly request: BatchMakeBetRequest
  /** An earlier press for the same bet may have got through. */
  readonly isRepeat: boolean
  readonly selection: readonly SlipEntryId[]
  /** The runners that were not blocked, with or without a stake. */
  readonly openCount: number
  readonly facts: PlacementFacts
}

/**
 * In singles mode each bet becomes an item with one runner and its own stake: three bets give
 * three items. Otherwise a single item holds all runners under one stake, and only that item can
 * carry a free bet.
 */
function buildBatchMakeBetItems({ getters }: SlipContext): BatchMakeBetItem[] {
  if (getters.isMultiSinglesMode) {
    return getters.singleBets.map(({ stake, entry }) => ({ stake, slipEntries: [pickSlipEntryFields(entry)] }))
  }
  const bet = { stake: getters.stakeValue, slipEntries: getters.slipEntries.map(pickSlipEntryFields) }
  return [getters.currentFreeBet ? { ...bet, freeBetId: getters.currentFreeBet.freeBetId } : bet]
}

/**
 * The items are built once, so `betsCount` equals the number of bets in the request. `timestamp`
 * and `isRepeat` come from the same stamp and must stay together. `ownStakes` is null unless
 * singles have separate stakes.
 */
export function createAttempt(slip: SlipContext, { timestamp, isRepeat }: Stamp): Attempt {
  const { state, getters, selected } = slip
  const { slipType, priceChangePolicy } = getters
  const entries = buildBatchMakeBetItems(slip)
  return {
    isRepeat,
    request: { slipType, entries, timestamp, pcp: priceChangePolicy },
    selection: selected.selectedEntriesIds,
    openCount: getters.multiSinglesUiCount,
    facts: {
      slipType,
      priceChangePolicy,
      liveEventsIds: getters.slipEntries.filter(isLiveEntry).map(({ event }) => String(event)),
      betsCount: entries.length,
      stakeValue: getters.stakeValue,
      selectedFastMoneyValue: state.selectedFastMoneyValue,
      maxAvailableFastBetValue: getters.maxAvailableFastBetValue,
      ownStakes: getters.isMultiSinglesMode && !getters.sameStakeForSingles ? state.multiSinglesMetaInfo : null,
      useStandardBet: getters.useStandardBet,
      standardBetAmount: getters.standardBetAmount,
      currency: getters.currency,
      login: useCustomerDataStore().login,
      theme: useThemeStore().theme,
    },
  }
}
