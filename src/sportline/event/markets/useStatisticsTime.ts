import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { watch, type WatchSource } from 'vue'

/** Reports how long the statistics were looked at, when they leave the screen or the list goes. */
export function useStatisticsTime(isDisplayed: WatchSource<boolean>): void {
  watch(
    isDisplayed,
    (displayed, _, onEnd) => {
      if (!displayed) return
      const startedAt = Date.now()
      onEnd(() => {
        const timeOnStatisticsSection = Math.ceil((Date.now() - startedAt) / 1000)
        useAnalytics().push(MetrikaGoal.Z_STATISTICS_BUTTON, { statisticsButtonZazoze24: { timeOnStatisticsSection } })
      })
    },
    { immediate: true },
  )
}
