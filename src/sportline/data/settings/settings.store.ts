/*
 * Turns the line and events blocks of the site configuration into the settings that the sportline
 * reads. Each setting is derived lazily from `line` or `events`, so a newly received configuration
 * reaches its readers without a reload. Plain switches and numbers go through `computed`; lists
 * and records go through `sharedComputed`, which hands back the former object while its content is
 * equal. Larger records are put together by `buildParseSettings` and `buildSegmentsSettings`,
 * which get the raw blocks.
 */
import type { SportEventsConfig, SportLineConfig } from '@/api'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { SportSegmentId } from '../records/enums'
import { allSportFamilies } from '../records/SportFamily'
import { sharedComputed } from '../tree/share'
import { BetlineFlag } from '../wire/enums'
import { buildParseSettings } from './parseSettings'
import { buildSegmentsSettings } from './segmentsSettings'

/**
 * Partial, so a reader must expect a segment without an entry.
 */
type SegmentRepresentationSettings = Partial<Record<SportSegmentId, { streamAspectRatio: number }>>

/**
 * The one place where the line reads the site configuration. Intervals are in milliseconds. Records keep their identity
 * while their values stay: the configuration is reloaded regularly, and every list would be built anew each time.
 */
export const useSportlineSettingsStore = defineStore('sportline-settings', () => {
  // Either block may be absent, so both fall back to an empty object below. Readers can then take
  // a property without a check: switches come out false and numbers take their defaults.
  const siteConfig = useSiteConfigStore()
  const root = useRootStore()
  const line = computed<Partial<SportLineConfig>>(() => siteConfig.sportLineBlock ?? {})
  const events = computed<Partial<SportEventsConfig>>(() => siteConfig.sportEventsBlock ?? {})
  // One computed for each switch. `Boolean` makes a missing key false, so a switch is off until
  // the configuration turns it on.
  const isOn = (key: keyof SportLineConfig) => computed(() => Boolean(line.value[key]))

  // The fallback array is a new one at each evaluation. What needs a lasting identity is therefore
  // derived from it through `sharedComputed`.
  const sportConfiguration = computed(() => line.value.sportConfiguration ?? [])
  // `||` rather than `??`, so that 0 gives 60,000 as well. It also serves as the interval for
  // coming events of the live and cybersport segments, whereas the default segment has a fixed
  // one.
  const sportLinePrematchUpdateInterval = computed(() => events.value.sportLinePrematchUpdateInterval || 60_000)

  // The first two flags are sent whatever the configuration says, and each switch appends one more
  // in this fixed order. With a plain `computed`, every reload would give a new array and wake
  // whatever watches the flags.
  const defaultRestApiFlags = sharedComputed<readonly BetlineFlag[]>(() => [
    BetlineFlag.RegionFullInfo,
    BetlineFlag.UrlNamesV2,
    ...(line.value.cmsMainMarketsUsageEnabled ? [BetlineFlag.UseSportMarketTypesForMainMarkets] : []),
    ...(line.value.runnersCountDisplayEnabled ? [BetlineFlag.UseRunnersCount] : []),
    ...(line.value.doRemoveDuplicateEvents ? [BetlineFlag.NoDuplicate] : []),
  ])

  // Pinia unwraps these, so users read `settings.name` as a plain value. Read it from the store at
  // the time of use: a destructured value is a snapshot and does not follow the next
  // configuration.
  return {
    // The only interval that the server gives in seconds.
    sportLineUpdateInterval: computed(() => (events.value.sportLineUpdateInterval || 10) * 1000),
    sportLinePrematchUpdateInterval,
    isSportFiltersEnabled: computed(() => Boolean(events.value.sportFiltersEnabled)),

    isListMarketsDropDownEnabled: isOn('listMarketsDropdownEnabled'),
    isFilterTransitionFadeEffectEnabled: isOn('filterTransitionFadeEffectEnabled'),
    filterTransitionDuration: sharedComputed(() => ({
      fadeOut: line.value.filterTransitionFadeOutDuration || 200,
      fadeIn: line.value.filterTransitionFadeInDuration || 250,
    })),
    doUseRelativeTimeForSportline: isOn('doUseRelativeTimeForSportline'),
    isMarketGroupsTabsEnabled: isOn('marketGroupsTabsEnabled'),
    isMarketTypesSelectionEnabled: isOn('marketTypesSelectionEnabled'),
    isUsedMoreRunnersCount: isOn('runnersCountDisplayEnabled'),
    isTimeReversedIndicatorAvailable: isOn('timeReversedIndicatorEnabled'),
    isLiveStreamEnabled: isOn('liveStreamEnabled'),
    isBetGeniusWidgetEnabled: isOn('betgeniusWidgetEnabled'),
    isLSportsWidgetEnabled: isOn('lsportsWidgetEnabled'),
    isLiveStreamWidgetFloatingEnabled: isOn('liveStreamWidgetFloatingEnabled'),
    isSportRadarWidgetFloatingEnabled: isOn('sportRadarWidgetFloatingEnabled'),
    sportEventDetailsDatePattern: computed(() => line.value.eventDateFormat ?? ''),
    isTopEventsEnabled: isOn('topEventsEnabled'),
    isTopEventsLogosEnabled: isOn('topEventsLogosEnabled'),
    isPrematchFavoriteEnabled: isOn('prematchFavoriteEnabled'),
    isEventChangeSubscriptionEnabled: isOn('eventChangeSubscriptionEnabled'),
    isZeroMarginEnabled: isOn('zeroMarginEnabled'),
    isSportEventStatisticEnabled: isOn('sportEventStatisticsEnabled'),
    familyFilterResetEnabled: isOn('familyFilterResetEnabled'),
    sportConfiguration,

    isSportradarLiveMatchTrackerEnabled: computed(() =>
      Boolean(siteConfig.widgetsBlock?.sportradarLiveMatchTrackerEnabled),
    ),
    isLeagueStatisticEnabled: computed(() => root.isDevIP),

    sportSegmentRepresentationSettings: sharedComputed<SegmentRepresentationSettings>(() => ({
      [SportSegmentId.CyberSport]: { streamAspectRatio: 9 / 16 },
    })),
    searchRestApiFlags: sharedComputed<readonly BetlineFlag[]>(() => [
      BetlineFlag.RegionFullInfo,
      BetlineFlag.UrlNamesV2,
    ]),
    sportsRestApiFlags: sharedComputed<readonly BetlineFlag[]>(() => [BetlineFlag.UrlNamesV2]),
    defaultRestApiFlags,

    /** The names of sports that a URL of the line may carry. */
    allowedSportFamily: sharedComputed<readonly string[]>(() => [
      ...new Set([...sportConfiguration.value.map(({ config }) => config.sportUrlName), ...allSportFamilies]),
    ]),
    parseSportlineSettings: sharedComputed(() => buildParseSettings(line.value)),
    sportSegmentsSettings: sharedComputed(() =>
      buildSegmentsSettings(line.value, events.value, sportLinePrematchUpdateInterval.value),
    ),
  }
})
