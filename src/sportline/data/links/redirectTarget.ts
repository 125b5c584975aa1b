/*
 * Looks in the sports tree for the page that an empty one should give way to. It first follows the
 * page's identifier down from sport to region to league, then climbs back from the league and
 * takes the first level that is both allowed and has content. Home is the answer when none
 * qualifies.
 */
import { RouteName } from '@/core/routing'
import { isSportFamilyEquals } from '../records/comparisons'
import type { SportlinePageIdentifier } from '../records/types'
import type { SportsListSportElement } from '../tree/types'
import { resolveLeaguePageLink, resolvePrematchSportPageLink, resolveRegionPageLink, type PageLink } from './pageLinks'

export type RedirectTargetKind = 'league' | 'region' | 'sport' | 'home'

/** Home is always allowed. */
export type AllowedRedirectTargets = Partial<Record<Exclude<RedirectTargetKind, 'home'>, boolean>>

/**
 * A missing or blank name matches nothing, so a page without a region does not pick one by
 * accident.
 */
function isNamed({ id, urlName }: { id: string; urlName: string }, name: string | undefined): boolean {
  return Boolean(name) && (id === name || urlName === name)
}

/** The nearest page above an empty one that still has events. */
export function findRedirectTarget(
  sports: readonly SportsListSportElement[],
  page: SportlinePageIdentifier,
  allowed: AllowedRedirectTargets,
): { kind: RedirectTargetKind; link: PageLink } {
  const sport = sports.find(({ sport }) => isSportFamilyEquals(sport, page.sportFamily))
  // The id decides if there is one; the URL name serves only in its absence. Without a region, no
  // league can be found either.
  const region = sport?.regions.find(({ region }) =>
    isNamed(region.navigationParameters, page.regionId || page.regionUrlName),
  )
  const league = region?.leagues.find(({ league }) =>
    isNamed(league.navigationParameters, page.leagueId || page.leagueUrlName),
  )

  // With a league whose total is 0 in a region of three leagues, the region is chosen, provided
  // that it is allowed.
  if (allowed.league && league?.counters.total) {
    return { kind: 'league', link: resolveLeaguePageLink(league.league.navigationParameters) }
  }
  if (allowed.region && region?.leagues.length) {
    return { kind: 'region', link: resolveRegionPageLink(region.region.navigationParameters) }
  }
  if (allowed.sport && sport?.leaguesCount) {
    return { kind: 'sport', link: resolvePrematchSportPageLink(sport.sport.navigationParameters) }
  }
  return { kind: 'home', link: { name: RouteName.HOME, params: {} } }
}
