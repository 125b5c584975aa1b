/*
 * Turns the goals, cards, substitutions and period scores of a match record into marks, placed by
 * per cent of the regular playing time. Goals, cards and substitutions go through `parseSafely`
 * into `toIncidentMark`, which gives a mark with one incident, or `undefined` for a record it
 * cannot place; period scores become breaks without incidents. The two list builders drop the
 * `undefined` results, join the rest and sort by position. Marks at the same position keep the
 * order in which the lists were joined, so that order is part of the result.
 */
import type { MatchCard, MatchGoal, MatchScore, MatchStatistics, MatchStatisticsPlayer, MatchSubstitution } from '@/api'
import { logger } from '@/core/logging'
import { CompetitorSide, matchDurationMinutes, PlayerCardColor, ScorePeriod, SportFamily } from '@/sportline/data'
import { getPercentage } from '../numbers'

export enum TimelineMarkType {
  HALF_TIME = 1,
  FULL_TIME,
  HALF_EXTRA_TIME,
  FULL_EXTRA_TIME,
  PENALTY_SHOOTOUT,
  INCIDENTS,
}

/**
 * Numbering from 1 keeps every member truthy; `toIncidentMark` tests `!type` to find an unknown
 * type, and a member of value 0 would be dropped with it.
 */
export enum TimelineIncidentType {
  GOAL = 1,
  OWN_GOAL,
  DISABLED_GOAL,
  CARD_YELLOW,
  CARD_RED,
  SUBSTITUTION,
}

/**
 * Starts at 1 for the same reason: `toIncidentMark` rejects a falsy competitor type.
 */
export enum TimelineCompetitorType {
  HOST = 1,
  GUEST,
}

export enum MatchGoalType {
  HEADER = 'Header',
  PENALTY = 'Penalty',
  OWN_GOAL = 'Own goal',
  EMPTY = '0',
}

export interface TimelinePlayer {
  name: string
  nameShort: string
}

export interface TimelineIncident {
  type: TimelineIncidentType
  position: number
  competitorType: TimelineCompetitorType
  time: number
  label: string
  /** Also the one who scored or was booked. */
  incomingPlayer: TimelinePlayer
  /**
   * Set for substitutions; goals and cards pass `outgoing: null` and end up with `undefined`.
   */
  outgoingPlayer: TimelinePlayer | undefined
}

export interface TimelineMark {
  type: TimelineMarkType
  /** In per cent of the regular playing time; within a section of the timeline, of that section. */
  position: number
  /** The minute; of a break, the score. */
  label: string
  time: number
  hostIncidents: TimelineIncident[]
  guestIncidents: TimelineIncident[]
}

/**
 * A team that is neither side finds no entry here, and its record then yields no mark.
 */
const competitorTypes = new Map<string | null, TimelineCompetitorType>([
  [CompetitorSide.Host, TimelineCompetitorType.HOST],
  [CompetitorSide.Guest, TimelineCompetitorType.GUEST],
])
/**
 * A second yellow that sends a player off counts as a red card. Other colours find no entry, so
 * such a card is left out without an error being logged.
 */
const cardTypes = new Map<string | null, TimelineIncidentType>([
  [PlayerCardColor.Yellow, TimelineIncidentType.CARD_YELLOW],
  [PlayerCardColor.Red, TimelineIncidentType.CARD_RED],
  [PlayerCardColor.YellowRed, TimelineIncidentType.CARD_RED],
])

/**
 * The result passes 100 in extra time: with a duration of 90, minute 45 gives 50 and minute 105
 * gives 116.7. A sport without a known duration gives `undefined`.
 */
export function getTimelinePosition(sportFamily: string, minute: number): number | undefined {
  const duration = matchDurationMinutes[sportFamily]
  return duration && getPercentage(minute, duration)
}

function toPlayer(player: MatchStatisticsPlayer | null): TimelinePlayer {
  return { name: player?.playerName ?? '', nameShort: player?.playerShortName ?? '' }
}

/**
 * Shared by the three incident parsers, which bring their records into the shape of a substitution
 * first. Unreadable values end in `undefined`; a record that is itself null throws, which
 * `parseSafely` catches.
 */
function toIncidentMark(
  type: TimelineIncidentType | undefined,
  { time: timeText, team, incoming, outgoing }: MatchSubstitution,
  sportFamily: string,
): TimelineMark | undefined {
  // Added time is written "45+2", and stands at the end of its half.
  const time = Number.parseInt(timeText || '', 10)
  const position = getTimelinePosition(sportFamily, time)
  const competitorType = competitorTypes.get(team)
  // `position` is compared with `undefined` rather than tested for truth, because 0 is a valid
  // place at the very start.
  if (!type || !competitorType || Number.isNaN(time) || position === undefined) return undefined

  // Copied into both the incident and its mark. Later scaling and merging replace the mark's
  // position only, so the incident keeps its place in the whole match, and its label keeps the
  // original text, such as "45+2’".
  const place = { position, time, label: `${timeText}’` }
  const players = { incomingPlayer: toPlayer(incoming), outgoingPlayer: outgoing ? toPlayer(outgoing) : undefined }
  const incident = { type, competitorType, ...place, ...players }
  const isHost = competitorType === TimelineCompetitorType.HOST
  return {
    type: TimelineMarkType.INCIDENTS,
    ...place,
    hostIncidents: isHost ? [incident] : [],
    guestIncidents: isHost ? [] : [incident],
  }
}

/** A record that cannot be read costs its own mark only. */
function parseSafely(kind: string, parse: () => TimelineMark | undefined): TimelineMark | undefined {
  try {
    return parse()
  } catch (error) {
    logger.error(`Couldn't parse match timeline ${kind} mark: ${String(error)}`)
    return undefined
  }
}

/**
 * The card is read inside the callback, not before it, so that a null card throws where
 * `parseSafely` can catch it. The goal and substitution parsers do the same.
 */
export function parseCardMark(card: MatchCard, sportFamily: string): TimelineMark | undefined {
  return parseSafely('card', () =>
    toIncidentMark(cardTypes.get(card.color), { ...card, incoming: card.playerDto, outgoing: null }, sportFamily),
  )
}

/**
 * `disabled` is checked first, so a disallowed own goal is shown as disabled. Types other than
 * "Own goal", headers and penalties included, count as plain goals.
 */
function getGoalType({ disabled, type }: MatchGoal): TimelineIncidentType {
  if (disabled) return TimelineIncidentType.DISABLED_GOAL
  return type === MatchGoalType.OWN_GOAL ? TimelineIncidentType.OWN_GOAL : TimelineIncidentType.GOAL
}

export function parseGoalMark(goal: MatchGoal, sportFamily: string): TimelineMark | undefined {
  return parseSafely('goal', () =>
    toIncidentMark(getGoalType(goal), { ...goal, incoming: goal.playerDto, outgoing: null }, sportFamily),
  )
}

export function parseSubstitutionMark(substitution: MatchSubstitution, sportFamily: string): TimelineMark | undefined {
  return parseSafely('substitution', () => toIncidentMark(TimelineIncidentType.SUBSTITUTION, substitution, sportFamily))
}

/**
 * One score can give no mark, one or two. A sport of unknown duration counts as 0 minutes, which
 * affects the times, while the positions still come out in playing order.
 */
export function parseScoreBreakMarks({ type, value }: MatchScore, sportFamily: string): TimelineMark[] {
  const duration = matchDurationMinutes[sportFamily] ?? 0
  // The default label applies only when the argument is left out or `undefined`; an explicit empty
  // string stays empty.
  const toBreak = (type: TimelineMarkType, position: number, time: number, label = value ?? ''): TimelineMark => ({
    type,
    position,
    time,
    label,
    hostIncidents: [],
    guestIncidents: [],
  })
  // For 90 minutes this gives 116.7 after 15 extra minutes and 133.3 after 30. The fallback of 115
  // and 130 still sorts after full time and before the shoot-out at 200.
  const inExtraTime = (minutes: number) => getTimelinePosition(sportFamily, duration + minutes) ?? 100 + minutes

  switch (type) {
    case ScorePeriod.HalfTime:
      return [toBreak(TimelineMarkType.HALF_TIME, 50, duration / 2)]
    case ScorePeriod.FullTime:
      return [toBreak(TimelineMarkType.FULL_TIME, 100, duration)]
    // The overtime score is known for its end alone, so the mark in the middle gets an empty
    // label.
    case ScorePeriod.OverTime:
      return [
        toBreak(TimelineMarkType.HALF_EXTRA_TIME, inExtraTime(15), duration + 15, ''),
        toBreak(TimelineMarkType.FULL_EXTRA_TIME, inExtraTime(30), duration + 30),
      ]
    case ScorePeriod.AfterPenalty:
      return [toBreak(TimelineMarkType.PENALTY_SHOOTOUT, 200, 2 * duration)]
    default:
      return []
  }
}

const byPosition = (one: TimelineMark, other: TimelineMark) => one.position - other.position

/** The cards and goals of a football match, in order. */
export function getTimelineMarks({ cards, goals }: MatchStatistics): TimelineMark[] {
  return [
    ...(cards ?? []).flatMap((card) => parseCardMark(card, SportFamily.Soccer) ?? []),
    ...(goals ?? []).flatMap((goal) => parseGoalMark(goal, SportFamily.Soccer) ?? []),
  ].sort(byPosition)
}

/** The same with substitutions and breaks; what happened in the last minute of a half stands before its break. */
export function getIncidentsListMarks(record: MatchStatistics): TimelineMark[] {
  // Built apart from the incidents because the filter below has to search the whole list of
  // breaks.
  const breaks = (record.scores ?? []).flatMap((score) => parseScoreBreakMarks(score, SportFamily.Soccer))
  // Breaks are joined last: a goal at "45+2" and half-time both stand at 50, and the stable sort
  // then leaves the goal first. Of several breaks of one type the first is kept, found by object
  // identity, since each mark is a new object.
  return [
    ...getTimelineMarks(record),
    ...(record.substitutions ?? []).flatMap((change) => parseSubstitutionMark(change, SportFamily.Soccer) ?? []),
    ...breaks.filter((mark) => mark === breaks.find(({ type }) => type === mark.type)),
  ].sort(byPosition)
}
