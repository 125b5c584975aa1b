/*
 * Pins down the lobby's layout rules as tables of inputs and expected results: grid and tile for
 * each kind of list, columns by window width, slides, skeletons and the edit mode. The functions
 * are called directly and nothing is mounted, so a failing row points at a single rule.
 */
import type { LobbyGridType, LobbyItemType, LobbyLayout, LobbyWidget } from '@/api'
import { expect, it, vi } from 'vitest'
import { EgsLobbyItemLayoutType } from '../cards/lobbyEntry'
import { describeSection } from './describeSection'
import { EgsLobbyGridType, getGridType, getLobbyItemLayoutType } from './gridLayout'
import { calculateGridType, cutIntoSlides, findSlideAfterResize } from './slideLayout'
import { useEditMode } from './useEditMode'

// The rows with a size that has no effect matter as much as the others: LARGE changes neither the
// square row nor the jackpot column, and SMALL does not reach the winners. Only a plain SWIPE_LIST
// gives winners the small card.
it.each<[LobbyItemType, LobbyLayout, LobbyGridType | undefined, string, string]>([
  ['GAMES_CATEGORY', 'LIST', undefined, 'column-game-default', 'game-default'],
  ['GAMES_CATEGORY', 'SWIPE_LIST', 'LARGE', 'column-game-large', 'game-default'],
  ['GAMES_CATEGORY', 'SQUARE_SWIPE_LIST', 'SMALL', 'column-square-game-small', 'game-square'],
  ['GAMES_CATEGORY', 'SQUARE_ROWS_LIST', 'LARGE', 'square-row', 'game-square'],
  ['GAMES_CATEGORY', 'JACKPOT_SWIPE_LIST', 'LARGE', 'column-jackpot', 'game-jackpot'],
  ['TOP_WINNERS', 'SWIPE_LIST', 'SMALL', 'column-top-winner', 'top-winner-small'],
  ['TOP_WINNERS', 'SQUARE_SWIPE_LIST', 'SMALL', 'column-top-winner', 'top-winner-big'],
  ['GROUPS', 'SQUARE_LIST', undefined, 'column-group', 'group'],
])('%s in a %s of size %s: grid %s, tiles %s', (lobbyItemType, widgetId, lobbyGridType, gridType, tile) => {
  const grid = { lobbyItemType, widgetId, lobbyGridType }
  expect(getGridType(grid)).toBe(gridType)
  // Any position would do, as none of these lists is the big-and-small one.
  expect(getLobbyItemLayoutType(grid, 1)).toBe(tile)
})

it('makes every third tile of a big-and-small list wide', () => {
  const grid = { lobbyItemType: 'GAMES_CATEGORY', widgetId: 'BIG_SMALL_ROWS_LIST' } as const
  const wide = [0, 1, 2, 3, 4, 5, 6].filter(
    (position) => getLobbyItemLayoutType(grid, position) === EgsLobbyItemLayoutType.GAME_BIG_ROW,
  )
  expect(wide).toEqual([0, 3, 6])
})

// The pair 1200 and 1199 fixes the side on which the limit lies: 1200 itself still has eight
// columns.
it.each([
  [1200, 8],
  [1199, 6],
  [800, 5],
  [600, 4],
  [440, 3],
  [330, 2],
])('a block slide in a window of %d px has %d columns', (windowWidth, columns) => {
  const gridType = EgsLobbyGridType.COLUMN_GAME_DEFAULT
  expect(calculateGridType({ gridType, windowWidth, isSwiperBlock: true })).toBe(`column-${columns}`)
})

it('cuts entries into slides, and finds its place again when their size changes', () => {
  // The last slide is left short and not filled up.
  expect(cutIntoSlides([1, 2, 3, 4, 5], 2)).toEqual([[1, 2], [3, 4], [5]])
  expect(findSlideAfterResize(1, 4, 3)).toBe(1)
  expect(findSlideAfterResize(1, 4, 2)).toBe(3)
  expect(findSlideAfterResize(0, 2, 4)).toBe(-1)
})

// The cards are those of one row times the rows: 3 * 2 for winners, 6 * 1 for big and small, 10 *
// 2 for groups. The plain list asks for 0 rows and must still show one row of 12. Only winners get
// a period.
it.each<[LobbyItemType, LobbyWidget, number, number, string | undefined]>([
  ['TOP_WINNERS', 'SWIPE_LIST', 2, 6, 'MONTH'],
  ['GAMES_CATEGORY', 'BIG_SMALL_ROWS_LIST', 1, 6, undefined],
  ['GAMES_CATEGORY', 'LIST', 0, 12, undefined],
  ['GROUPS', 'SWIPE_LIST', 2, 20, undefined],
])('the skeleton of %s in a %s of %d rows has %d cards', (typeId, widgetId, swiperRowsNumber, cards, period) => {
  const { common } = describeSection(undefined, {
    typeId,
    widgetId,
    swiperRowsNumber,
    gridType: null,
    isSwiperBlock: null,
  })
  expect(common.lobbyItems).toHaveLength(cards)
  expect(common.topWinnersFilter).toBe(period)
})

it('reports the marked games once, in their order, when the editing ends', () => {
  const onDelete = vi.fn()
  const { onEditClick, toggleMark } = useEditMode(onDelete)
  onEditClick()
  // The second mark on the same game takes the first one back, so it is missing from the report.
  for (const id of ['b', 'twice', 'a', 'twice']) toggleMark(id)
  // Editing has begun above, so these taps end it, begin it again and end it again. The second
  // round marks nothing and must not report, hence the single call.
  for (let tap = 0; tap < 3; tap++) onEditClick()
  expect(onDelete.mock.calls).toEqual([[['b', 'a']]])
})
