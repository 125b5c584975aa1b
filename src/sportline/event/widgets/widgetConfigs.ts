/*
 * Hands the settings of the event page's widgets down the component tree. `provideWidgetConfigs`
 * must run during a component's setup, as `provide` requires; descendants then inject by the keys
 * of the enum. What they get are functions, not values, so each call reads the store as it is at
 * that moment.
 */
import { useSportEventsDetailsModule, useSportlineSettingsStore, useSportlineWidgetsStore } from '@/sportline/data'
import { provide } from 'vue'

export enum SportlineWidgetInjectionKey {
  GetSportradarLiveMatchTrackerConfig = 'getSportradarLiveMatchTrackerConfig',
  GetLSportsWidgetConfig = 'getLSportsWidgetConfig',
  GetBetgeniusWidgetConfig = 'getBetgeniusWidgetConfig',
  GetStreamWidgetConfig = 'getStreamWidgetConfig',
  GetSportSegmentRepresentationSetting = 'getSportSegmentRepresentationSetting',
  IsActiveWidgetSport = 'isActiveWidgetSport',
}

/**
 * The configuration types are taken from the store itself, so a change there shows up as a type
 * error in the code that builds the frame parameters.
 */
type WidgetsStore = ReturnType<typeof useSportlineWidgetsStore>
export type TrackerConfig = WidgetsStore['sportradarLiveMatchTrackerConfigFinal']
export type LSportsConfig = WidgetsStore['lsportsConfigFinal']
export type BetgeniusConfig = WidgetsStore['betgeniusConfigFinal']

/** Of the stream and of every outside widget. */
export interface SportEventDetailsWidgetProps {
  /** The frame is pinned to a corner while its place is scrolled away. */
  isFloatingModeEnabled?: boolean
  /** Its slide is the one shown. */
  isActive?: boolean
}

export function provideWidgetConfigs(): void {
  const Key = SportlineWidgetInjectionKey
  const widgets = useSportlineWidgetsStore()
  const settings = useSportlineSettingsStore()
  const { getters } = useSportEventsDetailsModule()

  // Providing the value itself would freeze it at what it was during setup.
  provide(Key.GetSportradarLiveMatchTrackerConfig, () => widgets.sportradarLiveMatchTrackerConfigFinal)
  provide(Key.GetLSportsWidgetConfig, () => widgets.lsportsConfigFinal)
  provide(Key.GetBetgeniusWidgetConfig, () => widgets.betgeniusConfigFinal)
  provide(Key.GetStreamWidgetConfig, () => getters.sportEventWidgetConfig)
  // Already a function that takes its own arguments, so it is passed on without a wrapper.
  provide(Key.IsActiveWidgetSport, widgets.isActiveLSportWidgetSport)
  provide(Key.GetSportSegmentRepresentationSetting, () => {
    // Without an event, a segment or a setting for that segment, the answer is `null`, never
    // `undefined`.
    const segment = getters.sportEventDetails?.sport.segment
    return (segment && settings.sportSegmentRepresentationSettings[segment.id]) ?? null
  })
}
