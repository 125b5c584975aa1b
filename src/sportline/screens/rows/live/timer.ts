import { ServerTime } from '@/core/utils/date'
import { isStaticTimeDirection, ProgressTimeDirection, totalSecondsToPretty } from '@/sportline/data'
import type { DirectiveBinding, ObjectDirective } from 'vue'
import { everySecond } from './everySecond'

export interface ClockReading {
  seconds: number
  /** The server's time at which the clock read so; now, when absent. */
  readAt?: number | undefined
}

type Binding = DirectiveBinding<ClockReading | undefined, string, ProgressTimeDirection>

const running = new WeakMap<Element, { direction: Binding['arg']; end: () => void }>()

function stop(element: Element): void {
  running.get(element)?.end()
  running.delete(element)
}

function start(element: Element, { value, arg: direction }: Binding): void {
  if (!value) return
  const { seconds, readAt = ServerTime.now() } = value
  const step = direction === ProgressTimeDirection.Reversed ? -1 : 1
  const isRunning = !isStaticTimeDirection(direction)

  function write() {
    const passed = isRunning ? Math.max(0, Math.floor(ServerTime.now() / 1000) - Math.floor(readAt / 1000)) : 0
    element.textContent = totalSecondsToPretty(seconds + step * passed)
  }

  write()
  if (isRunning) running.set(element, { direction, end: everySecond(write) })
}

/**
 * A match clock: `v-timer:[direction]="{ seconds, readAt }"` on an empty element. It writes the element's text itself,
 * so nothing is redrawn. It counts from a moment, not by ticks, so a row that is drawn late shows the right time.
 */
export const vTimer: ObjectDirective<Element, ClockReading | undefined, string, ProgressTimeDirection> = {
  beforeMount: start,
  updated(element, binding) {
    const { value, oldValue, arg } = binding
    const isSame = value?.seconds === oldValue?.seconds && value?.readAt === oldValue?.readAt
    if (isSame && running.get(element)?.direction === arg) return
    stop(element)
    start(element, binding)
  },
  beforeUnmount: stop,
}
