import { Timer } from '@/core/async'
import { onScopeDispose } from 'vue'

/** A timeout that begins anew with every `start` and ends with its component. */
export function useTimeout(callback: () => void) {
  let timer = 0
  const stop = () => Timer.clearTimeout(timer)

  function start(ms: number) {
    stop()
    timer = Timer.setTimeout(callback, ms)
  }

  onScopeDispose(stop)
  return { start, stop }
}

/** An interval that begins anew with every `start` and ends with its component. The first call comes after `ms`. */
export function useInterval(callback: () => void) {
  let timer = 0
  const stop = () => Timer.clearInterval(timer)

  function start(ms: number) {
    stop()
    timer = Timer.setInterval(callback, ms)
  }

  onScopeDispose(stop)
  return { start, stop }
}
