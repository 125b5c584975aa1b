/*
 * Holds the text of the summary's stake field and whether the slip or the customer set it. Every
 * change passes through one setter, which keeps text, origin and chosen fast bet in step. Stakes
 * set by the slip can be fitted to the limits at any time; typed ones only once the field has lost
 * focus.
 */
import { clampStake } from '../rules/money'
import { applySlipKeyboardAction, type SlipKeyboardInput } from '../rules/stakeText'
import type { SlipContext } from './context'

/** The stake field of the summary: the stake of a combined bet, or the one stake of all singles. */
export function useStakes({ state, getters }: SlipContext) {
  function setText(text: string, { isPredefined }: { isPredefined: boolean }) {
    state.stakeInputValue = text
    state.stakeValueIsPredefined = isPredefined
    state.selectedFastMoneyValue = null
  }

  const preset = (stake: number) => setText(String(stake), { isPredefined: true })
  const summaryInputChange = (text: string) => setText(text, { isPredefined: false })

  function safeSetStakeValue(value: number, minValue?: number | null) {
    // With || a minimum of 0 falls back to the general minimum, just as null does.
    preset(clampStake(value, { minStake: minValue || getters.minStake, maxStake: getters.maxStake }))
  }

  /** After the server has named the limits. A number that is being typed is left alone. */
  function fitStakeToLimits() {
    if (state.summaryInputFocused && !state.stakeValueIsPredefined) return
    // A stake of 0 gives way to the standard amount, and without one 0 goes to the clamp.
    safeSetStakeValue(getters.stakeValue || getters.standardBetAmount || 0, getters.combiOrFirstSlip?.minStake)
  }

  function summaryInputFocus() {
    state.summaryInputFocused = true
    // Stays marked as predefined while empty, so new limits may still fill it before the customer
    // types.
    if (state.stakeValueIsPredefined) setText('', { isPredefined: true })
  }

  function summaryInputBlur() {
    state.summaryInputFocused = false
    if (state.stakeInputValue === '') preset(0)
  }

  function selectFastBet(amount: number) {
    preset(amount)
    // Must follow the preset, which resets the chosen fast bet to null.
    state.selectedFastMoneyValue = amount
  }

  return {
    preset,
    safeSetStakeValue,
    fitStakeToLimits,
    // Below the minimum the stake rises to it, otherwise it becomes the maximum; if that limit is
    // null or undefined, the stake stays.
    fixStakeRange: () =>
      preset((getters.stakeBelowMinimum ? getters.minStake : getters.maxStake) ?? getters.stakeValue),
    actions: {
      summaryInputFocus,
      summaryInputBlur,
      summaryInputChange,
      selectFastBet,
      clearStakeValue: () => summaryInputChange(''),
      handleStakeInput: (input: SlipKeyboardInput) =>
        summaryInputChange(applySlipKeyboardAction(state.stakeInputValue, input)),
    },
  }
}

export type Stakes = ReturnType<typeof useStakes>
