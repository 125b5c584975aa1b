import { Timer } from '@/core/async'
import { onScopeDispose, shallowReadonly, shallowRef, watch, type WatchSource } from 'vue'

const shownFor = 3000

/**
 * Says for three seconds that a price has risen or fallen; both, when it did both. The marks are state for a class
 * binding: a class set on the element by hand would be lost when the button is selected.
 */
export function usePriceMove(priceText: WatchSource<string>) {
  const hasRisen = shallowRef(false)
  const hasFallen = shallowRef(false)
  let removal = 0

  watch(priceText, (now, before) => {
    // No number when either side is the "--" of an empty place.
    const change = Number(now) - Number(before)
    if (!change) return
    if (change > 0) hasRisen.value = true
    else hasFallen.value = true

    Timer.clearTimeout(removal)
    removal = Timer.setTimeout(() => {
      hasRisen.value = false
      hasFallen.value = false
    }, shownFor)
  })
  onScopeDispose(() => Timer.clearTimeout(removal))

  return { hasRisen: shallowReadonly(hasRisen), hasFallen: shallowReadonly(hasFallen) }
}
