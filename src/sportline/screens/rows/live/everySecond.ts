import { Timer } from '@/core/async'
import { ServerTime } from '@/core/utils/date'

const clock = { listeners: new Set<() => void>(), timeout: 0 }

/** On the full second, so that a clock that reads the time never shows a second twice or skips one. */
function planTick(): void {
  Timer.clearTimeout(clock.timeout)
  clock.timeout = Timer.setTimeout(tick, 1000 - (ServerTime.now() % 1000))
}

function tick(): void {
  planTick()
  for (const listener of clock.listeners) listener()
}

/** One tick a second for all clocks and countdowns on screen. Gives the function that ends the subscription. */
export function everySecond(listener: () => void): () => void {
  if (clock.listeners.size === 0) {
    planTick()
    // Timers sleep while the application is in the background.
    document.addEventListener('visibilitychange', tick)
  }
  clock.listeners.add(listener)

  return () => {
    clock.listeners.delete(listener)
    if (clock.listeners.size > 0) return
    Timer.clearTimeout(clock.timeout)
    document.removeEventListener('visibilitychange', tick)
  }
}
