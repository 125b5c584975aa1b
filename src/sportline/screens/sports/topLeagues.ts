import type { SportsListLeagueElement, SportsListRegionElement } from '@/sportline/data'

const placeOf = ({ league }: SportsListLeagueElement) => league.topOrder ?? Number.MAX_SAFE_INTEGER

/** By their order; those without one come last, as the server sent them. */
export function findTopLeagues(regions: readonly SportsListRegionElement[]): SportsListLeagueElement[] {
  return regions
    .flatMap(({ leagues }) => leagues)
    .filter(({ league }) => league.top)
    .sort((a, b) => placeOf(a) - placeOf(b))
}
