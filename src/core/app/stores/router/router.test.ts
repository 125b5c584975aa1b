/*
 * Replays short visits through the router store's setters and checks the steps it then counts back
 * in the browser's history. The other tests feed routing configurations through a stubbed API
 * answer, to see which records are kept and what a failed read leaves behind, and compare the
 * addresses of the URL resolver with a real router on a memory history.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { appEnvironment } from '@/core/env'
import { beforeEach, expect, it } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { createRouteUrlResolver, useRouterStore } from '.'

beforeEach(
  () => void stubOperations({ getRoutingConfigs: (): object => ({ routing: '[{"name":"live","path":"/l"}]' }) }),
)

type Page = 'for all' | 'for guests' | 'for customers' | 'a modal page for customers'

/** Does what the router does after each navigation. */
function open(pages: readonly Page[]) {
  const store = useRouterStore()
  for (const [position, page] of pages.entries()) {
    // `setCurrentRoute` reads the position from the history state, so it must be written first;
    // otherwise the store would note the position of the page before.
    window.history.replaceState({ position }, '')
    const access = page === 'for all' ? undefined : page === 'for guests' ? 'ANONYMOUS' : 'AUTHORIZED'
    store.setCurrentRoute({ meta: { access } } as never)
    store.setCurrentRouteIndex(position)
    // A modal page leaves this index where it was: with modal pages at 2 and 3 over a page at 1,
    // the way back is 1 - 3 = -2.
    if (!page.startsWith('a modal')) store.setLastNoModalRouteIndex(position)
  }
  return {
    modal: store.getModalRouteHistoryDelta(),
    anonymous: store.getAnonymousRouteHistoryDelta(),
    authorized: store.getAuthorizedRouteHistoryDelta(),
  }
}

it.each<{ pages: Page[]; steps: ReturnType<typeof open> }>([
  { pages: ['for all', 'for all'], steps: { modal: 0, anonymous: 0, authorized: 0 } },
  { pages: ['for all', 'for all', 'for customers'], steps: { modal: 0, anonymous: -1, authorized: 0 } },
  {
    pages: ['for all', 'for all', 'a modal page for customers', 'a modal page for customers'],
    steps: { modal: -2, anonymous: -2, authorized: 0 },
  },
  {
    pages: ['for all', 'for customers', 'for guests', 'for guests'],
    steps: { modal: 0, anonymous: 0, authorized: -2 },
  },
  // The first page of the visit is no page to go back to.
  { pages: ['for all', 'for guests'], steps: { modal: 0, anonymous: 0, authorized: 0 } },
])('goes back by $steps from the last of $pages', ({ pages, steps }) => {
  expect(open(pages)).toEqual(steps)
})

it('keeps the configuration of the routes when the next one cannot be read', async () => {
  const store = useRouterStore()
  await store.updateAppRouteConfigs()
  // `null` and `'{}'` parse but are no lists, while `'['` already fails in `JSON.parse`. Each
  // error comes before the store assigns the new map, so the one from the first answer stays.
  for (const routing of [null, '{}', '[']) {
    stubOperations({ getRoutingConfigs: () => ({ routing }) })
    await expect(store.updateAppRouteConfigs()).rejects.toBeInstanceOf(Error)
  }
  expect([...store.seoConfigs]).toEqual([['live', { path: '/l' }]])
})

it('passes over records that name no route', async () => {
  stubOperations({ getRoutingConfigs: () => ({ routing: '[null, {"path":"/x"}, {"name":"live","path":"/l"}]' }) })
  const store = useRouterStore()
  await store.updateAppRouteConfigs()
  expect([...store.seoConfigs.keys()]).toEqual(['live'])
})

it("writes addresses as the router does, with the page's origin in front", () => {
  appEnvironment.ENV_ORIGIN = 'https://zarn.example'
  // With a base that ends in "#", the router's addresses start at the hash, so no slash stands
  // between the origin and "#".
  const router = createRouter({
    history: createMemoryHistory('/#'),
    routes: [{ name: 'live', path: '/live/:sport', component: {} }],
  })
  expect(createRouteUrlResolver(router)({ name: 'live', params: { sport: 'golf' }, query: { a: 'b c' } })).toEqual({
    relative: '#/live/golf?a=b+c',
    absolute: 'https://zarn.example#/live/golf?a=b+c',
  })
})
