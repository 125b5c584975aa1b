import { RouteName } from '@/core/routing'
import {
  resolveLeaguePageLink,
  resolveLivePageLink,
  resolvePrematchSportPageLink,
  SportlineType,
  useSportlineCacheStorage,
  type PageLink,
} from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'

/** The line's cache knows the event as soon as a list or its own page has loaded it. */
function findParentOfEvent(id: string): PageLink | undefined {
  const cache = useSportlineCacheStorage()
  const record = cache.getSportEventCache(id).value
  if (!record) return undefined
  const { type, navigationParameters } = record.sportEvent
  if (type === SportlineType.Live) return resolveLivePageLink({ urlName: navigationParameters.sportFamily })
  const league = cache.getLeagueCacheByKey(record.leagueKey).value?.league
  return league && resolveLeaguePageLink(league.navigationParameters)
}

/** Where Back leads when the visit began on this page. Nothing stands for home. */
export function findParentPage({ name, params }: Pick<RouteLocationNormalized, 'name' | 'params'>) {
  if (name === RouteName.SPORT_EVENT_DETAILS) return findParentOfEvent(String(params['id']))
  if (name !== RouteName.SPORT_LEAGUE && name !== RouteName.SPORT_REGION) return undefined
  return resolvePrematchSportPageLink({ urlName: String(params['sportFamily']) })
}
