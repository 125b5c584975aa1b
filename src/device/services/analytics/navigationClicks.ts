/*
 * Turns a tap on a navigation entry into the records for the click map. Every rule is tested by
 * itself, so one tap can give several records or none, in the order of the rules.
 */
import { RouteName } from '@/core/routing'
import type { AnalyticsParameters } from './counter'

export interface NavigationItem {
  routeName?: string | undefined
  id?: string | undefined
  props?: { metrics?: unknown } | undefined
}

/**
 * Chosen by the member's name, not by the route's value, so a new route whose member starts with
 * AFFILIATE_ is counted without a change here.
 */
const affiliateRoutes = new Set<string>(
  Object.entries(RouteName)
    .filter(([member]) => member.startsWith('AFFILIATE_'))
    .map(([, route]) => route),
)

/** The records of one tap on a navigation entry. Without a word about the login the customer counts as logged in. */
export function findNavigationClicks(
  { routeName = '', id, props }: NavigationItem,
  isLoggedIn: boolean | undefined,
  source: string,
): AnalyticsParameters[] {
  // Only an explicit false makes a guest; undefined does not.
  const isGuest = isLoggedIn === false
  const metrics = props?.metrics
  // A guest's tap on deposits outside the left sidebar fits two rules and gives both
  // bottomLowBalance and bottomLowBalanceEnter.
  const rules: [applies: boolean, record: AnalyticsParameters][] = [
    [routeName === RouteName.PROMOTIONS && source === 'BaseMenu', { promo: 'sideMenuPromo' }],
    [affiliateRoutes.has(routeName), { affiliateProgramLink: true }],
    [routeName === RouteName.DEPOSITS && id === 'sidebar-left-deposits', { deposit: 'sideMenuDeposit' }],
    [routeName === RouteName.DEPOSITS && id !== 'sidebar-left-deposits', { deposit: 'bottomLowBalance' }],
    [routeName === RouteName.DEPOSITS && id !== 'sidebar-left-deposits' && isGuest, { enter: 'bottomLowBalanceEnter' }],
    [routeName === RouteName.PROFILE && isGuest, { enter: 'bottomLowProfileEnter' }],
    [routeName === RouteName.PROMOTIONS && id === 'generic-promotions', { promo: 'footer' }],
    [routeName === RouteName.PROMOTIONS && id === 'top-promotions', { promo: 'tab' }],
    [metrics === 'sideMenuLive' || metrics === 'headerLive', { LIVE: metrics }],
  ]
  return rules.filter(([applies]) => applies).map(([, record]) => record)
}
