/*
 * Reads a raw sports answer level by level: filterCorruptedSports first drops unreadable sports,
 * then unreadable regions of the sports it kept, then unreadable leagues of those regions. Each
 * drop goes through keep, which reports what it removes. isSportsFrame judges the answer as a
 * whole, and filterCorruptedSports expects an array already.
 */
import { isArray, isObject, type Guard } from '@/core/guards'
import { reportCorruptedEvents } from './corruptedEvents'
import { isFullSportResponse, isRegionResponse, isSportsListLeagueResponse } from './guards'
import type { GetSportsResponse, RegionResponse, SportResponse } from './types'

/**
 * The guard behind it does not look at regions, so the list is checked here; without that, keep
 * would call filter on whatever stood there.
 */
function isListedSport(value: unknown): value is SportResponse & { regions: unknown[] } {
  return isObject(value) && isArray(value['regions']) && isFullSportResponse(value)
}

function isListedRegion(value: unknown): value is RegionResponse & { leagues: unknown[] } {
  return isObject(value) && isArray(value['leagues']) && isRegionResponse(value)
}

/** A list in which no sport can be read is a failure, not an empty line. */
export function isSportsFrame(answer: unknown): answer is unknown[] {
  // For example, [] passes, [{ id: 2 }] fails, and one readable sport beside it would make the
  // list pass.
  return isArray(answer) && (answer.length === 0 || answer.some(isListedSport))
}

function keep<Item>(items: readonly unknown[], isSound: Guard<Item>, kind: string): Item[] {
  const kept = items.filter(isSound)
  if (kept.length < items.length) {
    reportCorruptedEvents(
      items.filter((item) => !isSound(item)),
      `${kind} response error occurred and filtered`,
    )
  }
  return kept
}

/** A malformed sport, region or league costs that record, not the list. */
export function filterCorruptedSports(answer: readonly unknown[]): GetSportsResponse {
  return keep(answer, isListedSport, 'Sport').map((sport) => ({
    ...sport,
    regions: keep(sport.regions, isListedRegion, 'Region').map((region) => ({
      ...region,
      leagues: keep(region.leagues, isSportsListLeagueResponse, 'League'),
    })),
  }))
}
