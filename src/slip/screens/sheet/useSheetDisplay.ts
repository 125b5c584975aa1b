import { onBeforeUnmount, shallowReadonly, shallowRef, watch } from 'vue'
import { SlipDisplayState, type BetSlipClosingType } from '../../enums'
import { useAnimationEnd } from '../useAnimationEnd'

const SLIDE_TIME = 200

interface SheetListeners {
  onShown: () => void
  /** Once for each disappearance; with a type when the customer's gesture caused it. */
  onHidden: (closingType: BetSlipClosingType | undefined) => void
}

/**
 *     HIDDEN → ENTERING → VISIBLE → LEAVING → HIDDEN
 *
 * A sheet that is closed while it rises disappears at once, and one that is opened while it leaves goes on leaving.
 */
export function useSheetDisplay(isHidden: () => boolean, { onShown, onHidden }: SheetListeners) {
  const state = shallowRef(isHidden() ? SlipDisplayState.HIDDEN : SlipDisplayState.VISIBLE)
  let closingType: BetSlipClosingType | undefined

  const { expectEnd, end } = useAnimationEnd(SLIDE_TIME, () => {
    if (state.value === SlipDisplayState.ENTERING) {
      state.value = SlipDisplayState.VISIBLE
      return onShown()
    }
    const type = closingType
    closingType = undefined
    state.value = SlipDisplayState.HIDDEN
    onHidden(type)
  })

  function slide(way: SlipDisplayState.ENTERING | SlipDisplayState.LEAVING) {
    state.value = way
    expectEnd()
  }

  function disappear() {
    state.value = SlipDisplayState.LEAVING
    end()
  }

  function close(type?: BetSlipClosingType) {
    if (state.value === SlipDisplayState.HIDDEN) return
    closingType ??= type
    if (state.value === SlipDisplayState.VISIBLE) slide(SlipDisplayState.LEAVING)
    else if (state.value === SlipDisplayState.ENTERING) disappear()
  }

  watch(isHidden, (isHidden) => {
    if (!isHidden) {
      if (state.value === SlipDisplayState.HIDDEN) slide(SlipDisplayState.ENTERING)
    } else if (state.value === SlipDisplayState.LEAVING) disappear()
    else close()
  })

  // A page without the tab bar takes the sheet away in mid-slide; what waits for the end must not wait for ever.
  onBeforeUnmount(end)

  return { state: shallowReadonly(state), close, endAnimation: end }
}
