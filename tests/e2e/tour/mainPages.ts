/*
 * Holds the table of main pages and two records keyed by operation or page. The cold tour looks up
 * its stops here by `stop` and tries those it finds at 200 % as well as 130 %. The mishap tour
 * reads the keys of `necessary` and sends no nulls for those operations.
 */
import { RouteName } from '@/core/routing'
import type { Page } from 'playwright-core'
import { customer } from './addresses'

export interface MainPage {
  /**
   * Not a key to the stops: "home" and "my bets" are two entries with the same `stop`.
   */
  name: string
  /** Its name in `addresses.ts`. */
  stop: string
  /**
   * Absent for guests. The entries for customers get it when `mainPages` is put together.
   */
  login?: string
  /** For what no address opens. */
  reach?: (page: Page) => Promise<void>
  /** The selector of what people come for. */
  main: string
  /** The requests that bring it. */
  about?: readonly string[]
}

/**
 * Matches a price only while its `aria-disabled` is exactly "false"; a button without the
 * attribute does not count.
 */
const price = '.price-button[aria-disabled=false]'

const line = '/api-2/betline'
/**
 * Shared by both homes and "my bets", which is reached from home.
 */
const headlines = [`${line}/headline-matches`, `${line}/headline-matches/changes`]
/**
 * Shared by the region, league and event pages.
 */
const events = [`${line}/events/all`, `${line}/event/all`, `${line}/changes/all`]

/**
 * Entries here must stay without a `login`, since nothing below adds or removes one.
 */
const forGuests: readonly MainPage[] = [
  { name: "a guest's home", stop: RouteName.HOME, main: price, about: headlines },
  { name: 'login', stop: RouteName.LOGIN, main: 'input[type=password]' },
  {
    name: 'registration',
    stop: RouteName.REGISTRATION,
    main: 'input[type=tel]',
    about: ['getAvailableForms', 'getTsupisLegalAgreementsVersions'],
  },
]

/**
 * A stop ending in "-example" has to equal the stop's name in full, or the cold tour leaves out
 * the 200 % size for it.
 */
const forCustomers: readonly MainPage[] = [
  { name: 'home', stop: RouteName.HOME, main: price, about: headlines },
  {
    name: 'live',
    stop: RouteName.SPORTLINE_LIVE_EVENTS,
    main: price,
    about: [`${line}/events/inplay`, `${line}/changes/inplay`],
  },
  {
    name: 'pre-match',
    stop: RouteName.SPORTLINE_PREMATCH_EVENTS,
    main: '.sports-level-1-spoiler__title',
    about: [`${line}/sports`],
  },
  { name: 'region', stop: `${RouteName.SPORT_REGION}-example`, main: price, about: events },
  { name: 'league', stop: `${RouteName.SPORT_LEAGUE}-example`, main: price, about: events },
  { name: 'event', stop: `${RouteName.SPORT_EVENT_DETAILS}-example`, main: price, about: events },
  {
    name: 'my bets',
    stop: RouteName.HOME,
    // Starts from home: the tab is looked for only after the tap on the slip's icon, and either
    // tap fails after 10 seconds.
    async reach(page) {
      await page.locator('.tab-bar-slip-icon').tap({ timeout: 10_000 })
      await page.getByRole('tab', { name: 'Мои ставки' }).tap({ timeout: 10_000 })
    },
    main: 'a[href*="/transaction/bet/"]',
    about: ['getPendingBets', ...headlines],
  },
  {
    name: 'deposit',
    stop: `${RouteName.DEPOSITS_DETAILS}-example`,
    main: '.payment-input__input',
    about: ['getDepositsSystemInfo'],
  },
  {
    name: 'withdrawal',
    stop: `${RouteName.WITHDRAWALS_DETAILS}-example`,
    main: '.payment-input__input',
    about: ['getWithdrawalsSystemInfo'],
  },
  {
    name: 'inbox',
    stop: RouteName.CUSTOMER_NOTIFICATIONS,
    main: '.list-item-extended__inner',
    about: ['getNotifications'],
  },
  { name: 'support', stop: RouteName.SUPPORT, main: '.list-item-extended__inner' },
  { name: 'casino', stop: RouteName.QUICK_BETS, main: '.egs-lobby-item--layout-game-square', about: ['getEgsLobby'] },
  { name: 'profile', stop: RouteName.PROFILE, main: '.list-item__default' },
  {
    name: 'history',
    stop: RouteName.CUSTOMER_TRANSACTIONS_HISTORY,
    main: '.history-line',
    about: ['getCustomerHistoryList'],
  },
]

/**
 * Copies each customer's entry with the login added, so the lists above need not repeat it.
 */
export const mainPages: readonly MainPage[] = [
  ...forGuests,
  ...forCustomers.map((page) => ({ ...page, login: customer })),
]

const frame = 'The frame of every page is built from it.'

/** Without these nothing can work. */
export const necessary: Readonly<Record<string, string>> = {
  getRootSettings: 'It says whether somebody is logged in.',
  getApiSettings: frame,
  getSiteConfigSettings: frame,
  getRoutingConfigs: frame,
  getNavigationConfig: frame,
  getTranslations: 'Without texts there is nothing to read.',
  getUserData: 'Who the customer is decides what every page offers and allows.',
}

/** By page. These are being mended: take out what has been, and put nothing in. */
export const knownFaults: Readonly<Record<string, readonly string[]>> = {}
