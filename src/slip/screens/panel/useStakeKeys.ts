import { useTimeout } from '@/core/utils/dom'
import { computed, onBeforeUnmount, shallowReadonly, shallowRef, watch } from 'vue'
import { SlipKeyboardAction, type SlipKeyboardInput } from '../../rules/stakeText'
import { useSlipStore } from '../../slip.store'
import { useHardwareKeys } from '../stake/useHardwareKeys'

/** Edits the summary's stake by the keys of either keyboard, and holds its error back until the typing has paused. */
export function useStakeKeys(isCovered: () => boolean) {
  const slip = useSlipStore()

  const readyToDisplayInputErrors = shallowRef(true)
  const errorDelay = useTimeout(() => (readyToDisplayInputErrors.value = true))
  function holdErrorsBack() {
    readyToDisplayInputErrors.value = false
    errorDelay.start(slip.stakeInputValidationTimeout)
  }

  function focus() {
    holdErrorsBack()
    slip.summaryInputFocus()
  }

  function blur() {
    readyToDisplayInputErrors.value = true
    if (slip.summaryInputFocused) slip.summaryInputBlur()
  }

  function clear() {
    holdErrorsBack()
    slip.clearStakeValue()
  }

  function type(input: SlipKeyboardInput) {
    const removeCurrentValue = input.action !== SlipKeyboardAction.BACKSPACE && slip.stakeValueIsPredefined
    slip.handleStakeInput({ ...input, removeCurrentValue })
    holdErrorsBack()
  }

  /** No key may change a stake that the customer cannot see. */
  const isFieldInSight = computed(() => {
    const hasOwnStakes = slip.isMultiSinglesMode && !slip.sameStakeForSingles
    const isWrongMode = !slip.isBetModeMatchesSlipTypes && !slip.isSyncInProgress
    return !isCovered() && !hasOwnStakes && !isWrongMode && !slip.freeBetSwitchChecked
  })
  watch(isFieldInSight, (isInSight) => isInSight || blur())
  // The settings and the other tab take the summary off the screen.
  onBeforeUnmount(blur)

  useHardwareKeys((input) => {
    if (slip.summaryInputFocused && isFieldInSight.value) type(input)
  })

  return { readyToDisplayInputErrors: shallowReadonly(readyToDisplayInputErrors), focus, blur, clear, type }
}
