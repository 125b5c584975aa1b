/*
 * Runs the prefetch steps of the live and the sports page by hand, without a mounted app, while
 * the backend answers with a sport that the site configuration does not have. A name from that
 * answer must let the navigation go on, an unknown one must lead elsewhere.
 */
import type { AppRouter } from '@/core/app/stores/router'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { RouteName } from '@/core/routing'
import { resolveLivePageLink, resolvePrematchSportPageLink } from '@/sportline/data'
import { leagueResponse, regionResponse, sportResponse } from '@/sportline/data/testing/responses'
import { expect, it } from 'vitest'
import { shallowRef } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import LiveListPrefetch from './live/route/LiveListPrefetch'
import SportsPrefetch from './sports/route/SportsPrefetch'

const connected = useBackendInTests({ line: { frozen: true, live: 10 } })

const notFound = { name: RouteName.ERROR_NOT_FOUND_404 }

it.each([
  { page: '/live', Step: LiveListPrefetch, link: resolveLivePageLink, elsewhere: notFound },
  {
    page: '/bets',
    Step: SportsPrefetch,
    link: resolvePrematchSportPageLink,
    elsewhere: resolvePrematchSportPageLink(),
  },
])('$page opens a sport that is newer than the site configuration', async ({ Step, link, elsewhere }) => {
  const league = { ...leagueResponse(), inplay: 1 }
  const padel = { ...sportResponse({ id: 99, family: 'Padel' }), regions: [{ ...regionResponse(), leagues: [league] }] }
  connected.server.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/sports', answer: [padel] })

  async function open(urlName: string) {
    const to = { ...link({ urlName }), query: {}, meta: {}, path: '' } as unknown as RouteLocationNormalized
    const router = { currentRoute: shallowRef(to) } as AppRouter
    // The verdict comes through `next`, not through the promise of `prefetch`, so its argument is
    // what gets tested: undefined lets the page open, a location redirects.
    const answer = await new Promise((next) => void new Step().prefetch(router, to, to, next))
    await connected.server.settle()
    return answer
  }
  expect(await open('Padel')).toBeUndefined()
  // Without this second name, a step that lets everything through would pass as well.
  expect(await open('no-such-sport')).toEqual(elsewhere)
})
