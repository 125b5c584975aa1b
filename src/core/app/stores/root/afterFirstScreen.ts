import { requestIdleCallbackSafe, Timer } from '@/core/async'
import { watch } from 'vue'
import { useRootNavigationStore } from '../navigation/rootNavigation.store'
import { useRootStore } from './root.store'

/** A page whose first data do not come must not keep the rest of the application away. */
const longestWaitForContent = 5_000

function whenContentIsLoaded(): Promise<void> | undefined {
  const { isRouteContentLoading } = useRootNavigationStore()
  const isLoading = () => Object.values(isRouteContentLoading).includes(true)
  if (!isLoading()) return undefined
  return new Promise((resolve) => {
    watch(isLoading, () => resolve(), { once: true })
    Timer.setTimeout(resolve, longestWaitForContent)
  })
}

/**
 * Resolves in an idle moment once the first screen stands, with its prices where it has any. Code, questions and timers
 * that merely accompany the application wait for it, so that they take nothing from the start.
 */
export async function afterFirstScreen(): Promise<void> {
  const root = useRootStore()
  if (!root.isAppMainContentLoaded) {
    await new Promise((resolve) => watch(() => root.isAppMainContentLoaded, resolve, { once: true }))
  }
  await whenContentIsLoaded()
  await new Promise((resolve) => requestIdleCallbackSafe(resolve))
}
