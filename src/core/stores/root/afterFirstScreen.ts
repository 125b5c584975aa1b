import { requestIdleCallbackSafe } from '@/core/async'
import { watch } from 'vue'
import { useRootStore } from './root.store'

/**
 * Resolves in an idle moment once the first screen stands. Code, questions and timers that merely accompany the
 * application wait for it, so that they take nothing from the start.
 */
export function afterFirstScreen(): Promise<void> {
  const root = useRootStore()
  return new Promise((resolve) => {
    watch(
      () => root.isAppMainContentLoaded,
      (isLoaded) => isLoaded && requestIdleCallbackSafe(() => resolve()),
      { immediate: true },
    )
  })
}
