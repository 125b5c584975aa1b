/*
 * Runs the prefetch steps of the casino routes against a test backend and checks where each one
 * sends the navigation. The helper ask calls a step with a stub router and returns what the step
 * handed to next: undefined lets the navigation go on, a location redirects it. The later tests
 * look at the lobby store and the request journal to see what the navigation loaded and chose.
 */
import type { AbstractPrefetch, AppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { RouteName } from '@/core/routing'
import { beforeEach, expect, it, vi } from 'vitest'
import type { RouteLocationNormalized } from 'vue-router'
import FastGamesItemPrefetch from './route/FastGamesItemPrefetch'
import QuickBetsDetailsPrefetch from './route/QuickBetsDetailsPrefetch'
import QuickBetsPrefetch from './route/QuickBetsPrefetch'
import { useEgsLobbyStore } from './stores/egsLobby.store'
import { logIn } from './testing/logIn'

const t = useBackendInTests()
const lobby = { name: RouteName.QUICK_BETS }
const notFound = { name: RouteName.ERROR_NOT_FOUND_404 }
const darts = { groupUrl: 'fastgames', gameUrl: 'darts' }

const switchGames = (isEnabled: boolean) =>
  vi.spyOn(useSiteConfigStore(), 'fastGamesBlock', 'get').mockReturnValue({ isEnabled })
// The void matters: Vitest would take a returned function, such as this mock, for a clean-up and
// call it after the test.
beforeEach(() => void switchGames(true))

async function ask(Step: new () => AbstractPrefetch, params: Record<string, string>) {
  // The stub returns the location unchanged, so a redirect can be compared with its plain target.
  const router = { resolve301location: (to: unknown) => to } as AppRouter
  const route = { params } as RouteLocationNormalized
  const next = vi.fn()
  await new Step().prefetch(router, route, route, next)
  // A step has to answer on every path, and only once; a forgotten or doubled next fails here.
  expect(next).toHaveBeenCalledOnce()
  return next.mock.lastCall?.[0] as unknown
}

// Nobody is logged in for these rows, which is why the favourites lead back to the lobby.
it.each<[new () => AbstractPrefetch, Record<string, string>, object | undefined]>([
  [FastGamesItemPrefetch, { gameId: 'darts' }, { name: RouteName.QUICK_BETS_DETAILS, params: darts }],
  [FastGamesItemPrefetch, { gameId: 'roulette' }, lobby],
  [QuickBetsDetailsPrefetch, darts, undefined],
  [QuickBetsPrefetch, { groupUrl: 'all' }, undefined],
  [QuickBetsPrefetch, { groupUrl: 'none' }, notFound],
  [QuickBetsPrefetch, { groupUrl: 'all', categoryUrl: 'none' }, notFound],
  [QuickBetsPrefetch, { groupUrl: 'all', categoryUrl: 'favorite' }, lobby],
])('%o with %j leads to %j', async (Step, params, location) => {
  expect(await ask(Step, params)).toEqual(location)
})

it('finds neither page while the games are switched off', async () => {
  switchGames(false)
  // Even the plain lobby address, which is otherwise valid, is refused, because the switch is
  // checked before the parameters.
  expect(await ask(QuickBetsPrefetch, {})).toEqual(notFound)
  expect(await ask(QuickBetsDetailsPrefetch, darts)).toEqual(notFound)
})

it('loads a lobby once, and opens the favourites for a customer', async () => {
  await logIn('1000001')
  for (const params of [{}, {}, { groupUrl: 'garden-gate', categoryUrl: 'favorite' }]) {
    await ask(QuickBetsPrefetch, params)
    await t.server.settle()
  }
  // The two plain navigations share one request, and the favourites of the group make the second.
  expect(t.server.backend.journal.count('getEgsLobby')).toBe(2)
  expect(useEgsLobbyStore()).toMatchObject({ activeGroupId: 'garden-gate', activeCategoryId: 'MY_GAMES' })
})

it('does not let a navigation that was overtaken choose the lobby', async () => {
  // Both steps start before either has finished waiting. The second one makes the later choice, so
  // the first still calls next but leaves the active group unset.
  await Promise.all([ask(QuickBetsPrefetch, { groupUrl: 'garden-gate' }), ask(QuickBetsPrefetch, {})])
  expect(useEgsLobbyStore().activeGroupId).toBeUndefined()
})
