/*
 * Checks the analytics code from the single goal up to the reports that fan out to several
 * trackers. startPage replaces the phone's settings, the counter's class, the tag manager's layer
 * and the head's append, so no script is fetched and a test decides when one loads or fails. Goals
 * that reach the counter end up in one list as "id goal", which shows both their order and the
 * counter that got them. The report gateway and the retargeting entries are module state, so tests
 * that change them restore them.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { ZetaDspType } from '@/api'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import type { StartupConfig } from '@/device/plugins'
import { standInPhone } from '@/device/testing/standInPhone'
import { GoogleTagManager, provideReports, provideRetargetingEntries, reports, useAnalytics } from '.'
import { createMetrika, type CounterConfig } from './counter'
import { findNavigationClicks, type NavigationItem } from './navigationClicks'
import { toSportEventRecord, type SportEventVisit } from './sportEventRecord'

const providers = { counterScriptUrl: 'https://counter.test/c.js', tagManagerScriptUrl: 'https://tags.test/t.js' }

/** A page whose trackers' scripts load when the test lets them. */
function startPage(analytics: StartupConfig['analytics'] = providers) {
  // Both script URLs come from these settings; an empty one switches its tracker off.
  standInPhone({}, { analytics })
  const reached: string[] = []
  class Metrika2 {
    constructor(readonly config: CounterConfig) {}
    reachGoal = (goal: string) => void reached.push(`${this.config.id} ${goal}`)
  }
  vi.stubGlobal('Ya', { Metrika2 })
  // Without this, entries pushed by an earlier test would still be in the layer.
  vi.stubGlobal('dataLayer', undefined)
  const scripts: HTMLScriptElement[] = []
  vi.spyOn(document.head, 'append').mockImplementation((script) => void scripts.push(script as HTMLScriptElement))
  // Acts on the script appended last, so it has to follow a register call; register appends its
  // script before its first await, and the event can be sent at once.
  const settle = (event: 'load' | 'error') => scripts.at(-1)!.dispatchEvent(new Event(event))
  return { metrika: createMetrika(), reached, scripts, settle }
}

it('replays the newest goals in their order once the counter has come', async () => {
  const { metrika, reached, settle } = startPage()
  // The queue holds 200: goal 201 pushes out goal 1, and goal 202, reported while the script
  // loads, pushes out goal 2. Goals 3 to 202 are replayed and goal 203 goes straight through,
  // which makes 201.
  for (let number = 1; number <= 201; number++) metrika.triggerEvent(`goal ${number}`)
  const registered = metrika.register({ id: 7 })
  metrika.triggerEvent('goal 202')
  settle('load')
  await registered
  metrika.triggerEvent('goal 203')
  expect(reached).toHaveLength(201)
  expect([reached[0], reached.at(-1)]).toEqual(['7 goal 3', '7 goal 203'])
})

it('forgets the waiting goals when asked to, and keeps those that come in the meantime', async () => {
  const { metrika, reached, settle } = startPage()
  metrika.triggerEvent('early')
  // Drops "early" at the first registration; the second one overrides the default for its own call
  // only and so replays "between".
  metrika.setDefaultOptions({ collectQueues: false })
  const first = metrika.register({ id: 7 })
  settle('load')
  await first
  metrika.unregister()
  metrika.triggerEvent('between')
  // No settle is needed here, as the promise of the loaded script is kept and reused.
  await metrika.register({ id: 8 }, { collectQueues: true })
  expect(reached).toEqual(['8 between'])
})

it('stays without a counter that was dismissed while its script loaded, and tries a lost script again', async () => {
  const { metrika, reached, scripts, settle } = startPage()
  const lost = metrika.register({ id: 7 })
  settle('error')
  await expect(lost).rejects.toThrow('does not load')
  // The failure cleared the kept promise, so this call appends a second script.
  const overtaken = metrika.register({ id: 7 })
  // Raises the order number while the script loads; register then finds itself overtaken and
  // creates no counter.
  metrika.unregister()
  settle('load')
  await overtaken
  metrika.triggerEvent('goal')
  expect(scripts).toHaveLength(2)
  expect(reached).toEqual([])
})

it('keeps what is reported before the trackers’ code has come, and then passes everything on', () => {
  // Without an argument the gateway has no tracker, and reports wait.
  provideReports()
  onTestFinished(() => provideReports(reports))
  const heard: unknown[] = []
  const tracker = { ...reports, push: (...goal: unknown[]) => void heard.push(goal) }
  // Taken before a tracker is provided, and still valid afterwards: the function looks up the
  // current tracker on each call.
  const { push } = useAnalytics()
  push('early', { number: 1 })
  expect(heard).toEqual([])
  provideReports(tracker)
  push('late')
  expect(heard).toEqual([['early', { number: 1 }], ['late']])
})

it('loads and collects nothing in a build without providers', async () => {
  const { metrika, reached, scripts } = startPage({ counterScriptUrl: '', tagManagerScriptUrl: '' })
  reports.registrationSuccess({ userId: 'x', firstTheme: 'DARK', theme: 'LIGHT' })
  metrika.triggerEvent('goal')
  // Resolves without a load event, because register returns early when there is no script URL.
  await metrika.register({ id: 7 })
  new GoogleTagManager().setCounterId('GTM-1')
  expect({ scripts, reached, dataLayer: window.dataLayer }).toEqual({ scripts: [], reached: [], dataLayer: undefined })
})

it('tells the tag manager of a first deposit and loads its script for the first id only', () => {
  const { scripts } = startPage()
  const deposit = { systemAmount: 100, paymentId: 5, paymentSystemId: 12, userId: 'x', currency: 'RUB' }
  reports.makeDeposit({ ...deposit, firstDeposit: true })
  // An instance of its own, so the id is not left in the shared one that the reports use.
  const tagManager = new GoogleTagManager()
  tagManager.setCounterId('GTM-1')
  tagManager.setCounterId('GTM-2')
  expect(scripts.map(({ src }) => src)).toEqual(['https://tags.test/t.js?id=GTM-1'])
  // The deposit comes first in the layer because entries are collected before any id is set. The
  // payment system is left out; it only shows in the counter's goal, as dep12.
  expect(window.dataLayer?.[0]).toEqual({
    event: 'customerFirstDeposit',
    customerFirstDeposit: { systemAmount: 100, currency: 'RUB', paymentId: 5, userId: 'x' },
  })
})

it('hands a registration to the retargeting entries of its kind, and never fails', () => {
  const orders: unknown[] = []
  startPage({ ...providers, retarget: (order) => void orders.push(order) })
  // ALL fits any kind and REGISTRATION fits this one, while the DEPOSIT entry is skipped, which
  // leaves two orders.
  provideRetargetingEntries(() =>
    [ZetaDspType.ALL, ZetaDspType.REGISTRATION, ZetaDspType.DEPOSIT].map((type) => ({
      type,
      params: [{ key: 'from', value: type }],
    })),
  )
  const report = { userId: 'x', firstTheme: 'DARK', theme: 'DARK' }
  reports.registrationSuccess(report)
  expect(orders).toEqual(
    ['ALL', 'REGISTRATION'].map((from) => ({ command: 'REGISTRATION', payload: { userId: 'x' }, params: { from } })),
  )
  vi.spyOn(logger, 'debug').mockImplementation(() => {})
  // The error is thrown while the entries are read and has to end in the debug log, not at the
  // caller.
  provideRetargetingEntries(() => {
    throw new Error('no settings')
  })
  expect(() => reports.registrationSuccess(report)).not.toThrow()
  provideRetargetingEntries(() => [])
})

// Rows without isLoggedIn stand for a logged-in customer, so a deposit tap gives a guest two
// records and anyone else one.
it.each<{ item: NavigationItem; isLoggedIn?: boolean; source?: string; records: object[] }>([
  { item: { routeName: RouteName.PROMOTIONS }, source: 'BaseMenu', records: [{ promo: 'sideMenuPromo' }] },
  { item: { routeName: RouteName.PROMOTIONS, id: 'generic-promotions' }, records: [{ promo: 'footer' }] },
  { item: { routeName: RouteName.PROMOTIONS, id: 'top-promotions' }, records: [{ promo: 'tab' }] },
  { item: { routeName: RouteName.AFFILIATE_LINK_HELP }, records: [{ affiliateProgramLink: true }] },
  {
    item: { routeName: RouteName.DEPOSITS, id: 'sidebar-left-deposits' },
    isLoggedIn: false,
    records: [{ deposit: 'sideMenuDeposit' }],
  },
  {
    item: { routeName: RouteName.DEPOSITS },
    isLoggedIn: false,
    records: [{ deposit: 'bottomLowBalance' }, { enter: 'bottomLowBalanceEnter' }],
  },
  { item: { routeName: RouteName.DEPOSITS }, records: [{ deposit: 'bottomLowBalance' }] },
  { item: { routeName: RouteName.PROFILE }, isLoggedIn: false, records: [{ enter: 'bottomLowProfileEnter' }] },
  { item: { routeName: RouteName.PROFILE }, records: [] },
  { item: { props: { metrics: 'headerLive' } }, records: [{ LIVE: 'headerLive' }] },
  { item: { props: { metrics: 'other' } }, records: [] },
])(
  'a tap on $item (logged in: $isLoggedIn, from $source) is told as $records',
  ({ item, isLoggedIn, source, records }) => {
    expect(findNavigationClicks(item, isLoggedIn, source ?? 'default')).toEqual(records)
  },
)

it.each([
  { runners: [1.5, 3.2, 4], odds: [1.5, 3.2, 4] },
  { runners: [1.5, 2.4], odds: [1.5, '', 2.4] },
  { runners: [], odds: ['', '', ''] },
])('the odds of a main market with runners at $runners are $odds', ({ runners, odds }) => {
  // The first market is not the main one; its 99 would show up in the odds if the choice went by
  // position.
  const markets = [{ runners: [{ value: 99 }] }, { isPrimary: true, runners: runners.map((value) => ({ value })) }]
  const record = toSportEventRecord({ markets, home: 'A', away: 'B' } as unknown as SportEventVisit)
  expect([record['odds_home'], record['odds_draw'], record['odds_away']]).toEqual(odds)
  expect(record).toMatchObject({ team_home_name: 'A', team_home_name_short: '', sr_match_id: '' })
})
