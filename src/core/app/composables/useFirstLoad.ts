import { noop, RequestOrder, Timer } from '@/core/async'
import { onScopeDispose, shallowReadonly, shallowRef, watch } from 'vue'

export interface FirstLoadOptions {
  /** The load waits until this is true, and begins anew whenever it turns true again. */
  when?: () => boolean
  /** The first failure does not reach the application's error handler. */
  isFailureDropped?: boolean
}

const pause = 10_000

/**
 * Loads what a page opens with. After a failure it tries again, silently, until a run succeeds or the page closes;
 * meanwhile the page says so, and offers `retry`.
 */
export function useFirstLoad(
  load: (silent: boolean) => Promise<unknown>,
  { when = () => true, isFailureDropped = false }: FirstLoadOptions = {},
) {
  const isLoaded = shallowRef(false)
  const failure = shallowRef<unknown>()
  const rounds = new RequestOrder()
  let timer = 0

  function stop() {
    rounds.dropAll()
    failure.value = undefined
    Timer.clearTimeout(timer)
  }

  async function run(silent: boolean) {
    const isSameRound = rounds.begin()
    try {
      await load(silent)
      if (!isSameRound()) return
      isLoaded.value = true
      failure.value = undefined
    } catch (error) {
      if (isSameRound()) {
        failure.value = error
        timer = Timer.setTimeout(() => void run(true).catch(noop), pause)
      }
      if (!isFailureDropped) throw error
    }
  }

  function retry(): Promise<void> {
    stop()
    return run(false)
  }

  watch(when, (isDue) => (isDue ? run(false) : stop()), { immediate: true })
  onScopeDispose(stop)

  return { isLoaded: shallowReadonly(isLoaded), failure: shallowReadonly(failure), retry }
}
