/*
 * Turns the site's line configuration into the options for building sports, with lookups by sport
 * id for the family name and the timer mode. Missing switches count as off.
 */
import { EventTimerMode, SportTimerMode, type SportLineConfig } from '@/api'
import { SportSegmentId, sportSegmentsById } from '../records/enums'
import type { BuildSportOptions } from '../records/options'
import { SportFamily } from '../records/SportFamily'

export function buildParseSettings(line: Partial<SportLineConfig>): BuildSportOptions {
  // Without sport configuration both lookups come out empty; where a sportId occurs twice, the
  // later entry wins.
  const sports = line.sportConfiguration ?? []
  return {
    useFullProgress: line.eventTimerMode === EventTimerMode.LIVE,
    sportSegmentMapping: line.cybersportV2Enabled
      ? { [SportFamily.ESport]: sportSegmentsById[SportSegmentId.CyberSport] }
      : {},
    sportFamilyMapping: Object.fromEntries(sports.map(({ sportId, config }) => [sportId, config.sportUrlName])),
    sportRepresentationSettings: Object.fromEntries(
      sports.map(({ sportId, config }) => [sportId, { useFullProgress: config.timerMode === SportTimerMode.SECONDS }]),
    ),
    canUseZeroMargin: line.zeroMarginEnabled ?? false,
  }
}
