/*
 * Runs the same refresh tests against both kinds of stores, class-style modules and set-up stores,
 * which share their timing but read an interval of 0 differently. Each kind is started with a mock
 * refresh and gives back a pair of functions to pause and resume it. Fake timers move the clock,
 * so that the tests can check the exact millisecond of a refresh and count the timers still
 * pending.
 */
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { appEnvironment } from '@/core/env'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useModuleTimersStore,
  useStoreModule,
  useSyncState,
  type SyncStateOptions,
} from '.'

type Refresh = (silent: boolean) => Promise<void>

/** A class-style module that refreshes itself by the given function. */
function startModule(refresh: Refresh) {
  class TestActions extends BaseModuleActions {
    /**
     * A field is assigned during construction, after the base class has created its timer. This
     * works because timer and events look up `syncState` only when they call it.
     */
    override syncState = refresh
  }
  // Made anew for each start, so that each test has its own refresh function; the name is the one
  // that the configured intervals refer to.
  const testModule = createStoreModule(
    { state: BaseModuleState, getters: BaseModuleGetters, mutations: BaseModuleMutations, actions: TestActions },
    'test',
  )
  const { actions } = useStoreModule(() => testModule)
  return { pause: () => actions.stopAutoUpdate(), resume: () => actions.startAutoUpdate() }
}

/** A set-up store does it with `useSyncState`. */
function startSetupStore(refresh: Refresh, options?: SyncStateOptions) {
  const { pauseSyncState, resumeSyncState } = useSyncState(refresh, 'test', options)
  return { pause: pauseSyncState, resume: resumeSyncState }
}

const kinds = [
  { kind: 'a set-up store', start: startSetupStore },
  { kind: 'a module', start: startModule },
]

beforeEach(() => {
  vi.useFakeTimers()
  useEventsBus().initialize()
})

describe.each(kinds)('$kind', ({ kind, start }) => {
  const isModule = kind === 'a module'

  // A 0 by name stops a set-up store, while a module goes on to the default of 5,000. Without any
  // default a set-up store gets 0 and stops, but a module's getter still falls back to 60,000.
  it.each([
    { by: 'nothing', byName: {}, byDefault: 60_000, interval: 60_000 },
    { by: 'the default', byName: { other: 7_000 }, byDefault: 5_000, interval: 5_000 },
    { by: 'its name', byName: { test: 7_000 }, byDefault: 5_000, interval: 7_000 },
    { by: 'a 0 for its name', byName: { test: 0 }, byDefault: 5_000, interval: isModule ? 5_000 : 0 },
    { by: 'no default', byName: {}, byDefault: null, interval: isModule ? 60_000 : 0 },
    // A platform timer would take this for no wait at all.
    { by: 'a very long wait', byName: { test: 1e12 }, byDefault: 5_000, interval: 2 ** 31 - 1 },
  ])('refreshes at the interval given by $by, before its start and after', async ({ byName, byDefault, interval }) => {
    const timers = useModuleTimersStore()
    const refresh = vi.fn<Refresh>(async () => {})
    const configure = () => {
      timers.setDefaultTimeout(byDefault)
      timers.setModuleTimeouts(byName)
    }
    const expectInterval = async () => {
      refresh.mockClear()
      // Stops one millisecond short of the interval to show that nothing comes early. Where no
      // refresh is expected at all, 100 seconds without one count as proof.
      await vi.advanceTimersByTimeAsync((interval || 100_000) - 1)
      expect(refresh).not.toHaveBeenCalled()
      await vi.advanceTimersByTimeAsync(1)
      expect(refresh.mock.calls).toEqual(interval ? [[true]] : [])
    }
    configure()
    const { pause } = start(refresh)
    await expectInterval()
    // Moves to other settings first, so that configuring again is a real change that a running
    // store has to notice.
    timers.setDefaultTimeout(1_000)
    timers.setModuleTimeouts({})
    await vi.advanceTimersByTimeAsync(1_000)
    configure()
    // The watchers on the settings run in Vue's flush, and only then does the new wait begin.
    await nextTick()
    await expectInterval()
    pause()
  })

  it('waits for the end of a refresh, with one timer, whatever is asked meanwhile', async () => {
    const timers = useModuleTimersStore()
    const ends: (() => void)[] = []
    // Each refresh stays open until the test calls its `resolve` from `ends`.
    const refresh = vi.fn<Refresh>(() => new Promise((resolve) => ends.push(resolve)))
    const { pause, resume } = start(refresh)
    await vi.advanceTimersByTimeAsync(60_000)
    // Arrives during the refresh, so no timer may start yet. The 1,000 applies once the refresh
    // has ended: nothing after 999, the second call one millisecond later.
    timers.setModuleTimeouts({ test: 1_000 })
    await vi.advanceTimersByTimeAsync(10_000)
    expect(refresh).toHaveBeenCalledTimes(1)
    expect(vi.getTimerCount()).toBe(0)
    ends.pop()?.()
    await vi.advanceTimersByTimeAsync(999)
    expect(refresh).toHaveBeenCalledTimes(1)
    expect(vi.getTimerCount()).toBe(1)
    await vi.advanceTimersByTimeAsync(1)
    expect(refresh).toHaveBeenCalledTimes(2)

    // Paused while the second refresh is still open: its end must not plan another wait.
    pause()
    ends.pop()?.()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(refresh).toHaveBeenCalledTimes(2)
    expect(vi.getTimerCount()).toBe(0)
    resume()
    await vi.advanceTimersByTimeAsync(1_000)
    expect(refresh).toHaveBeenCalledTimes(3)
  })

  it('goes on after a refresh that failed, and reports the failure', async () => {
    const refresh = vi.fn<Refresh>(async () => {
      throw new Error('offline')
    })
    const reported = await collectUnhandled(async () => {
      start(refresh)
      // Covers the refreshes at 60,000 and 120,000; the second comes only if the first failure did
      // not end the cycle. The event below makes the third.
      await vi.advanceTimersByTimeAsync(120_000)
      useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE)
    })
    expect(refresh).toHaveBeenCalledTimes(3)
    expect(reported).toEqual([new Error('offline'), new Error('offline'), new Error('offline')])
  })

  it('refreshes at once, though paused, and only once for events that come together', async () => {
    const bus = useEventsBus()
    const refresh = vi.fn<Refresh>(async () => {})
    // Pausing stops only the timer; the event listeners stay.
    start(refresh).pause()
    bus.emit(AppBusEvent.SYNC_STORE_STATE)
    bus.emit(AppBusEvent.USER_LOGIN)
    // Lets the planned refresh begin, which also clears the way for the next one. Login and
    // resynchronisation came before it and share one call; the logout gets its own.
    await Promise.resolve()
    bus.emit(AppBusEvent.USER_LOGOUT)
    await Promise.resolve()
    // Silent: a customer who has just logged in must not be led away by the failure of some store.
    expect(refresh.mock.calls).toEqual([[true], [true]])
    // A refresh caused by an event does not set a paused timer going again.
    expect(vi.getTimerCount()).toBe(0)
  })

  it('plans nothing while the page is prerendered', () => {
    // Set before the start, since that is when the first wait would be planned.
    appEnvironment.ENV_PRERENDER = '1'
    start(async () => {})
    expect(vi.getTimerCount()).toBe(0)
  })
})

it('lets a set-up store keep out of logins, start suspended and set its own interval', async () => {
  const refresh = vi.fn<Refresh>(async () => {})
  const interval = ref(0)
  const { resumeSyncState } = useSyncState(refresh, interval, {
    disableLoginLogoutHandlers: true,
    suspendedByDefault: true,
  })
  useEventsBus().emit(AppBusEvent.USER_LOGIN)
  useEventsBus().emit(AppBusEvent.USER_LOGOUT)
  // A changed interval alone must not wake a store that was started suspended.
  interval.value = 3_000
  await vi.advanceTimersByTimeAsync(10_000)
  expect(refresh).not.toHaveBeenCalled()
  resumeSyncState()
  await vi.advanceTimersByTimeAsync(2_000)
  // Resuming a store that already runs must not begin its wait anew: 2,000 and 1,000 together make
  // the 3,000 since the first resume.
  resumeSyncState()
  await vi.advanceTimersByTimeAsync(1_000)
  expect(refresh).toHaveBeenCalledTimes(1)
  // For a store with its own interval, 0 ends the refreshes even while it is running.
  interval.value = 0
  await vi.advanceTimersByTimeAsync(10_000)
  expect(refresh).toHaveBeenCalledTimes(1)
  expect(() => useSyncState(refresh, '')).toThrow('Please provide timerName to use syncState')
})
