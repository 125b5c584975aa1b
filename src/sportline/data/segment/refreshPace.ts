/*
 * Derives from a segment's settings how often its live events are reloaded and for which kickoff
 * period its coming events are requested.
 */
import { dateTimeRangeFromKickoffPeriod, optionalRelativeDateTimeRangeInMinutes } from '../records/dateTimeRangeUtils'
import type { DateTimeRange } from '../records/types'
import type { SportSegmentSettings } from '../settings/segmentsSettings'
import { useSportlineSettingsStore } from '../settings/settings.store'

export function getLiveRefreshInterval(segment: SportSegmentSettings): number {
  const { isUpdateOnlyActiveEntityEnabled, liveActiveEntityUpdateInterval, liveUpdateInterval } = segment
  // An interval of 0 counts as unset, because of `||`, and becomes one minute.
  return (isUpdateOnlyActiveEntityEnabled ? liveActiveEntityUpdateInterval : liveUpdateInterval) || 60_000
}

/** Call it for each request: "now" must move. */
export function getComingPeriod({ comingKickoffFilter }: SportSegmentSettings): DateTimeRange {
  // The setting is read at each call, so a switch takes effect with the next request.
  return useSportlineSettingsStore().doUseRelativeTimeForSportline
    ? optionalRelativeDateTimeRangeInMinutes(comingKickoffFilter)
    : dateTimeRangeFromKickoffPeriod(comingKickoffFilter)
}
