/*
 * Drives the store against two kinds of server. The local back end plays a match from live to
 * ended, while the stubbed operations show which requests go out, at what time, and what becomes
 * of late or failed ones. The last test calls the block builder alone.
 */
import type { MatchStatistics, MatchStatisticsItem } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { Deferred, noop } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { BetlineEventStatus, BetlineType } from '../wire/enums'
import { buildConfrontationBlocks } from './confrontationBlocks'
import { useSportlineEventStatisticStore } from './eventStatistic.store'

const { OPEN, CLOSED } = BetlineEventStatus
const { Live, Prematch } = BetlineType
const day = 86_400_000

/**
 * A second call within a test moves the same store on to another event, as the real page does.
 */
function openPage(id: number, statisticId?: string) {
  const store = useSportlineEventStatisticStore()
  store.setPageIdentifier({ sportFamily: 'soccer', sportEventId: String(id), statisticId })
  return store
}

describe('with the local back end', () => {
  const local = useBackendInTests({ line: { frozen: true } })

  async function openLiveMatch() {
    // The configuration has to come first, because the store asks for nothing while statistics are
    // switched off.
    await useSiteConfigStore().updateSiteConfigSettings()
    const { line } = local.server.backend
    // With fewer than two live events an id falls back to 0, which the store takes for no id.
    const [id = 0, otherId = 0] = line.liveEvents.map((event) => event.id)
    const store = openPage(id)
    await store.initialRequests()
    store.setCurrentLoadedMatchIdentifier({ id, status: OPEN, betline: Live })
    // Lets the watcher see the live match. Without this pause it would go straight from null to
    // the ended match and ignore the change.
    await nextTick()
    return { line, store, id, otherId }
  }

  it.each(['closes', 'goes missing'])('gets the report of a match that %s just after it was opened', async (end) => {
    const { line, store, id } = await openLiveMatch()
    // False, not null: the server was asked during the match and had no report yet.
    expect(store).toMatchObject({
      hasMatchStatistic: true,
      betlinePostMatchStatistics: false,
      statisticSportFamily: 'soccer',
    })

    line.end(id, [2, 1])
    // For 'goes missing' the expression is false, which is the store's sign for an event given up.
    store.setCurrentLoadedMatchIdentifier(end === 'closes' && { id, status: CLOSED, betline: Live })
    await local.server.settle()
    expect(store).toMatchObject({ hasPostMatchStatistics: true, betlinePostMatchStatistics: { resultScore: '2:1' } })
  })

  it('shows nothing of the event before on the page of the next one', async () => {
    const { store, otherId } = await openLiveMatch()
    // The false is filed under the first event, so on the next page it has to read as null.
    // Nothing is cleared in between; the new id alone must hide the old answers.
    store.setCurrentLoadedMatchIdentifier(false)
    openPage(otherId)
    expect(store).toMatchObject({
      currentLoadedMatchIdentifier: null,
      betlineMatchStatistics: null,
      betlineLeagueStandings: null,
      isPostMatchStatisticLoaded: false,
    })
    await store.initialRequests()
    expect(store.betlineMatchStatistics?.id).toBe(String(otherId))
  })
})

describe('with a stubbed server', () => {
  // Keeps the statistics requests and leaves out others, such as the one for the root settings.
  const ofStatistics = (calls: { name: string }[]) => calls.filter(({ name }) => name.startsWith('getBetline'))

  async function serve({ isEnabled = true, age = 0 } = {}) {
    await receiveSiteConfig({ sportLine: { sportEventStatisticsEnabled: isEnabled } })
    vi.useFakeTimers()
    // The date is worked out at the time of the request, so `age` is the age of the match when its
    // report is fetched.
    const answer = ({ eventId }: { eventId: number }): unknown => ({ id: String(eventId), matchDate: Date.now() - age })
    return stubOperations({
      // Never answers, so no later settings can replace the configuration received above.
      getRootSettings: () => new Promise(noop),
      getBetlineMatchEventStatistics: answer,
      getBetlineMatchStatistics: answer,
      // An empty table is still an answer, which the live case below needs: the timer skips
      // standings that are null.
      getBetlineLeagueStandings: () => ({ standings: [] }),
    })
  }

  it('asks nothing and lets nobody wait while switched off', async () => {
    const { calls } = await serve({ isEnabled: false })
    const store = openPage(1)
    await store.initialRequests()
    await store.setBackgroundUpdateEnabled(true)
    expect(ofStatistics(calls)).toEqual([])
    expect(store.isPostMatchStatisticLoaded).toBe(true)
  })

  it('asks for the statistics that a developer names', async () => {
    const { calls } = await serve()
    const store = openPage(1, '7')
    await store.initialRequests()
    // Three kinds of statistics are asked for, and each must use the named 7 instead of the
    // event's own 1.
    expect(ofStatistics(calls)).toMatchObject(
      Array.from({ length: 3 }, () => ({ options: { eventId: 7 }, silent: true })),
    )
    expect(store).toMatchObject({ hasMatchStatistic: true, hasPostMatchStatistics: true })
  })

  // A live match has no final report to correct, and a closed one no longer moves the table. Two
  // days exceed the one day in which a report may change, so the last case stays silent.
  it.each([
    { event: 'coming', betline: Prematch, status: OPEN, asked: [] },
    { event: 'live', betline: Live, status: OPEN, asked: ['getBetlineLeagueStandings'] },
    { event: 'live, page hidden', betline: Live, status: OPEN, isHidden: true, asked: [] },
    { event: 'closed', betline: Prematch, status: CLOSED, asked: ['getBetlineMatchStatistics'] },
    { event: 'closed two days ago', betline: Prematch, status: CLOSED, age: 2 * day, asked: [] },
  ])('refreshes only what can change: $event', async ({ betline, status, isHidden, age, asked }) => {
    const { calls } = await serve({ age })
    const store = openPage(1)
    await store.initialRequests()
    store.setCurrentLoadedMatchIdentifier({ id: 1, status, betline })
    await store.setBackgroundUpdateEnabled(!isHidden)
    // Empties the very array that the stub writes to, so that only requests made by the timers are
    // counted.
    calls.length = 0
    // Just over one interval of 60 seconds, so each timer gets exactly one turn.
    await vi.advanceTimersByTimeAsync(61_000)
    expect(ofStatistics(calls).map(({ name }) => name)).toEqual(asked)
  })

  it('hurries after an event is given up, until the report has come again', async () => {
    await serve()
    const store = openPage(1)
    await store.initialRequests()
    await store.setBackgroundUpdateEnabled(true)
    store.setCurrentLoadedMatchIdentifier({ id: 1, status: OPEN, betline: Live })
    // The watcher must have seen the live match, since it ignores a change from null to false.
    await nextTick()
    store.setCurrentLoadedMatchIdentifier(false)
    // After 19 seconds the short interval of 20 has not run out yet. The next 2 seconds pass it,
    // the report arrives and the usual minute returns.
    await vi.advanceTimersByTimeAsync(19_000)
    expect(store.sportlineEventStatisticUpdateInterval).toBe(20_000)
    await vi.advanceTimersByTimeAsync(2_000)
    expect(store.sportlineEventStatisticUpdateInterval).toBe(60_000)
  })

  it.each(['another event has opened', 'the page is gone'])('drops an answer that comes when %s', async (when) => {
    const { operations } = await serve()
    const late = new Deferred<Partial<MatchStatistics>>()
    const inTime = operations.getBetlineMatchStatistics
    // Only the first event has to wait; the second is answered at once, so its report is in place
    // before the late one comes.
    operations.getBetlineMatchStatistics = (input) => (input.eventId === 1 ? late.promise : inTime(input))
    const store = openPage(1)
    const first = store.initialRequests()
    if (when === 'the page is gone') store.clearStatistic()
    else await openPage(2).initialRequests()
    // The report of event 2, or null after clearing. Either must survive the late answer.
    const held = store.betlinePostMatchStatistics

    late.resolve({ id: '1' })
    await first
    expect(store.betlinePostMatchStatistics).toBe(held)
  })

  it('counts a failed report as none once the event is given up', async () => {
    const { operations } = await serve()
    vi.useRealTimers()
    operations.getBetlineMatchStatistics = () => Promise.reject(new Error('No answer'))
    const store = openPage(1)
    await collectUnhandled(() => store.initialRequests())
    // A failure by itself leaves the report unknown. Only together with the event being given up
    // does it count as none.
    expect(store.isPostMatchStatisticLoaded).toBe(false)
    store.setCurrentLoadedMatchIdentifier(false)
    expect(store).toMatchObject({ isPostMatchStatisticLoaded: true, betlinePostMatchStatistics: false })
  })
})

it('compares only the figures that have a name and both values', () => {
  // The empty type and total must become null and the empty percent 0, while the value '0' is a
  // real figure and has to stay.
  const shots: MatchStatisticsItem = {
    type: '',
    name: 'Shots',
    firstTeamValue: '9',
    firstTeamPercent: '45',
    firstTeamTotal: '12',
    secondTeamValue: '0',
    secondTeamPercent: '',
    secondTeamTotal: '',
  }
  // Each of the two copies breaks one condition, so only the first item may remain.
  const items = [shots, { ...shots, name: null }, { ...shots, secondTeamValue: null }]
  expect(buildConfrontationBlocks([{ type: null, groups: [{ type: null, items }] }])).toEqual([
    {
      type: null,
      name: 'Shots',
      host: { value: '9', percent: 45, total: '12' },
      guest: { value: '0', percent: 0, total: null },
    },
  ])
})
