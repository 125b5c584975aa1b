/*
 * Derives the money side of the slip from the state, the conditions and the runner getters: stake,
 * permitted range, total odds, possible win and whether the balance covers the price. A chosen
 * freebet takes the place of the typed stake, and the later checks read that one value. In
 * multi-singles mode price and win are summed over a list of bets instead, with a shared stake or
 * one for each bet.
 */
import { useFormatMoney } from '@/customer/session'
import { computed } from 'vue'
import type { FreeBetOption } from '../records'
import { formatOdds, getMaxFastStake, getMaxPrize, isAboveRange, isBelowRange, sum } from '../rules/money'
import { filterMultiSinglesBets, getCommonRange, getOwnStake } from '../rules/singles'
import { parseStakeValue } from '../rules/stakeText'
import type { Conditions } from './conditions'
import type { RunnerGetters } from './runnerGetters'
import type { SlipState } from './state'

function useFreeBetGetters(state: SlipState, { combiOrFirstSlip }: RunnerGetters) {
  const formatMoney = useFormatMoney()
  const known = computed(() => [...state.freeBets.values()].sort((a, b) => a.freeBetId - b.freeBetId))
  // The map is keyed by the id as text. An id it does not hold gives null, and the stake then
  // falls back to the typed text.
  const currentFreeBet = computed(() => state.freeBets.get(state.selectedFreeBetId) ?? null)

  return {
    currentFreeBet,
    /** The switch is on, and the customer has yet to choose one: no stake counts meanwhile. */
    awaitsFreeBetChoice: computed(() => state.freeBetSwitchChecked && !currentFreeBet.value),
    showFreeBet: computed(() => known.value.length > 0),
    freeBetOptions: computed<FreeBetOption[]>(() =>
      known.value.map(({ name, freeBetId, amount }) => ({
        label: name,
        value: String(freeBetId),
        freeBetAmount: formatMoney(amount),
      })),
    ),
    selectedFreeBetTermKey: computed(() => {
      // A single known freebet can show its terms before it is chosen; with two or more, the key
      // stays empty until the customer chooses.
      const theOnlyOne = known.value.length === 1 ? known.value[0] : undefined
      return (currentFreeBet.value ?? theOnlyOne)?.promoActionTermsPage ?? ''
    }),
    disabledFreeBetSwitch: computed(() => {
      const isOneUsable = known.value.length > 0 && combiOrFirstSlip.value?.freeBets?.some(({ oddsValid }) => oddsValid)
      // A switch that is on stays enabled even when no freebet is usable, so that it can be turned
      // off.
      return !state.freeBetSwitchChecked && !isOneUsable
    }),
  }
}

/** Stake, limits and possible win. */
export function useMoneyGetters(state: SlipState, conditions: Conditions, runners: RunnerGetters) {
  const { isLoggedIn, balance, isBalanceKnown, sameStakeForSingles } = conditions
  const { combiOrFirstSlip, combinedEntriesInfo, isMultiSinglesMode } = runners
  const freeBets = useFreeBetGetters(state, runners)

  const stakeValue = computed(() => freeBets.currentFreeBet.value?.amount ?? parseStakeValue(state.stakeInputValue))
  const totalOdds = computed(() => combiOrFirstSlip.value?.totalOdds || null)

  const multiSinglesAvailableForBet = computed(() =>
    filterMultiSinglesBets(combinedEntriesInfo.value, sameStakeForSingles.value),
  )
  /** The totals that are shown and the bets that are sent both come from this list. */
  const singleBets = computed(() =>
    (isMultiSinglesMode.value ? multiSinglesAvailableForBet.value : []).map((entry) => ({
      entry,
      stake: sameStakeForSingles.value ? stakeValue.value : getOwnStake(entry.metaInfo),
    })),
  )
  const multiSinglesTotalPrice = computed(() => sum(singleBets.value.map(({ stake }) => stake)))
  // Stakes of 10 at odds 2 and 5 at odds 3 cost 15 and can win 20 + 15 = 35.
  const multiSinglesTotalWin = computed(() => sum(singleBets.value.map(({ stake, entry }) => stake * entry.odds)))

  const range = computed(() => {
    if (!isMultiSinglesMode.value) return combiOrFirstSlip.value ?? { minStake: null, maxStake: null }
    // When singles have their own stakes, the shared stake applies to none of them, so no bet
    // contributes limits here.
    return getCommonRange(sameStakeForSingles.value ? multiSinglesAvailableForBet.value : [])
  })
  // A maximum of 0 becomes null here, whereas the range checks below receive the raw range.
  const maxStake = computed(() => range.value.maxStake || null)
  const hasStake = computed(() => !freeBets.awaitsFreeBetChoice.value)
  const stakeBelowMinimum = computed(() => hasStake.value && isBelowRange(stakeValue.value, range.value))
  const stakeAboveMaximum = computed(() => hasStake.value && isAboveRange(stakeValue.value, range.value))

  return {
    ...freeBets,
    stakeValue,
    minStake: computed(() => range.value.minStake || null),
    maxStake,
    stakeBelowMinimum,
    stakeAboveMaximum,
    stakeIsOutOfRange: computed(() => stakeBelowMinimum.value || stakeAboveMaximum.value),
    notEnoughBalance: computed(() => {
      const price = isMultiSinglesMode.value ? multiSinglesTotalPrice.value : stakeValue.value
      // A price equal to the balance passes: 50 against 50 is enough. With the freebet switch on,
      // the balance is not compared.
      return isBalanceKnown.value && !state.freeBetSwitchChecked && price > balance.value
    }),
    maxAvailableFastBetValue: computed(() => {
      if (isMultiSinglesMode.value && !sameStakeForSingles.value) return 0
      // A shared stake is paid once for each single, so their number goes into the calculation. An
      // empty list, like any other mode, counts as 1.
      const betCount = (isMultiSinglesMode.value && multiSinglesAvailableForBet.value.length) || 1
      return getMaxFastStake(isLoggedIn.value ? balance.value : null, maxStake.value, betCount)
    }),

    totalOdds,
    formattedTotalOdds: computed(() =>
      totalOdds.value && !state.incorrectSyncState ? formatOdds(totalOdds.value) : '-',
    ),
    maxPrize: computed(() => {
      if (!hasStake.value) return 0
      if (isMultiSinglesMode.value) return multiSinglesTotalWin.value
      return getMaxPrize(totalOdds.value, stakeValue.value, freeBets.currentFreeBet.value)
    }),

    multiSinglesAvailableForBet,
    singleBets,
    multiSinglesTotalPrice,
    multiSinglesTotalWin,
  }
}

export type MoneyGetters = ReturnType<typeof useMoneyGetters>
