/*
 * Mounts the post-match statistics over stubbed server operations and checks the sections, hints
 * and scores that appear. Each test hands its changes to the helper, which stubs the answers, sets
 * the event in the store, waits for the first requests and only then mounts. The tests therefore
 * start with the data in place and compare plain texts read from the page.
 */
import type { MatchEventStatistics, MatchStatistics } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { noop } from '@/core/async'
import { useSportlineEventStatisticStore } from '@/sportline/data'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { expect, it } from 'vitest'
import { h, nextTick } from 'vue'
import SportlineEventPostMatchStatistic from './SportlineEventPostMatchStatistic.vue'
import { matchStatistics, pastMatch, postMatchStatistics, scores, standings } from './testing/records'

/**
 * The first argument changes the statistics known before the match, the second those of the
 * finished match; the league table has twenty rows in every test.
 */
async function show(before: Partial<MatchEventStatistics>, after: Partial<MatchStatistics> = {}) {
  await receiveSiteConfig({ sportLine: { sportEventStatisticsEnabled: true } })
  // The settings request gets a promise that never settles, so no settings arrive during a test.
  stubOperations({
    getRootSettings: () => new Promise(noop),
    getBetlineMatchEventStatistics: () => matchStatistics(before),
    getBetlineMatchStatistics: () => postMatchStatistics(after),
    getBetlineLeagueStandings: () => ({ standings: standings(20) }),
  })
  const store = useSportlineEventStatisticStore()
  // The event is set first because the requests on the next line take no arguments of their own.
  store.setPageIdentifier({ sportFamily: 'soccer', sportEventId: '1' })
  await store.initialRequests()

  const shown = mountOnPage(() => h(SportlineEventPostMatchStatistic, { isDisplayHeadline: true }))
  // The headline wakes the theme store, which saves its choice.
  stubOperations({ getRootSettings: () => new Promise(noop), setCoookie: () => ({ cookies: [] }) })
  // Lists the parts in page order; one without an id is reported as the disclaimer.
  const sections = () =>
    shown.page
      .findAll('.list-item-accordion, .match-statistic-disclaimer')
      .map((part) => part.attributes('id') ?? 'disclaimer')
  // Joins the spans of each column with a colon, so 6 and 4 read as 6:4.
  const columns = (selector: string) =>
    shown.page.findAll(selector).map((column) =>
      column
        .findAll('span')
        .map((score) => score.text())
        .join(':'),
    )
  return { ...shown, store, sections, columns }
}

const [results, figures] = ['results-of-the-match', 'teams-confrontation-statistic']

// An empty team list removes the league table as well, although twenty rows still arrive. In these
// cases the disclaimer is missing only where the results stand alone.
it.each([
  ['everything', {}, {}, [results, figures, 'history-of-games', 'last-matches', 'league-standings', 'disclaimer']],
  ['no teams', { teams: [] }, {}, [results, figures, 'disclaimer']],
  ['neither teams nor figures', { teams: null }, { periods: null }, [results]],
  [
    'no earlier games',
    { joinMatches: null, homeMatches: null, awayMatches: [], zazoze24Head2Head: null },
    { periods: [] },
    [results, 'league-standings', 'disclaimer'],
  ],
])('draws the sections that it has data for: %s', async (_, before, after, expected) => {
  expect((await show(before, after)).sections()).toEqual(expected)
})

it('tells the earlier games from each side', async () => {
  // The host's list holds a win, a draw, a defeat on penalties and a match without a winner. That
  // last one gives no hint but still counts in the total, hence 25% from one win in four. The
  // guest's empty list gives 0% and no subtitle.
  const { page, texts } = await show({
    awayMatches: [],
    homeMatches: [...matchStatistics().homeMatches!, pastMatch({ winner: null })],
  })
  const hints = page.findAll('.sport-event-match-statistic [title]').map((mark) => mark.attributes('title'))

  // Three wins each and one draw in seven games, each share rounded separately.
  expect(texts('.statistic-chart-bar')).toEqual(['42.9%', '14.3%', '42.9%'])
  expect(hints).toEqual(['WIN', 'DRAW', 'LOSE_ON_PENALTY'].map((end) => `MATCH_STATISTIC_RESULT_INDICATOR_${end}`))
  expect(texts('.last-matches-statistic-result-percentages')).toEqual(['25%', 'MATCH_STATISTIC_WINS_PERCENTAGE', '0%'])
  expect(texts('.sport-event-statistic-subtitle')).toEqual(['MATCH_STATISTIC_LAST_GAMES_RESULTS: Northern Harbour'])
})

// Tennis shows the first set and then the sets won. Soccer ignores the list of scores, and with no
// result it falls back to 0:0.
it.each([
  ['Tennis', ['6:4', '2:1']],
  ['Soccer', ['0:0']],
])('scores an earlier game in %s', async (family, expected) => {
  // Winner and Sets come before the first set here, so the code has to skip both to reach 6:4.
  const game = pastMatch({
    resultScore: null,
    resultScores: scores({ Winner: '1', Sets: '2:1', Set1: '6:4', Set2: '1:6' }),
  })
  const { columns } = await show({ joinMatches: [game] }, { family })
  expect(columns('#history-of-games .sport-event-match-statistic__scores')).toEqual(expected)
})

// Sets precede the final score and periods follow it. The first hockey case adds 1:0 for overtime,
// from 2:2 to 3:2; in the second, an overtime score that is no number adds nothing.
it.each([
  ['Tennis', '2:0', { Set1: '6:4', Set2: '6:3', Sets: '2:0' }, ['6:4', '6:3', '2:0']],
  ['IceHockey', '3:2', { P1: '2:2', FT: '2:2', OT: '3:2' }, ['3:2', '2:2', '1:0']],
  ['IceHockey', '3:2', { FT: '2:2', OT: 'won' }, ['3:2']],
  ['Basketball', null, { Q1: '20:18' }, ['20:18']],
  ['Darts', '6:3', { Set1: '3:1' }, ['6:3']],
])('orders the score columns of %s %s', async (family, resultScore, values, expected) => {
  const { columns } = await show({}, { family, resultScore, scores: scores(values) })
  expect(columns('.post-match-statistic-simple-result-score__scores')).toEqual(expected)
})

// The 4 : 3 comes from the default record's penalties; without scores that line is gone, and a
// missing result shows dashes.
it.each([
  [{ resultScore: '3:1' }, ['3', '1', '4 : 3']],
  [{ resultScore: null, scores: null }, ['-', '-']],
])('heads the report of %j', async (after, expected) => {
  const { texts } = await show({}, after)
  expect(texts('.headline-mobile__score, .headline-mobile__penalty-score-line')).toEqual(expected)
})

it('takes everything away when the page goes on to another event', async () => {
  const { store, sections } = await show({})
  store.setPageIdentifier({ sportFamily: 'soccer', sportEventId: '2' })
  // Vue updates the page asynchronously, so the check has to wait for the next tick.
  await nextTick()
  expect(sections()).toEqual([])
})
