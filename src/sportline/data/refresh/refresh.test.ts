/*
 * Tests the refresh cycle of a store together with a real LastUpdateTracker under fake timers, and
 * the StoreConditionWatcher by itself. The loaders are mocks that wait for one shared answer and
 * then write the time of their load into the tracker, which decides from those times what is due.
 * The tests move the clock or hold the answer back, and then count the calls.
 */
import { Deferred } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { LastUpdateTracker, type SyncOptions } from './LastUpdateTracker'
import { StoreConditionWatcher } from './StoreConditionWatcher'
import { useBackgroundRequests } from './useBackgroundRequests'

const interval = 60_000

function createStore() {
  // A loader reads this when it runs, so holdAnswers concerns only the loads that begin after it.
  const server = { answer: Promise.resolve() }
  const loader = (name: 'live' | 'coming') =>
    vi.fn(async (_options: SyncOptions, group?: string): Promise<void> => {
      await server.answer
      if (group) lastUpdate.updateGroup(name, group)
      else lastUpdate.update(name)
    })
  const actions = { live: loader('live'), coming: loader('coming') }
  // The loaders above already name this constant. That works because they first run after
  // createStore has passed this line.
  const lastUpdate: LastUpdateTracker<'live' | 'coming'> = new LastUpdateTracker(actions)
  const onEnableChanged = vi.fn()
  function holdAnswers() {
    const answer = new Deferred<void>()
    server.answer = answer.promise
    return answer
  }
  const cycle = useBackgroundRequests({ lastUpdate, updateInterval: shallowRef(interval), onEnableChanged })
  return { ...actions, ...cycle, lastUpdate, onEnableChanged, holdAnswers }
}

beforeEach(() => void vi.useFakeTimers())

// The forced first load counts as one. At exactly 60,000 ms it is still fresh, at 60,001 ms it is
// stale. A clock set back by an hour puts the load in the future, which must also count as due.
it.each([
  { later: interval, loads: 1 },
  { later: interval + 1, loads: 2 },
  { later: -3_600_000, loads: 2 },
])('a page that is shown again $later ms after its load has loaded $loads times', async ({ later, loads }) => {
  const store = createStore()
  await store.initialRequests()
  vi.setSystemTime(Date.now() + later)
  await store.setBackgroundUpdateEnabled(true)
  expect(store.live).toHaveBeenCalledTimes(loads)
})

it('reloads everything on the timer, and nothing before its page has opened or after it was left', async () => {
  const store = createStore()
  await store.initialRequests()
  await store.syncState()
  expect(store.live).toHaveBeenCalledOnce()
  await store.setBackgroundUpdateEnabled(true)
  // No time has passed, but syncState forces both actions. The own option of `coming` wins over
  // the silent sweep for that action alone.
  await store.syncState({ silent: true }, { coming: { silent: false } })
  expect(store.live).toHaveBeenNthCalledWith(2, { silent: true }, undefined)
  expect(store.coming).toHaveBeenNthCalledWith(2, { silent: false }, undefined)

  await store.setBackgroundUpdateEnabled(false)
  await store.syncState()
  expect(store.live).toHaveBeenCalledTimes(2)
})

it('keeps the time of each group apart', async () => {
  const store = createStore()
  // The third round finds soccer still fresh, because the load of tennis has not touched its time.
  for (const live of ['soccer', 'tennis', 'soccer']) await store.syncBackgroundRequests({ groups: { live } })
  expect(store.live.mock.calls.map(([, group]) => group)).toEqual(['soccer', 'tennis'])
})

it('does not load twice when the page is shown during its first load, unless that load is outdated', async () => {
  const store = createStore()
  const answer = store.holdAnswers()
  const first = store.initialRequests()
  store.lastUpdate.invalidate('coming')
  // Not awaited here: the calls can end only after the answer is resolved on the next line.
  const shown = store.setBackgroundUpdateEnabled(true)
  answer.resolve()
  await Promise.all([first, shown])
  expect(store.live).toHaveBeenCalledOnce()
  expect(store.coming).toHaveBeenCalledTimes(2)
})

it('stays off when the page is left during its first load', async () => {
  const store = createStore()
  const answer = store.holdAnswers()
  // The sweep of the second call ends when the flag is already false again, so it does not report
  // "on" after the listener has heard "off".
  const calls = [
    store.initialRequests(),
    store.setBackgroundUpdateEnabled(true),
    store.setBackgroundUpdateEnabled(false),
  ]
  answer.resolve()
  await Promise.all(calls)
  expect(store.isBackgroundUpdateEnabled.value).toBe(false)
  expect(store.onEnableChanged).toHaveBeenLastCalledWith(false)
})

it('reports a failed action without failing, and finds it due again', async () => {
  const store = createStore()
  const failure = new Error('No answer')
  // Stands in for the whole loader once, so no time is written for `live`. The second sweep is not
  // forced and still loads it, while `coming` is fresh.
  store.live.mockRejectedValueOnce(failure)
  const unhandled = await collectUnhandled(async () => {
    await store.initialRequests()
    await store.syncBackgroundRequests()
  })
  expect(unhandled).toEqual([failure])
  expect(store.live).toHaveBeenCalledTimes(2)
  expect(store.coming).toHaveBeenCalledOnce()
})

it('lets callers await a condition of a store, in their order', async () => {
  const regionId = shallowRef('1')
  const left = new StoreConditionWatcher(
    () => regionId.value,
    (id, previous) => !id || (Boolean(previous) && id !== previous),
  )
  const told: string[] = []
  const waiting = ['first', 'second'].map((caller) => left.then((id) => void told.push(`${caller} ${id}`)))
  expect(told).toEqual([])
  regionId.value = '2'
  await Promise.all(waiting)
  expect(told).toEqual(['first 2', 'second 2'])
  // An empty id meets the condition without any change of region, and awaiting the watcher gives
  // the value that met it.
  regionId.value = ''
  expect(await left).toBe('')
})
