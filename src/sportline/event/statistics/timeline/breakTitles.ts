/*
 * Gives each kind of break the translation key of its title; the record is keyed by `BreakType`,
 * so a break added to `TimelineMarkType` without a title fails to compile.
 */
import { TimelineMarkType } from './marks'

type BreakType = Exclude<TimelineMarkType, TimelineMarkType.INCIDENTS>

export const breakTitleKeys: Readonly<Record<BreakType, string>> = {
  [TimelineMarkType.HALF_TIME]: 'DUV2_MATCH_STATISTIC_HALF_TIME',
  [TimelineMarkType.FULL_TIME]: 'DUV2_MATCH_STATISTIC_FULL_TIME',
  [TimelineMarkType.HALF_EXTRA_TIME]: 'DUV2_MATCH_STATISTIC_HALF_EXTRA_TIME',
  [TimelineMarkType.FULL_EXTRA_TIME]: 'DUV2_MATCH_STATISTIC_FULL_EXTRA_TIME',
  [TimelineMarkType.PENALTY_SHOOTOUT]: 'DUV2_MATCH_STATISTIC_PENALTY_SHOOTOUT',
}
