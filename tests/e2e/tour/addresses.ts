/*
 * Turns the application's route table into a list of addresses to visit, so that each route gets
 * at least one stop. The list is built when the module loads, from the routes and the examples
 * kept here, but the back end's world is consulted only when `addressIn` is called. Loading fails
 * if a route with parameters has no example, so a new one cannot be overlooked.
 */
import { RouteName } from '@/core/routing'
import type { RouteRecord } from '@/shell/router/record'
import { featureRoutes, mainRoutes } from '@/shell/router/table'
import type { World } from '../../../backend/world'

/** The one who has something to show on every page. */
export const customer = '1000002'
/** Gets the letters whose links end sessions or change a PIN code. */
const bystander = '1000005'

/** One address of a route. It is made only for the visit, because the link in a letter serves once. */
export interface Stop {
  route: RouteRecord
  /** Tells the stops of one route apart. */
  name: string
  /**
   * For a route reached by letter, each call sends a new one, so it should be called once per
   * visit and its result kept.
   */
  addressIn: (world: World) => string
}

const customerIn = ({ customers }: World) => customers.find(customer)!

/**
 * `sendLink` gives back the token, which is put behind the page here, so the stop has the same
 * address as the link in the letter: `/verify-email` and the token `abc` make `/verify-email/abc`.
 */
const letter =
  (purpose: string, page: string, to = customer) =>
  (world: World) =>
    `${page}/${world.outbox.sendLink(world.customers.find(to)!, purpose, (token) => `${page}/${token}`)}`

const passwordLetter = (world: World) => `${letter('Password reset', '/pwdreset')(world)}/${customerIn(world).email}`

/**
 * Takes all three addresses from the first live event, so the line needs at least one. With the
 * family Soccer, region 3 `england`, league 12 `premier` and event 99 they are
 * `/bets/soccer/3-england`, `/bets/soccer/england/12-premier` and
 * `/bets/soccer/england/premier/99-event`: only the last part carries an id.
 */
function linePages({ line }: World) {
  const { id, league } = line.liveEvents[0]!
  const sport = `/bets/${league.sport.family.toLowerCase()}`
  return {
    region: `${sport}/${league.region.id}-${league.region.url}`,
    league: `${sport}/${league.region.url}/${league.id}-${league.url}`,
    event: `${sport}/${league.region.url}/${league.url}/${id}-event`,
  }
}

/** For every route with parameters, the address of something that the local back end knows. */
const examples: Partial<Record<RouteRecord['name'], string | Stop['addressIn']>> = {
  [RouteName.SPORTLINE_LIVE_EVENTS]: '/live/soccer',
  [RouteName.SPORTLINE_PREMATCH_EVENTS]: '/bets/soccer',
  [RouteName.SPORTLINE_PREMATCH_TODAY]: '/today/soccer',
  [RouteName.SPORTLINE_TOP_EVENTS]: '/top/soccer',
  // Fails at the visit if the line has no event of the family `ESport`.
  [RouteName.SPORTLINE_CYBERSPORT]: ({ line }) =>
    `/cybersport/${line.events.find(({ league }) => league.sport.family === 'ESport')!.league.region.url}`,
  [RouteName.SPORT_REGION]: (world) => linePages(world).region,
  [RouteName.SPORT_LEAGUE]: (world) => linePages(world).league,
  [RouteName.SPORT_EVENT_DETAILS]: (world) => linePages(world).event,
  // The customer needs at least one bet, as the first one supplies the id.
  [RouteName.CUSTOMER_HISTORY_TRANSACTION_DETAILS]: (world) =>
    `/customer/history/transaction/bet/${world.bets.of(customerIn(world))[0]!.id}`,
  [RouteName.CUSTOMER_NOTIFICATION_DETAILS]: '/notifications/alcr/notice-1',
  [RouteName.AFFILIATE_HISTORY_OPERATIONS_DETAILS]: '/affiliate-history-operations/operation',
  [RouteName.DEPOSITS_DETAILS]: '/deposits/card',
  [RouteName.WITHDRAWALS_DETAILS]: '/withdrawals/card',
  [RouteName.PROMOTIONS]: '/promo/offers',
  [RouteName.PROMOTION_DETAILS]: '/promo/offers/first-step',
  [RouteName.SHOP_ITEM_DETAILS]: '/shop/310',
  [RouteName.ONBOARDING]: '/onboarding/bonuses',
  [RouteName.FAST_GAMES_ITEM]: '/fastgames/darts',
  [RouteName.QUICK_BETS]: '/quick-bets/fastgames',
  [RouteName.QUICK_BETS_DETAILS]: '/quick-bets/fastgames/play/darts',
  [RouteName.PARTNER_DETAILS]: '/partner/orbita',
  [RouteName.FAQ_CATEGORY]: '/faq/money',
  [RouteName.FAQ_CATEGORY_ITEM]: '/faq/money/deposit-time',
  [RouteName.RULES]: '/rules/betting/general/who',
  [RouteName.CMS]: '/cms/HOW_TO_BET_DUV2',
  [RouteName.CMS_PROMO_TERMS]: '/promoterms/BONUS_PROGRAM_CONDITIONS_DUV2',
  [RouteName.VERIFY_EMAIL]: letter('E-mail confirmation', '/verify-email'),
  [RouteName.PIN_RESET]: letter('PIN reset', '/reset-pin-code', bystander),
  [RouteName.UNTRUSTED_DEVICE]: letter('Login from a new device', '/untrusted-device', bystander),
  [RouteName.RESTORE_PASSWORD_ENTER_NEW_ONE]: passwordLetter,
  // Packs the whole path of the reset letter into one segment; base64url has no slash, plus sign
  // or padding that could disturb the address.
  [RouteName.RESTORE_PASSWORD_APP]: (world) =>
    `/pwdresetapp/${Buffer.from(passwordLetter(world)).toString('base64url')}`,
}

function stopsOf(route: RouteRecord): Stop[] {
  const { name, path } = route
  const example = examples[name]
  // Holds for optional parameters too, since the bare address alone would not show the page with a
  // value.
  if (path.includes(':') && !example) throw new Error(`The route ${path} has no example. Add one to addresses.ts.`)

  const stops: Stop[] = []
  // At a bare "/" a guest is offered the login first.
  const bare = path === '/' ? '/?home' : path.replace(/\/:\w+\?/g, '')
  // Only optional parameters have been cut off: `/a/:b?` becomes `/a` and is a stop of its own,
  // while `/a/:b` still contains a colon and is visited only through its example.
  if (!bare.includes(':')) stops.push({ route, name, addressIn: () => bare })
  if (example) {
    stops.push({ route, name: `${name}-example`, addressIn: typeof example === 'string' ? () => example : example })
  }
  return stops
}

/**
 * `featureRoutes` is a list of lists, hence the `flat()` before each route is turned into its one
 * or two stops.
 */
export const allStops: readonly Stop[] = [...mainRoutes, ...featureRoutes.flat()].flatMap(stopsOf)
