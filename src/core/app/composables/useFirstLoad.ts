import { noop, Timer } from '@/core/async'
import { onBeforeMount, onBeforeUnmount, shallowReadonly, shallowRef } from 'vue'

const retryDelay = 10_000

/**
 * Loads what a page cannot do without. The first failure goes to the application's error handler, unless it is a silent
 * one; after it the load is repeated silently, for as long as the page is open and until it succeeds.
 */
export function useFirstLoad(load: (silent: boolean) => Promise<unknown>) {
  const isLoaded = shallowRef(false)
  let isOpen = true
  let timer = 0

  async function attempt(silent: boolean) {
    try {
      await load(silent)
      isLoaded.value = true
    } catch (error) {
      if (isOpen) timer = Timer.setTimeout(() => void attempt(true).catch(noop), retryDelay)
      throw error
    }
  }

  onBeforeMount(() => attempt(false))
  onBeforeUnmount(() => {
    isOpen = false
    Timer.clearTimeout(timer)
  })

  return { isLoaded: shallowReadonly(isLoaded) }
}
