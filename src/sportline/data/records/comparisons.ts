/*
 * Compares records by chosen members instead of by object identity, so that two separately built
 * copies of one sport, region or league count as unchanged. When a side is missing, the two
 * equality tests answer false and the three change tests answer true, even if both sides are
 * missing.
 */
import { isString } from '@/core/guards'
import type { League, Region, Sport } from './types'

type Maybe<Value> = Value | null | undefined

/** Without regard to case. A sport is found by its URL name and by the server's family. */
export function isSportFamilyEquals(sport: Maybe<Sport | string>, family: Maybe<string>): boolean {
  if (!sport || !family) return false
  const names = isString(sport) ? [sport] : [sport.navigationParameters.urlName, sport.representation.family]
  return names.some((name) => name.toLowerCase() === family.toLowerCase())
}

/**
 * Unlike the family, an id has to match in case.
 */
export function isSportIdEquals(sport: Maybe<Sport | string>, id: Maybe<string>): boolean {
  if (!sport || !id) return false
  return (isString(sport) ? sport : sport.id) === id
}

/**
 * Compares with `!==`: a nested object counts as different unless both sides hold the same
 * reference.
 */
export function differIn<Value>(a: Value, b: Value, members: readonly (keyof Value)[]): boolean {
  return members.some((member) => a[member] !== b[member])
}

/**
 * A new icon or weight alone is not a change here.
 */
export function isSportChanged(held: Maybe<Sport>, next: Maybe<Sport>): boolean {
  if (!held || !next) return true
  return (
    differIn(held, next, ['id', 'name']) ||
    held.segment.id !== next.segment.id ||
    held.representation.family !== next.representation.family ||
    held.navigationParameters.urlName !== next.navigationParameters.urlName
  )
}

export function isRegionChanged(held: Maybe<Region>, next: Maybe<Region>): boolean {
  return !held || !next || differIn(held, next, ['id', 'name', 'regionFamily'])
}

export function isLeagueChanged(held: Maybe<League>, next: Maybe<League>): boolean {
  return !held || !next || differIn(held, next, ['id', 'key', 'name', 'top', 'topOrder', 'weight'])
}
