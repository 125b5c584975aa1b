import { Timer } from '@/core/async'
import { onScopeDispose, shallowReadonly, shallowRef, watch } from 'vue'

const tick = 200
const pause = 1200
const mostLit = 3

/** A light with a tail that runs along the positions, which count from 1, for as long as an answer is awaited. */
export function useWaitingDots(isWaiting: () => boolean, count: () => number) {
  /** The newest first. */
  const lit = shallowRef<readonly number[]>([])
  const isFading = shallowRef(false)
  let timer = 0

  function advance() {
    const next = (lit.value[0] ?? 0) + 1
    isFading.value = next > count()
    if (isFading.value) timer = Timer.setTimeout(() => show([1]), pause)
    else show([next, ...lit.value].slice(0, mostLit))
  }

  function show(positions: readonly number[]) {
    lit.value = positions
    isFading.value = false
    if (isWaiting()) timer = Timer.setTimeout(advance, tick)
  }

  const stop = () => Timer.clearTimeout(timer)
  watch(
    isWaiting,
    () => {
      stop()
      show([])
    },
    { immediate: true },
  )
  onScopeDispose(stop)

  return { lit: shallowReadonly(lit), isFading: shallowReadonly(isFading) }
}
