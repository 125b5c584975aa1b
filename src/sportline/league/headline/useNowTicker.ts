import { Timer } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { shallowReadonly, shallowRef } from 'vue'

/** The phone's time, read every `interval` milliseconds while the component is on screen. */
export function useNowTicker(interval = 1000) {
  const now = shallowRef(Date.now())
  let timer = 0

  function start(): void {
    if (interval <= 0) throw new Error('Unexpected update interval')
    now.value = Date.now()
    timer = Timer.setTimeout(start, interval)
  }
  useWhileShown(start, () => Timer.clearTimeout(timer))

  return { now: shallowReadonly(now) }
}
