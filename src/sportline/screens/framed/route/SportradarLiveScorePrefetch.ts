/*
 * Puts the live score page behind its site-config switch; the inherited prefetch asks for the
 * configuration once the switch is found on.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useSportlineWidgetsStore } from '@/sportline/data'
import { FramedWidgetPrefetch } from '../FramedWidgetPrefetch'

export default class SportradarLiveScorePrefetch extends FramedWidgetPrefetch {
  protected isEnabled(): boolean {
    return useSiteConfigStore().isSportradarLiveScoreEnabled
  }

  protected fetchConfig(): Promise<void> {
    return useSportlineWidgetsStore().fetchSportradarLiveScoreConfig()
  }
}
