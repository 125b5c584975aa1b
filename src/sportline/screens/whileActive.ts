import { useDeactivatedFlag } from '@/core/utils/dom'
import { computed, type ComputedRef } from 'vue'

/**
 * Follows `read` while the page is on screen and holds the last value while it is hidden. A page that is kept alive
 * would otherwise redraw its list with every answer of the line, for nobody.
 */
export function whileActive<Value>(read: () => Value): ComputedRef<Value> {
  const isDeactivated = useDeactivatedFlag()
  let held: { value: Value } | undefined

  return computed(() => {
    if (!isDeactivated.value || !held) held = { value: read() }
    return held.value
  })
}
