/*
 * Tells whether a navigation item is to be marked for the open page. A page showing cybersport
 * matches by the item's isESport flag alone; other pages match by route name, the item's own or
 * that of a direct child.
 */
import { RouteName } from '@/core/routing'
import type { NavigationItem } from '@/core/app/stores/navigation'
import type { RouteLocationNormalizedLoaded } from 'vue-router'

type OpenPage = Pick<RouteLocationNormalizedLoaded, 'name' | 'params'>

const sportParameters: Readonly<Record<string, string>> = {
  [RouteName.SPORTLINE_PREMATCH_EVENTS]: 'family',
  [RouteName.SPORT_LEAGUE]: 'sportFamily',
  [RouteName.SPORT_EVENT_DETAILS]: 'sportFamily',
}

/** Cybersport has no page of its own here: it is one of the sports of the line's pages. */
function isCybersport({ name, params }: OpenPage): boolean {
  const sport = params[sportParameters[String(name)] ?? '']
  // A repeatable parameter arrives as an array and an optional one may be absent; '/bets/ESport'
  // still counts.
  return typeof sport === 'string' && sport.toLowerCase() === 'esport'
}

export function isActiveItem(item: NavigationItem, page: OpenPage): boolean {
  if (isCybersport(page)) return Boolean(item.props?.['isESport'])
  return [item, ...(item.children ?? [])].some(({ routeName }) => routeName !== undefined && routeName === page.name)
}
