import { effectScope, getCurrentScope, onMounted, onScopeDispose, watch } from 'vue'
import { useSlipStore } from '../../slip.store'

/**
 * A component that calls it is not redrawn while the sheet is closed, and catches up when it opens. Otherwise every tap
 * on a price would draw the whole slip unseen before the price is marked.
 */
export function useRestWhileClosed() {
  const slip = useSlipStore()
  const component = getCurrentScope()
  // Outside the component's scope, or it would rest with the others and never wake them.
  const alarm = effectScope(true)

  onMounted(() =>
    alarm.run(() =>
      watch(
        () => slip.isHidden && !slip.isLeaveEnterAnimationPlaying,
        (isClosed) => (isClosed ? component?.pause() : component?.resume()),
        { immediate: true, flush: 'sync' },
      ),
    ),
  )
  onScopeDispose(() => alarm.stop())
}
