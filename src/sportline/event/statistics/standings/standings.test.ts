/*
 * Mounts the league table block and checks which rows it draws, folded and unfolded. The helper
 * reduces the table body to a line of positions with marks, so each folded case compares a single
 * text. The second test clicks the same button twice, to follow the legend and the scroll event
 * through both states.
 */
import type { LeagueStanding } from '@/api'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { standings } from '../testing/records'
import StatisticLeagueStandingBlock from './StatisticLeagueStandingBlock.vue'

function show(leagueStandings: LeagueStanding[], ids: (string | null)[] = []) {
  const shown = mountOnPage(() =>
    h(StatisticLeagueStandingBlock, { leagueStandings, teams: ids.map((id) => ({ id })) }),
  )
  /** The positions; a star marks a highlighted row, dots a divider. */
  const rows = () =>
    shown.page
      .findAll('tbody tr')
      .map((row) => {
        // The divider is recognised first, because get throws when a row has no position cell.
        if (row.classes('standings-team-promotion-item--divider')) return '…'
        const star = row.classes('standings-team-promotion-item--highlighted') ? '*' : ''
        return row.get('.standings-team__position').text() + star
      })
      .join(' ')
  // Being a function, rows reads the table afresh on each call, also after a click.
  return { ...shown, rows }
}

/**
 * The second group has team ids 11 to 18 but positions 1 to 8, so team 12 stands second there.
 */
const twoGroups = [...standings(8), ...standings(8, { leagueTableId: 'B' }, 11)]
const spoilt = (index: number, changes: Partial<LeagueStanding>) =>
  standings(3).map((row, place) => (place === index ? { ...row, ...changes } : row))

// Of seven rows with teams 1 and 2, both centre on the second row, which leaves rows 1 to 3. With
// only one usable id the fold falls back to the top and bottom three, yet that team keeps its
// star. For teams of two groups, the first group holding either one is shown and the other is left
// out.
it.each([
  ['a league', standings(20), [], '1 2 3 … 18 19 20'],
  ['neighbours', standings(20), ['7', '8'], '6 7* 8* 9'],
  ['teams far apart', standings(20), ['3', '15'], '2 3* 4 … 14 15* 16'],
  ['six rows', standings(6), ['1', '2'], '1* 2* 3 4 5 6'],
  ['seven rows', standings(7), ['1', '2'], '1* 2* 3'],
  ['teams of two groups', twoGroups, ['12', '5'], '4 5* 6'],
  ['groups without an event', twoGroups, [], '1 2 3'],
  ['teams of another league', standings(20), ['98', '99'], ''],
  ['one team with an id', standings(20), ['2', null], '1 2* 3 … 18 19 20'],
  ['a single team', standings(3), ['2'], '1 2 3'],
  ['a first row without its tournament', spoilt(0, { tournamentName: null }), [], '2 3'],
  ['a first row that cannot open its group', spoilt(0, { leagueTableRound: null }), [], '2 3'],
  ['a later row that only names its group', spoilt(1, { leagueTableRound: null, seasonYear: null }), [], '1 2 3'],
  ['a row without position and team', spoilt(0, { sortPositionTotal: null, team: null }), [], '0 … 2 3'],
])('folded, with %s', (_, table, ids, expected) => {
  expect(show(table, ids).rows()).toBe(expected)
})

it('unfolds to all rows with a legend, and scrolls back when it folds', async () => {
  // Dropping the fifth row leaves a gap in the positions, which must not bring a divider into the
  // unfolded table.
  const { page, rows, texts } = show(standings(8).filter((_, index) => index !== 4))
  const emit = vi.spyOn(useEventsBus(), 'emit')
  vi.stubGlobal('scrollY', 500)
  expect(texts('tbody tr:first-child td')).toEqual(['30', '24', '4', '2', '70-20', '76'])
  expect(texts('.standings-team-promotion-legend-item')).toEqual([])

  await page.get('.statistic-expand-button').trigger('click')
  expect(rows()).toBe('1 2 3 4 6 7 8')
  // The first two rows share promotion id 1 under different names, so only the first name is
  // listed.
  expect(texts('.standings-team-promotion-legend-item')).toEqual(['Champions’ cup', 'Qualification', 'Relegation'])
  expect(emit).not.toHaveBeenCalled()

  await page.get('.statistic-expand-button').trigger('click')
  expect(emit).toHaveBeenCalledWith(AppBusEvent.LAYOUT_CONTENT_SET_SCROLL, { scrollTop: 440, smooth: true })
})
