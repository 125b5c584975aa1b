import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { shallowReadonly, shallowRef } from 'vue'

/** For the `key` of a local date or time, which is then written anew when the customer returns in another time zone. */
export function useTimeZoneOffset() {
  const offset = shallowRef(new Date().getTimezoneOffset())
  const readOffset = () => (offset.value = new Date().getTimezoneOffset())
  // Also on a page that is kept alive out of sight: it is not drawn again when it is shown.
  useEventBusSubscription(AppBusEvent.WINDOW_VISIBILITY_CHANGED, readOffset, true)
  return shallowReadonly(offset)
}
