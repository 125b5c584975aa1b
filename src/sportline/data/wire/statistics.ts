/*
 * Names the fixed values of match statistics and tells an answer without content from one with
 * data or from a real failure. The checks are independent of each other and accept null or
 * undefined.
 */
import { convertToBaseError } from '@/core/errors'
import { isObject } from '@/core/guards'

/** Who won a match. */
export enum MatchSide {
  Host = 'HOME',
  Guest = 'AWAY',
  Draw = 'DRAW',
}

export enum PlayerCardColor {
  Yellow = 'Yellow',
  Red = 'Red',
  YellowRed = 'Yellow/red',
}

export enum ScorePeriod {
  HalfTime = 'HT',
  FullTime = 'FT',
  OverTime = 'OT',
  StopTime = 'ST',
  AfterPenalty = 'AP',
  Sets = 'Sets',
  Winner = 'Winner',
}

export enum MatchStatusCode {
  MOVED = '60',
  COMPLETED = '100',
  COMPLETED_ON_PENALTY = '120',
}

/** The server's way to say that an event has no statistics; no failure. */
export function isUnknownEventIdError(caught: unknown): boolean {
  // The code is compared as text, whatever type it has.
  return convertToBaseError(caught).code.toString() === 'UNKNOWN_EVENT_ID'
}

/**
 * Plain values do not count as content: { table: {}, id: 3 } is empty, { table: { wins: 0 } } is
 * not. Null becomes {}, which has no members and so is empty.
 */
export function isStatisticsEmpty(statistics: object | null | undefined): boolean {
  return Object.values(statistics ?? {}).every(
    (member: unknown) => !isObject(member) || Object.keys(member).length === 0,
  )
}

interface TopPlayers {
  scorers?: readonly unknown[] | null
  assists?: readonly unknown[] | null
}

export function isTopPlayersEmpty(topPlayers: TopPlayers | null | undefined): boolean {
  // One list with an entry is enough; null, absent and [] count alike.
  return !topPlayers?.scorers?.length && !topPlayers?.assists?.length
}
