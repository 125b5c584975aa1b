/*
 * Checks the statistics from the client's side: a real backend listens, and a visitor asks it
 * through the same request functions that the application uses. The tests reach into the backend's
 * line to pick a match and end it by hand, then compare the answers with what the line holds. Each
 * test has a backend of its own, so a match ended in one is still running in the next.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { getBetlineLeagueStandings, getBetlineMatchEventStatistics, getBetlineMatchStatistics } from '@/api'
import { Backend } from '../server.ts'
import { Visitor } from '../testVisitor.ts'

let backend: Backend
let visitor: Visitor

// A fixed seed and a clock that stands still give every test the same start. The visitor needs the
// address that listening returns, so the order matters.
beforeEach(async () => {
  backend = new Backend({ seed: 1, now: () => Date.UTC(2030, 4, 1, 12), line: { frozen: true } })
  visitor = new Visitor(await backend.listen())
})
afterEach(() => backend.close())

/**
 * Relies on the seeded line having a running match of that family; without one the test breaks at
 * its first use.
 */
const liveMatch = (family: string) => backend.line.liveEvents.find(({ league }) => league.sport.family === family)!
const preview = (eventId: number) =>
  getBetlineMatchEventStatistics(visitor, ({ queries }) => queries.betLine.getMatchStatisticsEvent, {
    options: { eventId },
  })
const report = (eventId: number) =>
  getBetlineMatchStatistics(visitor, ({ queries }) => queries.betLine.getMatchStatistics, { options: { eventId } })
const table = async (eventId: number) =>
  (
    await getBetlineLeagueStandings(visitor, ({ queries }) => queries.betLine.getLeagueStandings, {
      options: { eventId },
    })
  ).standings!

it('reports a football match as the line played it', async () => {
  const match = liveMatch('Soccer')
  backend.line.end(match.id)
  const { resultScore, goals, teams } = await report(match.id)

  expect(resultScore).toBe(match.moment.score.join(':'))
  // Counts goals by side, so a goal told of the wrong team fails even if the total is right.
  expect(['HOME', 'AWAY'].map((side) => goals!.filter(({ team }) => team === side).length)).toEqual(match.moment.score)
  expect(teams!.map(({ id }) => Number(id))).toEqual(match.competitors.map(({ id }) => id))
  expect(teams![0]!.logo).toMatch(/^\/crests\//)
})

// Takes both answers before the match ends, since they are what the later ones are compared with.
it('counts a match that has ended in the table, but not among the games before it', async () => {
  const match = liveMatch('Soccer')
  const before = { preview: await preview(match.id), table: await table(match.id) }
  const hostPoints = (rows: typeof before.table) =>
    Number(rows.find(({ team }) => team!.id === before.preview.teams![0]!.id)!.pointsTotal)
  // A set of one number means that all teams have played equally often: once against each other
  // team, one game fewer than the table has rows.
  expect(new Set(before.table.map(({ matchesTotal }) => Number(matchesTotal)))).toEqual(
    new Set([before.table.length - 1]),
  )

  backend.line.end(match.id, [2, 1])
  // The host won 2:1, which is worth three points.
  expect(hostPoints(await table(match.id))).toBe(hostPoints(before.table) + 3)
  // The past holds only games with an earlier kick-off, so ending this one must change nothing in
  // it.
  expect(await preview(match.id)).toEqual(before.preview)
  expect((await report(match.id)).goals).toHaveLength(3)
})

// The questions are functions because this list is built before any backend exists; they run
// inside the test.
it.each([
  ['the report of a running match', () => report(liveMatch('Soccer').id)],
  ['a table in tennis', () => table(liveMatch('Tennis').id)],
  ['the past of an outright', () => preview(backend.line.events.find(({ isOutright }) => isOutright)!.id)],
  ['an event that never was', () => preview(1)],
])('does not know %s', async (_, ask) => {
  await expect(ask()).rejects.toMatchObject({ errorCode: 'UNKNOWN_EVENT_ID' })
})
