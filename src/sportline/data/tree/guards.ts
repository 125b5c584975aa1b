/*
 * Checks at run time that an unknown value has the shape of the tree or of one of its levels. The
 * guards are constants that use one another while the module loads, so each must stand below those
 * it is made of: counters and events first, then league, region and sport.
 */
import { arrayOfGuard, isNumber, isString, isUndefined } from '@/core/guards'
import {
  isLeague,
  isMarketsColumn,
  isMarketType,
  isRegion,
  isSport,
  isSportEvent,
  isSportsListFilter,
  recordGuard,
} from '../records/guards'
import type { LeagueElement, RegionElement, SportElement, SportEventElement, SportEventsCounters } from './types'

export const isSportEventsCounters = recordGuard<SportEventsCounters>({
  live: isNumber,
  prematch: isNumber,
  outright: isNumber,
  total: isNumber,
})

export const isSportEventElement = recordGuard<SportEventElement>({ sportEvent: isSportEvent })

/**
 * The fields that leagues, regions and sports have in common; a field added here is required at
 * all three levels.
 */
const listElement = { key: isString, marketTypes: arrayOfGuard(isMarketType), counters: isSportEventsCounters }

export const isLeagueElement = recordGuard<LeagueElement>({
  ...listElement,
  league: isLeague,
  sportEvents: arrayOfGuard(isSportEventElement),
  outrightEvents: arrayOfGuard(isSportEventElement),
  usedFilter: [isUndefined, isSportsListFilter],
})

export const isRegionElement = recordGuard<RegionElement>({
  ...listElement,
  region: isRegion,
  leagues: arrayOfGuard(isLeagueElement),
})

/**
 * Reaches through regions and leagues down to the single events, so the cost grows with the size
 * of the tree.
 */
export const isSportElement = recordGuard<SportElement>({
  ...listElement,
  sport: isSport,
  regions: arrayOfGuard(isRegionElement),
  marketsColumns: arrayOfGuard(isMarketsColumn),
})

/**
 * Accepts null as a valid answer of its own, for places where having no sport is allowed.
 */
export function isSportElementOrNull(value: unknown): value is SportElement | null {
  return value === null || isSportElement(value)
}
