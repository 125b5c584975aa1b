/*
 * Narrows a league, region or sport that may have come as its id alone to the full record. The
 * three exported asserts go through one helper, which returns the same object or throws with the
 * name of the kind.
 */
import { isObject } from '@/core/guards'
import type { LeagueResponse, RegionResponse, ResponseReference, SportResponse } from './types'

/** A record in full, as opposed to its id alone. */
export function isFullResponseReference<Full extends ResponseReference>(
  reference: Full | ResponseReference,
): reference is Full {
  // This counts keys and validates nothing: { id: 1, name: 'Cup' } already counts as full.
  return isObject(reference) && 'id' in reference && Object.keys(reference).length > 1
}

function assertFull<Full extends ResponseReference>(reference: Full | ResponseReference, message: string): Full {
  if (isFullResponseReference(reference)) return reference
  throw new Error(message)
}

export function assertSportResponse(sport: SportResponse | ResponseReference): SportResponse {
  return assertFull(sport, 'Sport assert failed')
}

export function assertRegionResponse(region: RegionResponse | ResponseReference): RegionResponse {
  return assertFull(region, 'Region assert failed')
}

export function assertLeagueResponse(league: LeagueResponse | ResponseReference): LeagueResponse {
  return assertFull(league, 'League assert failed')
}
