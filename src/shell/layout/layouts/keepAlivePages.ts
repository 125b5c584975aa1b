import { RouteName } from '@/core/routing'

const linePages: readonly string[] = [
  RouteName.HOME,
  RouteName.SPORTLINE_LIVE_EVENTS,
  RouteName.SPORTLINE_PREMATCH_EVENTS,
  RouteName.SPORT_REGION,
  RouteName.SPORT_LEAGUE,
  RouteName.SPORT_EVENT_DETAILS,
]
const verificationPages: readonly string[] = [RouteName.CMS_VERIFICATION_REQUIREMENTS, RouteName.CUSTOMER_VERIFICATION]

/**
 * Which pages stay alive between visits, by component name; worked out from the page on which the visit began.
 * The form of documents goes by the open page: it keeps its files while the requirements are read, and no longer.
 */
export function keepAlivePages(routeName: string, openRouteName = routeName): string {
  const pages = ['HomeRoutePage', 'LiveListRoutePage', 'SportsRoutePage']
  const isLinePage = linePages.includes(routeName)
  if (isLinePage || routeName === RouteName.SPORTLINE_CYBERSPORT) pages.push('CybersportRoutePage')
  if (isLinePage) pages.push('LeagueRoutePage', 'RegionRoutePage')
  if (verificationPages.includes(openRouteName)) pages.push('VerificationRoutePage')
  return pages.join(',')
}
