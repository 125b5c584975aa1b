/*
 * Runs the league prefetch against the test backend and checks what it leaves in the league store.
 * One test follows a carried date filter through repeated openings, the other follows the
 * statistic id of the query. Both go through `open`, which waits for the load and then for the
 * server to settle, so the expectations read a finished state.
 */
import { KickoffPeriod } from '@/api'
import { useRootStore } from '@/core/app/stores/root'
import type { AppRouter } from '@/core/app/stores/router'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { noop } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useSportlineNavigationStore } from '@/sportline/data'
import { expect, it } from 'vitest'
import { shallowRef } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import SportLeaguePrefetch from '../route/SportLeaguePrefetch'
import { useSportlineLeaguePageStore as useLeague } from '../store/leaguePage.store'

const connected = useBackendInTests({ line: { frozen: true, live: 10 } })
const home = { name: RouteName.HOME } as RouteLocationNormalized

const leagueIds = () => [...new Set(connected.server.backend.line.events.map(({ league }) => String(league.id)))]

async function open(id = '', { query = {} } = {}): Promise<void> {
  const params: RouteLocationNormalized['params'] = { sportFamily: 'soccer', regionUrlName: 'a', urlName: 'b', id }
  const to = { name: RouteName.SPORT_LEAGUE, params, query } as RouteLocationNormalized
  const router = { currentRoute: shallowRef(to) } as AppRouter
  // `noop` stands where `next` would be, so no navigation follows and the outcome is read from the
  // stores. They also carry the state from one `open` to the next, as the prefetch object is new
  // each time.
  await new SportLeaguePrefetch().prefetch(router, to, home, noop)
  await useLeague().awaitStateIsLoaded()
  await connected.server.settle()
}

it('keeps a carried filter while the same league is opened again, and drops it for another', async () => {
  const [first, second] = leagueIds()
  const filter = { activeKickoffPeriod: KickoffPeriod.TODAY }
  await open(first)
  useSportlineNavigationStore().setSportlineNavigationBetweenPagesFilter(filter)
  // This opening takes the filter out of the navigation store. The one after it finds none there,
  // and the refresh of the same league leaves the filter in the loading configuration.
  await open(first)
  await open(first)
  expect(useLeague().dateTimeFilter).toMatchObject(filter)

  await open(second)
  expect(useLeague().dateTimeFilter).toBeNull()
})

// A query value given twice arrives as an array, which is not a string, so no id is taken.
it.each([
  { isDevIP: true, asked: '7', taken: '7' },
  { isDevIP: true, asked: ['7', '8'], taken: undefined },
  { isDevIP: false, asked: '7', taken: undefined },
])('takes the statistic id $asked as $taken, developer: $isDevIP', async ({ isDevIP, asked, taken }) => {
  useLeague()
  await connected.server.settle()
  useRootStore().isDevIP = isDevIP
  await open(leagueIds()[0], { query: { statisticId: asked } })
  expect(useLeague().pageIdentifier.statisticId).toBe(taken)
})
