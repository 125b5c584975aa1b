import { noop, Timer } from '@/core/async'
import { onScopeDispose, watch } from 'vue'

export interface FirstLoadOptions {
  /** The load waits until this is true, and begins anew whenever it turns true again. */
  when?: () => boolean
  /** The first failure does not reach the application's error handler. */
  isFailureDropped?: boolean
}

const pause = 10_000

/** Loads what a page opens with. After a failure it tries again, silently, until a run succeeds or the page closes. */
export function useFirstLoad(
  load: (silent: boolean) => Promise<unknown>,
  { when = () => true, isFailureDropped = false }: FirstLoadOptions = {},
): void {
  let timer = 0
  let round = 0

  function stop() {
    round += 1
    Timer.clearTimeout(timer)
  }

  async function run(silent: boolean) {
    const ownRound = round
    try {
      await load(silent)
    } catch (error) {
      if (ownRound === round) timer = Timer.setTimeout(() => void run(true).catch(noop), pause)
      if (!isFailureDropped) throw error
    }
  }

  watch(when, (isDue) => (isDue ? run(false) : stop()), { immediate: true })
  onScopeDispose(stop)
}
