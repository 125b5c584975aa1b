/*
 * Checks the number formats, the wins, the order of the result rows and the folding of the top
 * players. All but the last call plain functions; that one mounts the component and reads the
 * cells it draws.
 */
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { expect, it } from 'vitest'
import { h } from 'vue'
import {
  formatStatisticAverage,
  formatStatisticCount,
  formatStatisticMinutes,
  getResultRows,
  getWinsStatistic,
} from './figures'
import LeagueTopPlayers from './LeagueTopPlayers.vue'

it.each([
  [formatStatisticCount, 0, '0'],
  [formatStatisticCount, undefined, '-'],
  [formatStatisticAverage, 1.5, '1.50'],
  [formatStatisticAverage, Number.NaN, '-'],
  [formatStatisticMinutes, 23.46, "23.5'"],
])('%o writes %s as %s', (format, value, text) => {
  expect(format(value)).toBe(text)
})

it('takes for draws whatever has no winner', () => {
  // By the sums the draws would be 30 percent, by the average they are 25, so the expected values
  // show which source each one uses.
  const wins = getWinsStatistic({ sum: { matchesCount_overall: 10, win_overall: 7 }, average: { win_overall: 0.75 } })
  expect(wins).toMatchObject({ drawsValue: 3, drawsPercentage: 25, homeValue: 0, homePercentage: 0 })
})

// The counts add up to 15, so 6 gives 40.0 and each 3 gives 20.0. An object lists whole-number
// keys first and rising, which puts 2 before 10 and `many` last. Keys such as 1:0 are no whole
// numbers and stay as written.
it.each([
  { counts: { many: 3, 10: 3, 2: 3, 1: 6 }, rows: ['1 40.0', '2 20.0', '10 20.0', 'many 20.0'] },
  { counts: { '1:0': 0, '0:0': 0 }, rows: ['1:0 0.0', '0:0 0.0'] },
])('lists results by frequency: $rows', ({ counts, rows }) => {
  expect(getResultRows(counts).map(({ key, percentageFixed }) => `${key} ${percentageFixed}`)).toEqual(rows)
})

it('folds top players to five, with the server’s ranks and the position of the best only', async () => {
  // Six players leave one beyond the fold. Two share rank 1, so a rank counted from the row's
  // place would show 2 instead.
  const scorers = [1, 1, 3, 4, 5, 6].map((ranking) => ({
    ranking,
    name: 'Nord',
    position: 'Forward',
    value: 2,
    matchesPlayed: 0,
  }))
  const { page } = mountOnPage(() => h(LeagueTopPlayers, { leagueTopPlayers: { scorers, assists: null } }))
  const ranks = () => page.findAll('.top-player__ranking').map((cell) => cell.text())

  expect(ranks()).toEqual(['1.', '1.', '3.', '4.', '5.'])
  expect(page.findAll('.top-player__position')).toHaveLength(1)
  expect(page.findAll('.top-players__head')).toHaveLength(2)
  await page.get('.show-all-button').trigger('click')
  expect(ranks()).toHaveLength(6)
})
