import { Timer } from '@/core/async'
import { computed, onScopeDispose, shallowRef, type ComputedRef } from 'vue'

/**
 * Follows a value, but stands still from the press of a tap to its click. For what gives way when a field loses the
 * focus: it would move the tapped control from under the finger, and the browser would drop the click.
 */
export function useBetweenTaps<Value>(source: () => Value): ComputedRef<Value> {
  const isTapUnderWay = shallowRef(false)
  const press = () => void (isTapUnderWay.value = true)
  // The click comes right behind it.
  const release = () => void Timer.setTimeout(() => (isTapUnderWay.value = false), 0)

  document.addEventListener('mousedown', press, true)
  document.addEventListener('mouseup', release, true)
  onScopeDispose(() => {
    document.removeEventListener('mousedown', press, true)
    document.removeEventListener('mouseup', release, true)
  })

  return computed((held) => (isTapUnderWay.value && held !== undefined ? held : source()))
}
