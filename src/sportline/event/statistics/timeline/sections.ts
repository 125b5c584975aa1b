/*
 * Cuts the sorted goals and cards of a match into one bar per half, plus one for extra time, and
 * joins marks that stand too close on a bar. `getTimelineSections` runs the steps in order: marks
 * are parsed, split with their positions rescaled to the section, then merged. Merging comes after
 * the split, so its distances are per cent of a section and marks of different halves are never
 * joined.
 */
import type { MatchStatistics } from '@/api'
import { ScorePeriod } from '@/sportline/data'
import { roundToTenth } from '../numbers'
import { getTimelineMarks, TimelineMarkType, type TimelineMark } from './marks'

type SectionType = TimelineMarkType.HALF_TIME | TimelineMarkType.FULL_TIME | TimelineMarkType.FULL_EXTRA_TIME

export interface TimelineSection {
  /** The break that ends it. */
  type: SectionType
  marks: TimelineMark[]
}

interface MergeOptions {
  minDistance: number
  minPosition: number
  maxPosition: number
}

/**
 * Extra time is a section of its own only if the scores tell of overtime or penalties. Otherwise
 * marks past 100 belong to no section and disappear, such as a goal of minute 93 at 103.3.
 */
export function splitMarksByTimes(
  marks: readonly TimelineMark[],
  scores: MatchStatistics['scores'],
): TimelineSection[] {
  // Half a match is 50 per cent wide, so doubling the distance from the start stretches it to 100:
  // minute 46 at 51.1 moves to 2.2. Extra time uses the same scale, so minute 105 lands at 33.4
  // and minute 120 at 66.6. The marks are copied, not changed.
  const toSection = (type: SectionType, start: number, isInside: (position: number) => boolean) => ({
    type,
    marks: marks
      .filter(({ position }) => isInside(position))
      .map((mark) => ({ ...mark, position: roundToTenth((mark.position - start) * 2) })),
  })
  const hasExtraTime = scores?.some(({ type }) => type === ScorePeriod.OverTime || type === ScorePeriod.AfterPenalty)
  return [
    toSection(TimelineMarkType.HALF_TIME, 0, (position) => position <= 50),
    toSection(TimelineMarkType.FULL_TIME, 50, (position) => position > 50 && position <= 100),
    ...(hasExtraTime ? [toSection(TimelineMarkType.FULL_EXTRA_TIME, 100, (position) => position > 100)] : []),
  ]
}

/** Joins marks whose minutes would be drawn over each other, and keeps all of them off the ends of their bar. */
export function mergeCloseMarks(
  marks: readonly TimelineMark[],
  { minDistance, minPosition, maxPosition }: MergeOptions,
): TimelineMark[] {
  // Expects `marks` sorted by position, since each is compared with the last merged one only.
  const clamp = (position: number) => Math.min(Math.max(position, minPosition), maxPosition)
  const merged: TimelineMark[] = []
  for (const mark of marks) {
    const current = merged.at(-1)
    if (!current || Math.abs(mark.position - current.position) >= minDistance) {
      merged.push(mark)
      continue
    }
    // Averages the running result with the next mark, so later marks weigh more. Minutes 10, 11
    // and 12 stand at 22.2, 24.4 and 26.6: the first two give 23.3 and time 10.5, the third then
    // gives 25 and 11.25, labelled "11’".
    const time = (current.time + mark.time) / 2
    merged[merged.length - 1] = {
      type: TimelineMarkType.INCIDENTS,
      time,
      label: `${Math.round(time)}’`,
      position: roundToTenth((clamp(current.position) + mark.position) / 2),
      hostIncidents: [...current.hostIncidents, ...mark.hostIncidents],
      guestIncidents: [...current.guestIncidents, ...mark.guestIncidents],
    }
  }
  // Clamped at the end so that distances are measured between the real positions; a goal at 100 is
  // drawn at 98.
  return merged.map((mark) => ({ ...mark, position: clamp(mark.position) }))
}

export function getTimelineSections(record: MatchStatistics): TimelineSection[] {
  return splitMarksByTimes(getTimelineMarks(record), record.scores).map(({ type, marks }) => ({
    type,
    marks: mergeCloseMarks(marks, { minDistance: 5, minPosition: 2, maxPosition: 98 }),
  }))
}
