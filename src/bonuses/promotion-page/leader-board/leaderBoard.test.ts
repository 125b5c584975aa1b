/*
 * Checks which row counts as the customer's own, and how the store pages through a board. The
 * first part calls boardRows on a fixed list; the second drives the store against the test
 * backend, with a refused request and a held answer.
 */
import { logger } from '@/core/logging'
import { describe, expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../../testing/bonusesForTests'
import { boardRows } from './boardRows'
import { useLeaderBoardStore } from './leaderBoard.store'

const player = (place: number, login: string | null) => ({ place, login, name: '', prize: '', score: 0 })
/**
 * Place 2 is held twice, so the place alone cannot tell the own row.
 */
const list = [player(1, 'a'), player(2, 'b'), player(2, 'c')]

// Without a login the first row of the same place is taken, hence "b". Place 0 counts as no place,
// so no row is added at the end.
it.each([
  { customer: 'shares a place', own: player(2, 'c'), marks: [false, false, true] },
  { customer: 'has no login', own: player(2, null), marks: [false, true, false] },
  { customer: 'shares a place, on the next page', own: player(2, 'd'), marks: [false, false, false, true] },
  { customer: 'has no place yet', own: player(0, 'd'), marks: [false, false, false] },
  { customer: 'does not take part', own: null, marks: [false, false, false] },
])('marks the own row when the customer $customer', ({ own, marks }) => {
  expect(boardRows(list, own).map(({ isOwn }) => isOwn)).toEqual(marks)
})

describe('the store', () => {
  const t = useBonusesInTests()
  const race = { actionUrl: 'coast-cup-race', id: 'coast-cup-race' }

  it('loads each page once, also after a failure, and stops at the end', async () => {
    const logged = vi.spyOn(logger, 'error').mockReturnValue()
    const store = useLeaderBoardStore()
    // The second call finds isLoading set and returns, so page 1 is requested once.
    await Promise.all([store.getLeaderBoard(race), store.getLeaderBoard(race)])
    t.refuse('getLeaderBoard')
    await store.getLeaderBoard(race)
    expect(logged).toHaveBeenCalledOnce()
    // The page number moves only after an answer, so the refused page 2 is still the next.
    expect(store.boards.get(race.id)).toMatchObject({ nextPage: 2, isLoading: false })

    // Pages of six give 6 + 6 + 6 + 2 rows. Three presses fetch the rest; the last two find
    // nextPage at 0.
    for (let press = 0; press < 5; press += 1) await store.getLeaderBoard(race)
    expect(new Set(store.boards.get(race.id)?.list.map(({ name }) => name)).size).toBe(20)
    expect(store.boards.get(race.id)?.list).toHaveLength(20)
  })

  it('drops an answer that was asked for before a reset', async () => {
    const store = useLeaderBoardStore()
    const held = t.holdAnswer('getLeaderBoard')
    const older = store.getLeaderBoard(race)
    await held.answered
    store.resetLeaderBoard()
    const newer = store.getLeaderBoard(race)
    held.release()
    await Promise.all([older, newer])
    // The older answer lands on the board that the reset dropped; were it shared, there would be
    // 12 rows.
    expect(store.boards.get(race.id)?.list).toHaveLength(6)
  })
})
