import { RouteName } from '@/core/routing'
import type { Locator, Page } from 'playwright-core'
import type { World } from '../../../backend/world'
import { allStops, customer } from './addresses'

export interface MainPage {
  name: string
  login: string | undefined
  addressIn: (world: World) => string
  /** For what no address opens. */
  reach?: ((page: Page) => Promise<void>) | undefined
  /** What people come for. */
  main: (page: Page) => Locator
  /** The requests that bring it. */
  about: readonly string[]
}

function pageOf(login: string | undefined, stop: string, main: MainPage['main'], ...about: string[]): MainPage {
  const { addressIn } = allStops.find(({ name }) => name === stop)!
  return { name: `${stop} of a ${login ? 'customer' : 'guest'}`, login, addressIn, main, about }
}

const price = (page: Page) => page.locator('.price-button[aria-disabled=false]').first()
const first = (selector: string) => (page: Page) => page.locator(`.main-component ${selector}`).first()

const headlines = '/api-2/betline/headline-matches'
const events = ['/api-2/betline/events/all', '/api-2/betline/changes/all']

export const mainPages: readonly MainPage[] = [
  pageOf(undefined, RouteName.HOME, price, headlines, `${headlines}/changes`),
  pageOf(undefined, RouteName.LOGIN, first('input[type=password]')),
  pageOf(
    undefined,
    RouteName.REGISTRATION,
    first('input[type=tel]'),
    'getAvailableForms',
    'getTsupisLegalAgreementsVersions',
  ),
  pageOf(customer, RouteName.HOME, price, headlines, `${headlines}/changes`),
  pageOf(
    customer,
    RouteName.SPORTLINE_LIVE_EVENTS,
    price,
    '/api-2/betline/events/inplay',
    '/api-2/betline/changes/inplay',
  ),
  pageOf(
    customer,
    RouteName.SPORTLINE_PREMATCH_EVENTS,
    first('.sports-level-1-spoiler__title'),
    '/api-2/betline/sports',
  ),
  pageOf(customer, `${RouteName.SPORT_REGION}-example`, price, ...events),
  pageOf(customer, `${RouteName.SPORT_LEAGUE}-example`, price, ...events),
  pageOf(customer, `${RouteName.SPORT_EVENT_DETAILS}-example`, price, '/api-2/betline/event/all', ...events),
  pageOf(customer, `${RouteName.DEPOSITS_DETAILS}-example`, first('.payment-input__input'), 'getDepositsSystemInfo'),
  pageOf(
    customer,
    `${RouteName.WITHDRAWALS_DETAILS}-example`,
    first('.payment-input__input'),
    'getWithdrawalsSystemInfo',
  ),
  {
    ...pageOf(
      customer,
      RouteName.HOME,
      (page) => page.locator('a[href*="/transaction/bet/"]').first(),
      'getPendingBets',
    ),
    name: 'the bets of a customer',
    reach: (page) => page.locator('.tab-bar-slip-icon').tap({ timeout: 10_000 }),
  },
  pageOf(customer, RouteName.CUSTOMER_NOTIFICATIONS, first('.list-item-extended__inner'), 'getNotifications'),
  pageOf(customer, RouteName.SUPPORT, first('.list-item__default')),
  pageOf(customer, RouteName.QUICK_BETS, first('.egs-lobby-item'), 'getEgsLobby'),
  pageOf(customer, RouteName.PROFILE, first('.list-item__default')),
  pageOf(customer, RouteName.CUSTOMER_TRANSACTIONS_HISTORY, first('.history-line'), 'getCustomerHistoryList'),
]

const startUpData = 'The frame of every page is built from it.'

/** Without these nothing can work, so nobody expects a page. */
export const necessary: Readonly<Record<string, string>> = {
  getRootSettings: 'It says whether somebody is logged in.',
  getApiSettings: startUpData,
  getSiteConfigSettings: startUpData,
  getRoutingConfigs: startUpData,
  getNavigationConfig: startUpData,
  getTranslations: 'A page without its texts is none.',
  getUserData: 'Who the customer is decides what the pages offer and allow.',
}

/** Being mended. Take out what has been; nothing new belongs here. */
export const knownFaults: Readonly<Record<string, readonly string[]>> = {}
