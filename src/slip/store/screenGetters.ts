/*
 * Turns the runner and money getters into what the slip's screen shows: the rows of runners, the
 * customer's pending bets, the summary status and the main button. Rows are built from answered
 * and queued runners with different settings. The status and the button are not decided here: one
 * record of facts is collected and handed to the same set of rules, so they cannot disagree about
 * the situation.
 */
import { useI18n } from '@/core/app/i18n'
import { useFormatMoney } from '@/customer/session'
import { computed } from 'vue'
import type { SlipEventView } from '../records'
import { isLiveEntry } from '../rules/entries'
import { subtract } from '../rules/money'
import {
  getMainButtonMode,
  getSummaryStatus,
  isBeingPlaced,
  isMainButtonDisabled,
  type SlipFacts,
} from '../rules/statuses'
import { keepEqualRows, toMyBetView, toSlipEventView } from '../rules/views'
import type { Conditions } from './conditions'
import type { MoneyGetters } from './moneyGetters'
import type { RunnerGetters } from './runnerGetters'
import type { SlipState } from './state'

/** The rows, the summary and the main button. */
export function useScreenGetters(
  state: SlipState,
  conditions: Conditions,
  runners: RunnerGetters,
  money: MoneyGetters,
) {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()

  // The stake field belongs to the row only if there are several singles and they do not share one
  // stake.
  const showStakeInput = computed(() => runners.isMultiSinglesMode.value && !conditions.sameStakeForSingles.value)
  // Rows without a stake field have no use for it, and would be drawn anew with every key.
  const restOfBalance = computed(() =>
    showStakeInput.value ? subtract(conditions.balance.value, money.multiSinglesTotalPrice.value) : 0,
  )

  // Vue passes in the previous value of the computed, undefined on the first run. keepEqualRows
  // gets it together with the new rows for comparison.
  const betEvents = computed<readonly SlipEventView[]>((held) => {
    const entries = runners.slipEntries.value
    // Settings for runners the server has not answered for yet: their bankers cannot be changed.
    // The live status is shown only for a mixture, so two live entries and one other show it,
    // while three live ones do not.
    const waiting = {
      bankersDisabled: true,
      showLiveStatus: entries.some(isLiveEntry) && !entries.every(isLiveEntry),
      isZeroMarginEnabled: conditions.isZeroMarginEnabled.value,
      showStakeInput: showStakeInput.value,
      currencySymbol: conditions.currencySymbol.value,
    }
    // Must spread waiting first, so that its own bankersDisabled wins. The singles part is present
    // even with a shared stake, where restOfBalance is simply 0.
    const answered = {
      ...waiting,
      bankersDisabled: runners.bankersLimitReached.value,
      singles: runners.isMultiSinglesMode.value
        ? { restOfBalance: restOfBalance.value, overBalanceText: $t('DUV2_STAKE_ABOVE_BALANCE') }
        : undefined,
    }
    // Answered runners come first and queued ones after them, so a newly added runner appears at
    // the end.
    const rows = [
      ...runners.combinedEntriesInfo.value.map((entry) => toSlipEventView(entry, answered)),
      ...runners.combinedCachedEntriesInfo.value.map((entry) => toSlipEventView(entry, waiting)),
    ]
    return keepEqualRows(rows, held)
  })

  // The wording is gathered once for all bets. As it is read inside the computed, another currency
  // also rebuilds the list.
  const myBets = computed(() => {
    const wording = {
      currency: conditions.currency.value,
      formatMoney,
      expressTitle: $t('JAVA_ACCHITEM_COMBI'),
      systemTitle: $t('JAVA_ACCHITEM_SYSTEM'),
    }
    return state.pendingBets.map((bet) => toMyBetView(bet, wording))
  })

  // A total of 0 counts as nothing to place only with several singles. For other bets this fact
  // stays false, and the stake is judged by the limits.
  const facts = computed<SlipFacts>(() => ({
    resultState: state.resultState,
    isBetModeMatchesSlipTypes: runners.isBetModeMatchesSlipTypes.value,
    isPendingChanges: state.isPendingChanges,
    isSyncInProgress: runners.isSyncInProgress.value,
    hasLimitError: runners.hasLimitError.value,
    marketsChanged: runners.marketsChanged.value,
    pricesChanged: runners.pricesChanged.value,
    notEnoughBalance: money.notEnoughBalance.value,
    stakeBelowMinimum: money.stakeBelowMinimum.value,
    stakeAboveMaximum: money.stakeAboveMaximum.value,
    hasFreeBet: money.currentFreeBet.value !== null,
    awaitsFreeBetChoice: money.awaitsFreeBetChoice.value,
    hasNothingToPlace: runners.isMultiSinglesMode.value && money.multiSinglesTotalPrice.value === 0,
    isLoggedIn: conditions.isLoggedIn.value,
    identificationRequired: conditions.identificationRequired.value,
  }))

  // isPendingState is also what pauses the background refresh and makes clearBetList refuse.
  return {
    betEvents,
    myBets,
    summaryStatus: computed(() => getSummaryStatus(facts.value)),
    mainButtonMode: computed(() => getMainButtonMode(facts.value)),
    placeBetButtonDisabled: computed(() => isMainButtonDisabled(facts.value)),
    /** A bet is being placed or changes are being accepted: the runners must stay as they are. */
    isPendingState: computed(() => isBeingPlaced(state.resultState) || state.isPendingChanges),
  }
}
