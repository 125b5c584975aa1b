import { RouteName } from '@/core/routing'
import type { RouteRecord } from '@/shell/router/record'
import { featureRoutes, mainRoutes } from '@/shell/router/table'
import type { World } from '../../../backend/world'

/** The one who has something to show on every page. */
export const customer = '1000002'

export const allRoutes: readonly RouteRecord[] = [...mainRoutes, ...featureRoutes.flat()]

/** Addresses of things that the local back end knows, for the routes that need one. */
function listExamples({ line, bets, customers }: World): Partial<Record<RouteRecord['name'], string>> {
  const { id, league } = line.liveEvents[0]!
  const sport = `/bets/${league.sport.family.toLowerCase()}`
  const [bet] = bets.of(customers.find(customer)!)
  return {
    // At a bare "/" a guest is offered the login first.
    [RouteName.HOME]: '/?home',
    [RouteName.SPORT_REGION]: `${sport}/${league.region.id}-${league.region.url}`,
    [RouteName.SPORT_LEAGUE]: `${sport}/${league.region.url}/${league.id}-${league.url}`,
    [RouteName.SPORT_EVENT_DETAILS]: `${sport}/${league.region.url}/${league.url}/${id}-event`,
    [RouteName.CUSTOMER_HISTORY_TRANSACTION_DETAILS]: `/customer/history/transaction/bet/${bet?.id}`,
    [RouteName.CUSTOMER_NOTIFICATION_DETAILS]: '/notifications/alcr/notice-1',
    [RouteName.AFFILIATE_HISTORY_OPERATIONS_DETAILS]: '/affiliate-history-operations/1',
    [RouteName.DEPOSITS_DETAILS]: '/deposits/card',
    [RouteName.WITHDRAWALS_DETAILS]: '/withdrawals/card',
    [RouteName.PROMOTION_DETAILS]: '/promo/offers/first-step',
    [RouteName.SHOP_ITEM_DETAILS]: '/shop/310',
    [RouteName.ONBOARDING]: '/onboarding/bonuses',
    [RouteName.FAST_GAMES_ITEM]: '/fastgames/darts',
    [RouteName.QUICK_BETS_DETAILS]: '/quick-bets/fastgames/play/darts',
    [RouteName.PARTNER_DETAILS]: '/partner/orbita',
    [RouteName.FAQ_CATEGORY]: '/faq/money',
    [RouteName.FAQ_CATEGORY_ITEM]: '/faq/money/deposit-time',
    [RouteName.CMS]: '/cms/HOW_TO_BET_DUV2',
    [RouteName.CMS_PROMO_TERMS]: '/promoterms/BONUS_PROGRAM_CONDITIONS_DUV2',
  }
}

/** What is left open is the token of a letter: the page must cope with one that has run out. */
export function addressOf({ name, path }: RouteRecord, world: World): string {
  return listExamples(world)[name] ?? path.replace(/\/:\w+\?/g, '').replace(/:\w+/g, 'run-out')
}
