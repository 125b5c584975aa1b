import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { RequestOrder, Timer } from '@/core/async'
import { useSessionEnd } from '@/customer/session'
import { onScopeDispose } from 'vue'

const firstDelay = 3_000
const longestDelay = 30_000

/**
 * Loads a promotion again while the server is processing the customer's participation: after 3, 6, 12 and 24 seconds.
 * There is one series at a time, and a failed load ends it.
 */
export function useProcessingReloads(
  isProcessing: (actionUrl: string) => boolean,
  reload: (actionUrl: string) => Promise<void>,
): (actionUrl: string) => void {
  const series = new RequestOrder()
  let timer = 0

  function stop() {
    series.dropAll()
    Timer.clearTimeout(timer)
  }
  useSessionEnd(stop)
  onScopeDispose(stop)

  function plan(actionUrl: string, delay: number) {
    if (delay >= longestDelay || !isProcessing(actionUrl)) return
    const isSameSeries = series.begin()
    async function reloadAndPlan() {
      await reload(actionUrl)
      if (isSameSeries()) plan(actionUrl, 2 * delay)
    }
    timer = Timer.setTimeout(() => void reloadQuietly(reloadAndPlan()), delay)
  }

  return (actionUrl) => {
    stop()
    plan(actionUrl, firstDelay)
  }
}
