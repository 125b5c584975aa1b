import { Timer } from '@/core/async'
import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { useWhileShown } from '@/core/utils/dom'
import { computed, onScopeDispose, shallowReadonly, shallowRef, watch } from 'vue'

/**
 * Takes a step every `getTimeout()` milliseconds, while somebody can see it and nobody handles the carousel. After a
 * pause the wait begins anew. `pointerListeners` belong on the carousel's element.
 */
export function useAutoplay(getTimeout: () => number, step: () => void, isHeld: () => boolean = () => false) {
  const isShown = shallowRef(false)
  const isWindowVisible = shallowRef(true)
  const isMouseOver = shallowRef(false)

  useWhileShown(
    () => (isShown.value = true),
    () => (isShown.value = isMouseOver.value = false),
  )
  useEventBusSubscription(
    AppBusEvent.WINDOW_VISIBILITY_CHANGED,
    ({ isVisible }) => (isWindowVisible.value = isVisible),
    true,
  )

  const period = computed(() =>
    isShown.value && isWindowVisible.value && !isMouseOver.value && !isHeld() ? getTimeout() : 0,
  )
  let timer = 0
  function restart() {
    Timer.clearInterval(timer)
    if (period.value > 0) timer = Timer.setInterval(step, period.value)
  }
  watch(period, restart, { flush: 'sync' })
  onScopeDispose(() => Timer.clearInterval(timer))

  const pointerListeners = {
    // A finger enters and may never leave, so only a real mouse counts.
    pointerenter: ({ pointerType }: PointerEvent) => (isMouseOver.value = pointerType === 'mouse'),
    pointerleave: () => (isMouseOver.value = false),
  }
  return { restart, isMouseOver: shallowReadonly(isMouseOver), pointerListeners }
}
