import { RouteName } from '@/core/routing'
import type {
  LeagueNavigationParameters,
  RegionNavigationParameters,
  SportEventNavigationParameters,
} from '../records/types'

export interface PageLink {
  name: string
  params: Record<string, string>
}

/** The last tab of the live, pre-match and cybersport page. */
export type ActivePageFilter = Partial<Record<'live' | 'sports' | 'cybersport', string | undefined>>

/** Without a URL name a link leads to the page's tab for everything. */
interface Tab {
  urlName?: string | null | undefined
}

function tabLink(name: string, parameter: string, { urlName }: Tab = {}): PageLink {
  return { name, params: urlName ? { [parameter]: urlName.toLowerCase() } : {} }
}

export function resolvePrematchSportPageLink(sport?: Tab): PageLink {
  return tabLink(RouteName.SPORTLINE_PREMATCH_EVENTS, 'family', sport)
}

export function resolveLivePageLink(sport?: Tab): PageLink {
  return tabLink(RouteName.SPORTLINE_LIVE_EVENTS, 'family', sport)
}

export function resolveCybersportPageLink(discipline?: Tab): PageLink {
  return tabLink(RouteName.SPORTLINE_CYBERSPORT, 'region', discipline)
}

/** The router refuses an empty part of a path. The id finds the thing, whatever names stand beside it. */
function withoutBlanks(parameters: Record<string, string>): Record<string, string> {
  return Object.fromEntries(Object.entries(parameters).map(([name, value]) => [name, value || '-']))
}

export function resolveRegionPageLink(parameters: RegionNavigationParameters): PageLink {
  return { name: RouteName.SPORT_REGION, params: withoutBlanks(parameters) }
}

export function resolveLeaguePageLink(parameters: LeagueNavigationParameters): PageLink {
  return { name: RouteName.SPORT_LEAGUE, params: withoutBlanks(parameters) }
}

export function resolveSportEventDetailsPageLink(parameters: SportEventNavigationParameters): PageLink {
  return { name: RouteName.SPORT_EVENT_DETAILS, params: withoutBlanks(parameters) }
}

/** The live or pre-match page on the tab that the customer left; for any other name, home. */
export function resolveSportlinePageLinkByRouteName(name: unknown, filter: ActivePageFilter): PageLink {
  if (name === RouteName.SPORTLINE_LIVE_EVENTS) return resolveLivePageLink({ urlName: filter.live })
  if (name === RouteName.SPORTLINE_PREMATCH_EVENTS) return resolvePrematchSportPageLink({ urlName: filter.sports })
  return { name: RouteName.HOME, params: {} }
}
