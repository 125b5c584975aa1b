/*
 * Turns a route's name and params into the sport, region, league or event that its page is about.
 * The innermost name of a region, league or event page comes from `urlName`, and those above it
 * from params with longer names. A route that is not listed gives a blank `sportFamily`. The
 * composable holds one such identifier, which its setter replaces as a whole.
 */
import { isString } from '@/core/guards'
import { RouteName } from '@/core/routing'
import { computed, shallowRef } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import type { SportlinePageIdentifier } from '../records/types'

export function resolveSportlinePageIdentifier({
  name,
  params,
}: Pick<RouteLocationNormalized, 'name' | 'params'>): SportlinePageIdentifier {
  // A missing param or a repeatable one, which arrives as an array, becomes an empty string.
  const param = (key: string) => (isString(params[key]) ? params[key] : '')
  // The line knows 1001 also as "001001", but answers with its own spelling.
  const id = param('id').replace(/^0+(?=\d)/, '')
  const sportFamily = param('sportFamily')
  switch (name) {
    case RouteName.SPORTLINE_PREMATCH_TODAY:
    case RouteName.SPORTLINE_PREMATCH_EVENTS:
      return { sportFamily: param('family') }
    case RouteName.SPORT_REGION:
      return { sportFamily, regionUrlName: param('urlName'), regionId: id }
    case RouteName.SPORT_LEAGUE:
      return {
        sportFamily,
        regionUrlName: param('regionUrlName'),
        leagueUrlName: param('urlName'),
        leagueId: id,
      }
    case RouteName.SPORT_EVENT_DETAILS:
      return {
        sportFamily,
        regionUrlName: param('regionUrlName'),
        leagueUrlName: param('leagueUrlName'),
        sportEventUrlName: param('urlName'),
        sportEventId: id,
      }
    default:
      return { sportFamily: '' }
  }
}

/** Where a store keeps which page it serves. */
export function usePageIdentifier() {
  const pageIdentifier = shallowRef<SportlinePageIdentifier>({ sportFamily: '' })

  function setPageIdentifier(identifier: SportlinePageIdentifier): void {
    pageIdentifier.value = identifier
  }

  // Wrapped in `computed`, so that the setter remains the only way to change it.
  return { pageIdentifier: computed(() => pageIdentifier.value), setPageIdentifier }
}
