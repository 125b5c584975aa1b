import {
  getBetgeniusWidgetConfiguration,
  getLSportsWidgetConfiguration,
  getSportradarLiveMatchTrackerConfiguration,
  getSportradarLiveScoreConfiguration,
  getSportradarStatisticsConfiguration,
} from '@/api'
import { getApiClient } from '@/api/client'
import { isSafeApiAddress } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { logger } from '@/core/logging'
import { defineStore } from 'pinia'
import { computed, shallowRef, type ComputedRef } from 'vue'

const betgeniusLocales: readonly { locale: string; default?: boolean }[] = [
  { locale: 'en-gb', default: true },
  { locale: 'ru-ru' },
  { locale: 'it-it' },
]

/** These URLs end up in frames and scripts. One that is neither encrypted nor the application's own counts as not set. */
function safeOrNone(url: string | null | undefined): string | undefined {
  return url && isSafeApiAddress(url) ? url : undefined
}

/** Loaded once; after a failure it stays empty, and the next fetch tries again. */
function useWidgetConfig<Config extends { productionUrl: string | null }>(
  subject: string,
  request: () => Promise<Config>,
) {
  const siteConfig = useSiteConfigStore()
  const held = shallowRef<Config>()

  async function fetch(): Promise<void> {
    if (held.value) return
    try {
      held.value = await request()
    } catch (error) {
      logger.error(`An error occurred while updating ${subject}`, error)
    }
  }

  const config = computed(() => {
    if (!held.value) return null
    const { productionUrl, ...rest }: Config = held.value
    return {
      ...rest,
      productionUrl: safeOrNone(productionUrl),
      iframeUrl: safeOrNone(siteConfig.widgetsBlock?.iframeUrl),
    }
  })
  return { config, fetch }
}

/** The settings of the outside providers' widgets, each with the URL of the page that hosts them in a frame. */
export const useSportlineWidgetsStore = defineStore('sportline-widgets', () => {
  const input = { options: {} }
  const tracker = useWidgetConfig('Sportradar Live Match Tracker data', () =>
    getSportradarLiveMatchTrackerConfiguration(
      getApiClient(),
      ({ queries }) => queries.configContent.getSportRadarWidgetConfiguration,
      input,
    ),
  )
  const statistics = useWidgetConfig('Sportradar Statistics data', () =>
    getSportradarStatisticsConfiguration(
      getApiClient(),
      ({ queries }) => queries.configContent.getSportRadarStatisticsConfiguration,
      input,
    ),
  )
  const liveScore = useWidgetConfig('Sportradar Live Score data', () =>
    getSportradarLiveScoreConfiguration(
      getApiClient(),
      ({ queries }) => queries.configContent.getSportRadarLiveScoreConfiguration,
      input,
    ),
  )
  const lsports = useWidgetConfig('LSportsConfig data', () =>
    getLSportsWidgetConfiguration(
      getApiClient(),
      ({ queries }) => queries.configContent.getLSportsWidgetConfiguration,
      input,
    ),
  )
  const betgenius = useWidgetConfig('Betgenius config', () =>
    getBetgeniusWidgetConfiguration(
      getApiClient(),
      ({ queries }) => queries.configContent.getBetgeniusWidgetConfiguration,
      input,
    ),
  )

  // No slip of the pen: the Betgenius widget is loaded from the URL of the LSports configuration.
  const betgeniusConfigFinal = computed(
    () =>
      betgenius.config.value && {
        ...betgenius.config.value,
        productionUrl: lsports.config.value?.productionUrl,
        widgetLocales: betgeniusLocales,
      },
  )

  const activeLSportsSports = new Map<string, ComputedRef<boolean>>()

  /** Takes the family in lower case. */
  function isActiveLSportWidgetSport(family: string): ComputedRef<boolean> {
    const isActive =
      activeLSportsSports.get(family) ??
      computed(() => lsports.config.value?.activeSports?.some((sport) => sport.toLowerCase() === family) ?? false)
    activeLSportsSports.set(family, isActive)
    return isActive
  }

  /** What the event page needs. Like the other fetches it never fails. */
  async function fetchSportlineConfigs(): Promise<void> {
    await Promise.all([tracker.fetch(), lsports.fetch(), betgenius.fetch()])
  }

  return {
    sportradarLiveMatchTrackerConfigFinal: tracker.config,
    sportradarStatisticsConfigFinal: statistics.config,
    sportradarLiveScoreFrameConfigFinal: liveScore.config,
    lsportsConfigFinal: lsports.config,
    betgeniusConfigFinal,
    fetchSportlineConfigs,
    fetchSportradarStatisticsConfig: statistics.fetch,
    fetchSportradarLiveScoreConfig: liveScore.fetch,
    isActiveLSportWidgetSport,
  }
})
