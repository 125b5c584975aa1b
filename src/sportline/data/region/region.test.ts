/*
 * Runs the region store against a test backend, from the request to the getters. The tests look at
 * which paths were asked for, hold answers back so that loads overlap, or put a failure or a
 * hand-made response in place of one answer.
 */
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { expect, it } from 'vitest'
import { SportEventStatus } from '../records/enums'
import { eventResponse, eventsResponse, outrightEventResponse } from '../testing/responses'
import { useSportEventsRegionModule as useRegion } from './region.module'

const connected = useBackendInTests({ line: { frozen: true, live: 10 } })
const full = '/api-2/betline/events/all'
const changes = '/api-2/betline/changes/all'

/**
 * Empties the log while reading it, so a further call would tell only of later requests.
 */
const calls = () =>
  connected.server.requests
    .splice(0)
    .flat()
    .filter((path) => path.includes('/betline/'))
/**
 * Used up by one full request. The next one gets the backend's own answer, which the recovery
 * after a failure depends on.
 */
const answerOnce = (answer: object) =>
  connected.server.backend.mishaps.add({ kind: 'answer', operation: full, answer, times: 1 })

function twoRegions() {
  // The Set drops repeated ids, as two events of the same region would otherwise give the same id
  // twice.
  const [first = '', second = ''] = new Set(
    connected.server.backend.line.events.map(({ league }) => String(league.region.id)),
  )
  return { first, second }
}

it('loads a region in full behind the loader, and then its changes without', async () => {
  const { state, getters, actions } = useRegion()
  // The undefined step repeats the first region, whose tag is held, so only changes are asked for.
  // The third step is another region and needs the full list again.
  const loads = [{ id: twoRegions().first }, undefined, { id: twoRegions().second }]
  const hadLoader: boolean[] = []
  for (const config of loads) {
    const load = actions.loadRegion(config)
    // Read before the load is awaited, since the indicator is off again once it has ended.
    hadLoader.push(state.showLoadingIndicator)
    await load
  }

  expect(hadLoader).toEqual([true, false, true])
  expect(calls()).toEqual([full, changes, full])
  expect(getters.region?.id).toBe(twoRegions().second)
})

it('lets the answer for a region that was left neither show nor end the wait for the next', async () => {
  const { state, getters, actions } = useRegion()
  const lateFirst = connected.server.holdAnswer(full)
  const first = actions.loadRegion({ id: twoRegions().first })
  // The first request has to be at its held answer before the second hold is set up, so that each
  // hold belongs to its own region.
  await lateFirst.answered
  const lateSecond = connected.server.holdAnswer(full)
  const second = actions.loadRegion({ id: twoRegions().second })
  await lateSecond.answered

  lateFirst.release()
  await first
  // The first answer was dropped when the owner changed. Nothing is held yet, and the indicator
  // still belongs to the second load.
  expect(getters.isReady).toBe(false)
  expect(state.showLoadingIndicator).toBe(true)

  lateSecond.release()
  await second
  expect(getters.region?.id).toBe(twoRegions().second)
})

it('waits for the next region after an empty one', async () => {
  const { getters, actions } = useRegion()
  await actions.loadRegion({ id: '999999' })
  expect(getters.emptyRegionId).toBe('999999')

  // Not awaited, so the wait below begins while the empty answer is still held. Only the flag that
  // loadRegion has just reset keeps it from ending at once.
  void actions.loadRegion({ id: twoRegions().first })
  await actions.awaitStateIsLoaded()
  expect(getters.containEvents).toBe(true)
})

it('does not take a failed load for an empty region, and recovers with the next refresh', async () => {
  const { getters, actions } = useRegion()
  answerOnce({ errorCode: 'BROKEN', message: 'Broken' })
  await expect(actions.loadRegion({ id: twoRegions().first })).rejects.toThrow('Broken')
  // A failure counts as a finished load, but it must not name the region as empty.
  expect(getters).toMatchObject({ isLoaded: true, containEvents: false, emptyRegionId: null })

  // Background updates are still off, so this asks for nothing. The same call after the switch
  // loads the region that had failed.
  await actions.syncState(true)
  expect(getters.containEvents).toBe(false)
  actions.setBackgroundUpdateEnabled(true)
  await actions.syncState(true)
  expect(getters.containEvents).toBe(true)
})

it('counts outrights as events', async () => {
  const { getters, actions } = useRegion()
  answerOnce(eventsResponse([outrightEventResponse()]))
  await actions.loadRegion({ id: '1' })

  // The league holds nothing but the outright, so its total has to include it, or leagueElements
  // would leave the league out.
  expect(getters.containEvents).toBe(true)
  expect(getters.outrightEvents[0]?.counters.outright).toBe(1)
})

it("follows the slip's prices, and locks all of them on a return to the foreground", async () => {
  const { getters, actions } = useRegion()
  // Looked up anew each time, because locking makes a new response and with it a new tree.
  const runner = () => getters.leagueElements[0]?.sportEvents[0]?.sportEvent.markets[0]?.runners[0]
  answerOnce(eventsResponse([eventResponse()]))
  await actions.loadRegion({ id: '1' })

  const events = [{ event: 100, market: 10, runner: 1, odds: 1.5 }]
  useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events, source: 'slip' })
  expect(runner()).toMatchObject({ price: 1.5, status: SportEventStatus.Open })
  // No await is needed: the lock passes through the synchronous watcher into the state. The runner
  // reads as suspended although only the event was closed.
  useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  expect(runner()?.status).toBe(SportEventStatus.Suspended)
})
