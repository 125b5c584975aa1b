import { AppBusEvent, useEventsBus } from '@/core/bus'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** For the `key` of a local date or time, which is then written anew when the customer returns in another time zone. */
export const useTimeZoneStore = defineStore('time-zone', () => {
  const readOffset = () => new Date().getTimezoneOffset()
  const offset = shallowRef(readOffset())
  useEventsBus().on(AppBusEvent.WINDOW_VISIBILITY_CHANGED, () => (offset.value = readOffset()))

  return { offset }
})
