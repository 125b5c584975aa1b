/*
 * Puts the statistics page behind its site-config switch; both stores are looked up at call time,
 * so each visit sees the current setting.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useSportlineWidgetsStore } from '@/sportline/data'
import { FramedWidgetPrefetch } from '../FramedWidgetPrefetch'

export default class SportradarStatisticsPrefetch extends FramedWidgetPrefetch {
  protected isEnabled(): boolean {
    return useSiteConfigStore().isSportradarStatisticsEnabled
  }

  protected fetchConfig(): Promise<void> {
    return useSportlineWidgetsStore().fetchSportradarStatisticsConfig()
  }
}
