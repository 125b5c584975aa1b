import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useSportlineNavigationStore } from '../links/navigation.store'
import { SportEventStatus } from '../records/enums'
import { getSportlineApiService } from '../service/SportlineApiService'
import type { RegionElement } from '../tree/types'
import { useSportlineCybersportStore } from './cybersport.store'
import { useSportlineLiveStore } from './live.store'
import { oneAtATime } from './oneAtATime'

vi.setConfig({ testTimeout: 30_000 })

// More than are built in one task.
const connected = useBackendInTests({ line: { frozen: true, live: 150 } })

const runnersOf = (regions: readonly RegionElement[]) =>
  regions
    .flatMap(({ leagues }) => leagues.flatMap(({ sportEvents }) => sportEvents))
    .flatMap(({ sportEvent }) => sportEvent.markets.flatMap(({ runners }) => runners))
const liveRunners = () =>
  runnersOf([...useSportlineLiveStore().liveEventsSportsMap.values()].flatMap(({ regions }) => regions))
const openRunners = () => liveRunners().filter(({ status }) => status === SportEventStatus.Open)
const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 10_000 })

/** Lets the lists grow old without running a timer. */
const age = (milliseconds: number) => vi.setSystemTime(Date.now() + milliseconds)

async function open<Store extends { initialRequests(): Promise<void> }>(store: Store): Promise<Store> {
  await store.initialRequests()
  await connected.server.settle()
  return store
}

beforeEach(() => useSiteConfigStore().updateSiteConfigSettings())
afterEach(() => void vi.useRealTimers())

describe('the live store', () => {
  it('loads each list once, although the page asks for what is due meanwhile', async () => {
    const store = useSportlineLiveStore()
    const loaded = store.initialRequests()
    store.setBackgroundUpdateEnabled(true)
    await loaded
    expect(connected.server.requests.flat().filter((name) => name.startsWith('/api-2/betline'))).toHaveLength(3)
    expect(store.totalCount).toBe(connected.server.backend.line.liveEvents.length)
    expect(store.compiledComingSports).toEqual([])
  })

  it('replaces one runner for one changed price', async () => {
    const store = await open(useSportlineLiveStore())
    const before = new Set(liveRunners())
    connected.server.backend.line.setPrice(Number(openRunners().at(-1)?.id), 77)
    age(6000)
    store.syncBackgroundRequests()
    await soon(() => liveRunners().filter((runner) => !before.has(runner))).toMatchObject([{ price: 77 }])
  })

  it('reloads only the selected sport, in its place, until the whole list is due', async () => {
    const store = await open(useSportlineLiveStore())
    const load = vi.spyOn(getSportlineApiService(), 'loadLiveEvents')
    const sports = [...store.liveEventsSportsMap.keys()]
    const [runner] = runnersOf(store.liveEventsSportsMap.get('tennis')?.regions ?? [])
    connected.server.backend.line.setPrice(Number(runner?.id), 77)
    store.setSelectedFilter('tennis')

    age(5001)
    store.syncBackgroundRequests()
    await soon(() => liveRunners().find(({ id }) => id === runner?.id)?.price).toBe(77)
    expect([...store.liveEventsSportsMap.keys()]).toEqual(sports)
    await connected.server.settle()
    age(5001)
    store.syncBackgroundRequests()
    await soon(() => load.mock.calls.map(([request]) => request?.sportFamily)).toEqual(['tennis', undefined])
  })

  it('keeps its prices locked when the answer was asked for before the return to the foreground', async () => {
    const store = await open(useSportlineLiveStore())
    const service = getSportlineApiService()
    const answer = await service.loadLiveEvents()
    const answers: (() => void)[] = []
    vi.spyOn(service, 'loadLiveEvents').mockImplementation(
      () => new Promise((resolve) => answers.push(() => resolve(answer))),
    )
    age(6000)
    store.syncBackgroundRequests()
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    expect(openRunners()).toEqual([])

    answers[0]?.()
    await soon(() => answers.length).toBe(2)
    expect(openRunners()).toEqual([])
    answers[1]?.()
    await soon(() => openRunners().length).toBeGreaterThan(0)
  })

  it('records the chosen tab, and keeps the record when the page is left', () => {
    const store = useSportlineLiveStore()
    store.setSelectedFilter('stream')
    expect(store.selectedFilter).toBe('Stream')
    store.setSelectedFilter('tennis')
    store.resetSelectedFilter()
    expect(store.selectedFilter).toBe('AllEvents')
    expect(useSportlineNavigationStore().activePageFilter).toEqual({ live: 'tennis' })
  })
})

it('lists cybersport by discipline, and reloads only the selected one', async () => {
  const store = await open(useSportlineCybersportStore())
  const { totalCount } = store
  const [discipline] = Object.values(store.liveDisciplinesMap)
  if (!discipline) throw new Error('The line has no live cybersport')
  const load = vi.spyOn(getSportlineApiService(), 'loadLiveEvents')
  expect(store.compiledComingDisciplinesList.map(({ counters }) => counters.prematch <= 3)).not.toContain(false)

  store.setSelectedFilter(discipline.region.navigationParameters.urlName.toLowerCase())
  connected.server.backend.line.remove(Number(discipline.leagues[0]?.sportEvents[0]?.sportEvent.id))
  age(5001)
  store.syncBackgroundRequests()
  await soon(() => store.totalCount).toBe(totalCount - 1)
  expect(load.mock.calls).toMatchObject([[{ regionId: discipline.region.id }]])
})

it('carries out only the last of the wishes that come during a run, also after its failure', async () => {
  const carriedOut: string[] = []
  const run = oneAtATime(async (wish: string) => {
    carriedOut.push(wish)
    if (wish === 'first') throw new Error('No connection')
  })
  const outcomes = await Promise.allSettled(['first', 'second', 'third'].map(run))
  expect(carriedOut).toEqual(['first', 'third'])
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'fulfilled'])
})
