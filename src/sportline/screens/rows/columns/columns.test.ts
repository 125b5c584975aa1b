/*
 * Checks the three steps that turn a market into a row of prices under a headline: choosing the
 * market type for the selected column, placing its runners in slots, and naming the columns. Most
 * cases are rows of a table that pair a small market with the expected result, built through the
 * testing helpers. The placing code remembers in its module which faults it has reported, so the
 * two log tests depend on no earlier test having reported the same fault.
 */
import { logger } from '@/core/logging'
import { RunnerTag } from '@/sportline/data'
import { marketOf, sportElementOf } from '@/sportline/data/testing/records'
import { runnerResponse } from '@/sportline/data/testing/responses'
import { describe, expect, it, vi } from 'vitest'
import { getColumnLabels } from './columnLabels'
import { selectMarketTypeForColumn } from './marketColumn'
import { placeRunnersInColumns } from './placeRunners'

const { HOME, DRAW, AWAY, OVER, UNDER, ODD, EVEN, YES, NO, OTHER, HOMEDRAW, HOMEAWAY, DRAWAWAY } = RunnerTag
const { sport } = sportElementOf()

/** The runners' ids count from 1. */
const marketWith = (cols: number, columns: number[]) =>
  marketOf({ cols, runners: columns.map((c, index) => runnerResponse({ id: index + 1, c })) })

describe('price slots', () => {
  // A runner's id is its place in `columns` plus one, so the expected slots show which runner went
  // where. In the first case runner 1 has column 2 and ends in the last slot. A column beyond the
  // layout, such as 2 in a market of two columns, is dropped without widening the row.
  it.each([
    { market: 'three columns, sent backwards', cols: 3, columns: [2, 1, 0], slots: ['3', '2', '1'] },
    { market: 'two columns', cols: 2, columns: [0, 1], slots: ['1', '2'] },
    { market: 'no draw', cols: 3, columns: [0, 2], slots: ['1', undefined, '2'] },
    { market: 'a runner outside', cols: 2, columns: [0, 2], slots: ['1', undefined] },
    { market: 'two columns in football', cols: 2, columns: [0, 1], spread: true, slots: ['1', undefined, '2'] },
  ])('$market', ({ cols, columns, spread = false, slots }) => {
    // With `spread`, a two-column market takes the three slots of its sport, and column 1 moves to
    // slot 2, which leaves the middle empty.
    const placed = placeRunnersInColumns({ market: marketWith(cols, columns), sport }, { preferSportCount: spread })
    expect(placed.map((runner) => runner?.id)).toEqual(slots)
  })

  it('are empty without a market', () => {
    // Only the type is handed over, so the number of slots comes from its two columns and not from
    // any runners.
    const marketType = marketWith(2, []).type
    expect(placeRunnersInColumns({ marketType, sport }, { preferSportCount: false })).toEqual([undefined, undefined])
  })

  it('follow the columns of an unusual market, with one warning', () => {
    // The spy has to be in place before the first call, because that call is the one that logs.
    const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})
    // Without a sport and with no layout for seven columns, each column keeps its own number as
    // its slot: runner 1 has column 6 and comes last, runner 2 has column 0 and comes first.
    const place = () => placeRunnersInColumns({ market: marketWith(7, [6, 0]) }, { preferSportCount: false })
    place()
    expect(place().map((runner) => runner?.id ?? '-')).toEqual(['2', '-', '-', '-', '-', '-', '1'])
    expect(warn).toHaveBeenCalledExactlyOnceWith('Cant find map size 7 for event 100')
  })

  it('go to the later of two runners in one column, with one error in the log', () => {
    const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
    // Both runners have column 1, so the second overwrites the first and slot 0 stays empty.
    const place = () => placeRunnersInColumns({ market: marketWith(2, [1, 1]) }, { preferSportCount: false })
    place()
    expect(place().map((runner) => runner?.id)).toEqual([undefined, '2'])
    // The fault is remembered by event and market id, which is why the second placing stays
    // silent.
    expect(error).toHaveBeenCalledOnce()
  })
})

it.each([
  { market: 'under first', listed: [UNDER, OVER], tags: [UNDER, OVER], labels: [UNDER, OVER] },
  { market: 'over first', listed: [UNDER, OVER], tags: [OVER, UNDER], labels: [OVER, UNDER] },
  { market: 'without tags', listed: [ODD, EVEN], tags: [undefined, undefined], labels: [EVEN, ODD] },
  { market: 'with one tag', listed: [UNDER, OVER], tags: [UNDER, undefined], labels: [UNDER, OVER] },
  { market: 'guest first', listed: [AWAY, HOME], tags: [AWAY, HOME], labels: [AWAY, HOME] },
  { market: 'no first', listed: [YES, NO], tags: [NO, YES], labels: [NO, YES] },
  { market: 'double chance', listed: [], tags: [HOMEDRAW, HOMEAWAY, DRAWAWAY], labels: [HOMEDRAW, HOMEAWAY, DRAWAWAY] },
  { market: 'nameless outcomes', listed: [], tags: [OTHER, OTHER, OTHER], labels: [HOME, DRAW, AWAY] },
  { market: 'an over beside something else', listed: [], tags: [OVER, OTHER], labels: [] },
  { market: 'four columns', listed: [], tags: [HOME, DRAW, AWAY, OTHER], labels: [] },
])('labels of a market, $market', ({ listed, tags, labels }) => {
  // Columns are numbered in the order of `tags`, then the list is reversed, so labels that
  // followed the order of the runners instead of their columns would fail here.
  const runners = tags.map((tag, c) => runnerResponse({ id: c, c, tags: tag ? [tag] : [] })).reverse()
  expect(getColumnLabels(marketOf({ cols: tags.length, selectionTypes: listed, runners }).type)).toEqual(labels)
})

it.each([
  { selectedColumnId: '1', hasColumns: true, type: '7' },
  { selectedColumnId: 'gone', hasColumns: true, type: '1' },
  { selectedColumnId: '2', hasColumns: true, type: undefined },
  { selectedColumnId: null, hasColumns: false, type: '7' },
])('column $selectedColumnId shows market type $type', ({ selectedColumnId, hasColumns, type }) => {
  // The order 7, 1, 5 matters: column 1 lists 5 before 7, yet 7 is expected because it comes first
  // among the market types.
  const allMarketsTypes = [7, 1, 5].map((marketTypeId) => marketOf({ marketTypeId }).type)
  // The ids are the indexes as strings: '0', '1' and '2'. None of the market types fits column
  // '2', and 'gone' matches no column and falls back to '0'.
  const columns = [['1'], ['5', '7'], ['9']].map((marketsPriority, id) => ({ id: `${id}`, name: '', marketsPriority }))
  const selected = selectMarketTypeForColumn({ columns: hasColumns ? columns : [], selectedColumnId, allMarketsTypes })
  expect(selected?.id).toBe(type)
})
