import { KickoffPeriod, type SportEventsConfig, type SportLineConfig } from '@/api'
import { RouteName } from '@/core/routing'
import { SportFamily } from '../records/SportFamily'

/** How a segment page loads and shows its events. Intervals are in milliseconds; a maximum of null is no limit. */
export interface SportSegmentSettings {
  isPageEnabled: boolean
  /** The one family that the page shows; its lists are then built by region instead of by sport. */
  sportFamily?: SportFamily
  liveUpdateInterval: number
  /** When only the opened sport or region is refreshed. */
  liveActiveEntityUpdateInterval: number
  isUpdateOnlyActiveEntityEnabled: boolean
  /** A newly opened sport or region is refreshed at once. */
  isUpdateOnlyActiveEntityOnChangeEnabled: boolean
  isComingEnabled: boolean
  comingUpdateInterval: number
  comingKickoffFilter: KickoffPeriod
  maximumLiveToShowCompiledComingBlock: number | null
  maximumEntitiesInCompiledComingBlock: number | null
  maximumComingEventsInEntityInCompiledBlock: number | null
  maximumComingEventsInEntityTab: number | null
}

/** By the route name of the page; any other page takes `default`. */
export type SportSegmentsSettings = Readonly<
  Record<
    'default' | typeof RouteName.SPORTLINE_LIVE_EVENTS | typeof RouteName.SPORTLINE_CYBERSPORT,
    SportSegmentSettings
  > &
    Partial<Record<string, SportSegmentSettings>>
>

const defaultSegment: SportSegmentSettings = Object.freeze({
  isPageEnabled: true,
  liveUpdateInterval: 60_000,
  liveActiveEntityUpdateInterval: 60_000,
  isUpdateOnlyActiveEntityEnabled: false,
  isUpdateOnlyActiveEntityOnChangeEnabled: false,
  isComingEnabled: false,
  comingUpdateInterval: 60_000,
  comingKickoffFilter: KickoffPeriod.THREEHOURS,
  maximumLiveToShowCompiledComingBlock: null,
  maximumEntitiesInCompiledComingBlock: null,
  maximumComingEventsInEntityInCompiledBlock: null,
  maximumComingEventsInEntityTab: null,
})

export function buildSegmentsSettings(
  line: Partial<SportLineConfig>,
  events: Partial<SportEventsConfig>,
  comingUpdateInterval: number,
): SportSegmentsSettings {
  const live: SportSegmentSettings = {
    isPageEnabled: true,
    liveUpdateInterval: events.sportLineLiveUpdateInterval || 60_000,
    liveActiveEntityUpdateInterval: events.activatedSportUpdateInterval || 10_000,
    isUpdateOnlyActiveEntityEnabled: line.onlyActivatedSportUpdateEnabled ?? false,
    isUpdateOnlyActiveEntityOnChangeEnabled: line.onlyActivatedSportUpdateOnChangeEnabled ?? false,
    isComingEnabled: events.comingEventsEnabled ?? false,
    comingUpdateInterval,
    comingKickoffFilter: events.comingEventsKickoffFilter ?? KickoffPeriod.THREEHOURS,
    maximumLiveToShowCompiledComingBlock: 20,
    maximumEntitiesInCompiledComingBlock: 5,
    maximumComingEventsInEntityInCompiledBlock: 3,
    maximumComingEventsInEntityTab: events.comingEventsLimit || 5,
  }
  const cybersport: SportSegmentSettings = {
    ...live,
    isPageEnabled: line.cybersportV2Enabled ?? false,
    sportFamily: SportFamily.ESport,
    isUpdateOnlyActiveEntityEnabled: true,
    isUpdateOnlyActiveEntityOnChangeEnabled: true,
    isComingEnabled: true,
    comingKickoffFilter: KickoffPeriod.ALL,
    maximumLiveToShowCompiledComingBlock: null,
    maximumComingEventsInEntityTab: null,
  }
  return {
    default: defaultSegment,
    [RouteName.SPORTLINE_LIVE_EVENTS]: live,
    [RouteName.SPORTLINE_CYBERSPORT]: cybersport,
  }
}
