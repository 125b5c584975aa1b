/*
 * Drives the league store against the test backend and checks its requests, its derived state and
 * its behaviour when answers come late. The `open` helper keeps the order the store needs:
 * identifier, loading configuration, then the first requests. Several tests hold answers back and
 * release them in a chosen order, so that a race runs the same way each time. Others replace an
 * answer or move the clock to reach a state the backend would not give by itself.
 */
import { KickoffPeriod } from '@/api'
import { useRootStore } from '@/core/app/stores/root'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { ServerTime } from '@/core/utils/date'
import { SportEventStatus, type SportsListFilter } from '@/sportline/data'
import { eventResponse, eventsResponse, outrightEventResponse } from '@/sportline/data/testing/responses'
import { expect, it, vi } from 'vitest'
import { useSportlineLeaguePageStore as useLeague } from './leaguePage.store'
import { LeaguePageSectionId } from './types'

const connected = useBackendInTests({ line: { frozen: true, live: 10 } })
const full = '/api-2/betline/events/all'
const changes = '/api-2/betline/changes/all'
const hour = 3_600_000

/**
 * Meant for one request only, which is why the test with the moving clock adds its answer again
 * before the second request.
 */
const answerWith = (operation: string, answer: object) =>
  connected.server.backend.mishaps.add({ kind: 'answer', operation, answer, times: 1 })

function leaguesOf(family: string): string[] {
  // Outrights are left out because `hasEvents` counts ordinary matches only. A league comes up
  // once for each of its events, so the set removes the repeats.
  const events = connected.server.backend.line.events.filter(
    ({ league, isOutright }) => league.sport.family === family && !isOutright,
  )
  return [...new Set(events.map(({ league }) => String(league.id)))]
}

/**
 * The promise ends with the events. A test that reads statistics must also let the server settle.
 */
function open(leagueId: string | undefined, filter?: SportsListFilter): Promise<void> {
  useLeague().setPageIdentifier({ sportFamily: 'soccer', leagueId })
  useLeague().setConfigForLeagueLoading({ leagueId, filter })
  return useLeague().initialRequests()
}

/** Statistics come by themselves. */
async function openWithStatistics(leagueId: string | undefined): Promise<void> {
  await open(leagueId)
  await connected.server.settle()
}

/**
 * Makes the customer a developer at the backend and in the root store. The store's flag is set
 * last, after the requests set off by creating the league store have settled.
 */
async function asDeveloper(): Promise<void> {
  connected.server.backend.world.isDeveloper = true
  useLeague()
  await connected.server.settle()
  useRootStore().isDevIP = true
}

it('asks a customer’s league for its events only, and afterwards for their changes', async () => {
  const store = useLeague()
  await open(leaguesOf('Soccer')[0])
  store.syncBackgroundRequests({ force: true })
  await store.awaitStateIsLoaded()

  // The pattern lets the statistics requests through as well, so one sent for an ordinary customer
  // would show up in the list and fail the comparison.
  const asked = connected.server.requests
    .flat()
    .filter((name) => /betline\/|League(Data|Stat|Stand|Play|Top)/.test(name))
  expect(asked).toEqual([full, changes])
  expect(store).toMatchObject({ hasEvents: true, hasStatistic: false, isLoadingIndicatorShown: false })
})

it('lets the answer for a league that was left neither show nor make the next one look empty', async () => {
  const store = useLeague()
  const [first, second] = leaguesOf('Soccer')
  // Both answers are held, and the second load starts while the first is still under way. That
  // makes the first answer arrive when the configuration already names the second league.
  const lateFirst = connected.server.holdAnswer(full)
  const firstLoad = open(first)
  await lateFirst.answered
  const lateSecond = connected.server.holdAnswer(full)
  const secondLoad = open(second)
  await lateSecond.answered

  lateFirst.release()
  await firstLoad
  // The first load has ended, yet its answer counts for nothing: the store still waits for the
  // second league and does not call it empty.
  expect(store).toMatchObject({ isReady: false, isLoaded: false, isEmptyLeague: false, isLoadingIndicatorShown: true })

  lateSecond.release()
  await secondLoad
  expect(store.leagueElement?.league.id).toBe(second)
})

it('drops all of the former league at once, and takes missing statistics for none', async () => {
  await asDeveloper()
  const store = useLeague()
  await openWithStatistics(leaguesOf('Soccer')[0])
  expect(store.leagueTopPlayers?.scorers).not.toHaveLength(0)

  // Not awaited yet. The next expectation runs before any new answer can arrive, so it shows that
  // the change of configuration alone hides the old data.
  const load = openWithStatistics(leaguesOf('Tennis')[0])
  expect(store).toMatchObject({ sportElement: null, leagueData: null, hasStatistic: false })
  await load
  // This league has events and league data but no statistics, so the missing records end as null
  // and not as a failure.
  expect(store).toMatchObject({ hasEvents: true, hasStatistic: false, leaguePlayoff: null })
  expect(store.leagueData?.leagueName).toBe(store.leagueElement?.league.name)
})

it('gets figures that agree with the table', async () => {
  await asDeveloper()
  const store = useLeague()
  await openWithStatistics(leaguesOf('Soccer')[0])
  const total = (values: unknown[] = []) => values.reduce<number>((sum, value) => sum + Number(value), 0)
  // Each game stands in the rows of two teams, hence the half. Four teams with 3 games each add up
  // to 12, which is 6 games.
  const games = total(store.leagueStandings?.map(({ matchesTotal }) => matchesTotal)) / 2

  // A win is entered for one team only, so the wins need no halving. Of the goals only the number
  // before the colon is summed, so 5:3 adds 5.
  expect(store.leagueMatchesStatistic?.sum).toMatchObject({
    matchesCount_overall: games,
    win_overall: total(store.leagueStandings?.map(({ winTotal }) => winTotal)),
    goals_overall: total(store.leagueStandings?.map(({ goalsTotal }) => goalsTotal?.split(':')[0])),
  })
  expect(total(Object.values(store.leagueMatchesResults?.overallResults ?? {}))).toBe(games)
})

// In the second row the customer picks the section that is already active. The id does not change,
// so only the store's count of changes can show that a choice was made.
it.each([
  { customer: 'waits', choice: undefined, section: LeaguePageSectionId.Statistic },
  { customer: 'uses the switch', choice: LeaguePageSectionId.EventsList, section: LeaguePageSectionId.EventsList },
])('opens a league without matches on $section when the customer $customer', async ({ choice, section }) => {
  await asDeveloper()
  answerWith(full, eventsResponse([]))
  const load = openWithStatistics(leaguesOf('Soccer')[0])
  // Falls between the start of the load and its end, the time in which a choice by the customer
  // has to outweigh the automatic one.
  if (choice) useLeague().setActiveSectionId(choice)
  await load
  expect(useLeague().activeSectionId).toBe(section)
})

it('splits the league by the carried period, which moves on with the clock', async () => {
  const store = useLeague()
  const now = ServerTime.now()
  // Seen from now, only event 102 at half an hour lies within the coming hour. Events 101 and 103,
  // at five and nine hours, go to the other part, which gives the totals 1 and 2.
  const events = [
    eventResponse({ id: 101, kickoff: now + 5 * hour }),
    eventResponse({ id: 102, kickoff: now + hour / 2 }),
    outrightEventResponse({ id: 103, kickoff: now + 9 * hour }),
  ]
  const parts = () =>
    store.regionElement?.leagues.map(({ key, counters, usedFilter }) => [
      key,
      counters.total,
      usedFilter?.activeKickoffPeriod,
    ])

  answerWith(full, eventsResponse(events))
  await open('1', { activeKickoffPeriod: KickoffPeriod.ONEHOUR })
  // The last entry is the part outside the range, and its key is the league's own without an
  // addition.
  const key = store.regionElement?.leagues.at(-1)?.key
  expect(parts()).toEqual([
    [`${key}_ONEHOUR__`, 1, KickoffPeriod.ONEHOUR],
    [key, 2, undefined],
  ])

  // Two hours later event 102 has begun and 101 is still three hours away. Nothing falls in the
  // hour ahead, so the first part vanishes and one entry holds all three events.
  vi.spyOn(ServerTime, 'now').mockReturnValue(now + 2 * hour)
  answerWith(full, eventsResponse(events))
  store.syncBackgroundRequests({ force: true })
  await store.awaitStateIsLoaded()
  expect(parts()).toEqual([[key, 3, undefined]])
})

it('locks its prices on the return to the foreground, until a fresh answer has come', async () => {
  const store = useLeague()
  const statuses = () => store.leagueElement?.sportEvents.map(({ sportEvent }) => sportEvent.status)
  await open(leaguesOf('Soccer')[0])
  // Background updates are off, as when the page is not on screen, so no update of their own
  // should replace the locked prices before the check.
  store.setBackgroundUpdateEnabled(false)

  useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  // Checked right after the event without any waiting, so the prices have to be locked at once and
  // not with the next answer.
  expect(statuses()).not.toContain(SportEventStatus.Open)
  store.setBackgroundUpdateEnabled(true)
  await store.awaitStateIsLoaded()
  expect(statuses()).toContain(SportEventStatus.Open)
})

it('asks anew after a return to the foreground, instead of unlocking its prices by an answer from before', async () => {
  const store = useLeague()
  const statuses = () => store.leagueElement?.sportEvents.map(({ sportEvent }) => sportEvent.status)
  await open(leaguesOf('Soccer')[0])
  await connected.server.settle()
  // This request is sent before the return to the foreground, but its answer is kept until after
  // it.
  const stale = connected.server.holdAnswer(changes)
  store.syncBackgroundRequests({ force: true })
  await stale.answered

  useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  // The newer answer is held too. Between the two releases only the older one can have reached the
  // store.
  const fresh = connected.server.holdAnswer(changes)
  store.syncBackgroundRequests({ force: true })
  const heldBefore = store.rawEventsResponse
  stale.release()
  // A new response object shows that the older answer was taken in. Without this wait the next
  // check could pass merely because nothing had arrived yet.
  await vi.waitUntil(() => store.rawEventsResponse !== heldBefore, 10_000)
  expect(statuses()).not.toContain(SportEventStatus.Open)

  await fresh.answered
  fresh.release()
  await store.awaitStateIsLoaded()
  expect(statuses()).toContain(SportEventStatus.Open)
})
