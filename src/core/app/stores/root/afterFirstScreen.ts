import { requestIdleCallbackSafe } from '@/core/async'
import { watch } from 'vue'
import { useRootStore } from './root.store'

/**
 * Resolves in an idle moment once the first screen stands. Code, questions and timers that merely accompany the
 * application wait for it, so that they take nothing from the start.
 */
export async function afterFirstScreen(): Promise<void> {
  const root = useRootStore()
  if (!root.isAppMainContentLoaded) {
    await new Promise((resolve) => watch(() => root.isAppMainContentLoaded, resolve, { once: true }))
  }
  await new Promise((resolve) => requestIdleCallbackSafe(resolve))
}
