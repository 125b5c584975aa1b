import { RequestOrder } from '@/core/async'
import { shallowReadonly, shallowRef, watch } from 'vue'

export interface FirstLoadOptions {
  /** The load waits until this is true, and begins anew whenever it turns true again. */
  when?: () => boolean
  /** A failure does not reach the application's error handler. */
  isFailureDropped?: boolean
}

/** Loads what a page opens with. After a failure the page says so, and offers `retry`. */
export function useFirstLoad(
  load: () => Promise<unknown>,
  { when = () => true, isFailureDropped = false }: FirstLoadOptions = {},
) {
  const isLoaded = shallowRef(false)
  const failure = shallowRef<unknown>()
  const rounds = new RequestOrder()

  function stop() {
    rounds.dropAll()
    failure.value = undefined
  }

  async function retry(): Promise<void> {
    stop()
    const isSameRound = rounds.begin()
    try {
      await load()
      if (isSameRound()) isLoaded.value = true
    } catch (error) {
      if (isSameRound()) failure.value = error
      if (!isFailureDropped) throw error
    }
  }

  watch(when, (isDue) => (isDue ? retry() : stop()), { immediate: true })

  return { isLoaded: shallowReadonly(isLoaded), failure: shallowReadonly(failure), retry }
}
