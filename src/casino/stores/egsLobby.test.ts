/*
 * Exercises the lobby store and its helpers against a test backend. The helper open loads one
 * lobby and returns readers for its sections, while refuseOnce makes a chosen operation fail a
 * single time. The tests cover sorting out sections, paging, changing the winners' period,
 * favourites and visits, logout during a request, and the jackpot timer.
 */
import { getApiClient } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { Deferred } from '@/core/async'
import { expect, it, vi } from 'vitest'
import { isGamesCategoryItem, isTopWinnersItem, splitLobby } from '../api/records'
import { logIn } from '../testing/logIn'
import { useEgsGamesStore } from './egsGames.store'
import { useEgsLobbyStore } from './egsLobby.store'

const t = useBackendInTests()

async function open(request: { group?: string; category?: string } = {}) {
  const store = useEgsLobbyStore()
  await store.loadLobbyItems(request)
  const sections = store.getLobbyItems(undefined, request.group, request.category)
  const gamesOf = (id: string) => sections.value.filter(isGamesCategoryItem).find(({ category }) => category.id === id)!
  // Reads the section anew on each call, so later changes to its games are seen.
  const idsOf = (id: string) => gamesOf(id).games.map((game) => game.id)
  return { store, sections, gamesOf, idsOf, winners: sections.value.find(isTopWinnersItem)! }
}

const refuseOnce = (operation: string) =>
  t.server.backend.mishaps.add({
    kind: 'answer',
    operation,
    times: 1,
    answer: { errors: [{ message: 'No', extensions: { errorCode: 'NO', message: 'No' } }] },
  })

it('keeps the four kinds of section, drops others, and collects the games of categories and winners', async () => {
  const { sections, gamesOf, winners } = await open()
  // The copy differs from the winners only in its typeId, so that alone must be the reason for
  // dropping it.
  const unknown = Object.assign({ ...winners }, { typeId: 'TOURNAMENTS' })
  const { items, games } = splitLobby([gamesOf('new'), unknown, winners])
  expect(items).toEqual([gamesOf('new'), winners])
  expect(games).toEqual([...gamesOf('new').games, ...winners.winners.map(({ egsGame }) => egsGame)])
  expect(new Set(sections.value.map(({ typeId }) => typeId)).size).toBe(4)
  expect(useEgsGamesStore().getGameByUrl('fastgames', 'darts').value?.id).toBe('darts')
})

it('pages to the end: one request at a time, no game twice, and again after a failure', async () => {
  const { store, gamesOf, idsOf } = await open()
  const lobbyItem = gamesOf('all-games')
  const [firstGame] = lobbyItem.games
  refuseOnce('getEgsGames')
  await expect(store.loadMoreLobbyItemGames({ lobbyItem })).rejects.toThrow('No')

  lobbyItem.next = { limit: 12, offset: 10 }
  // Two calls at once bring a single page: an offset of 10 and a limit of 12 end in 22 games.
  await Promise.all([store.loadMoreLobbyItemGames({ lobbyItem }), store.loadMoreLobbyItemGames({ lobbyItem })])
  expect(idsOf('all-games')).toHaveLength(22)
  while (lobbyItem.next) await store.loadMoreLobbyItemGames({ lobbyItem })
  expect(idsOf('all-games')).toEqual([...new Set(idsOf('all-games'))])
  // Paging adds to the list and keeps the game objects that were already there.
  expect(lobbyItem.games[0]).toBe(firstGame)

  // Offset 0 asks for games that the section already has, so the page adds nothing.
  lobbyItem.next = { limit: 12, offset: 0 }
  await store.loadMoreLobbyItemGames({ lobbyItem })
  expect(lobbyItem.next, 'a page without new games ends the paging').toBeNull()
})

it('replaces the winners for another period, and keeps the old period when that fails', async () => {
  const { store, winners: lobbyItem } = await open({ group: 'fastgames' })
  const before = lobbyItem.winners
  refuseOnce('getEgsTopWinners')
  const failing = store.loadLobbyItemTopWinners({ lobbyItem, filter: 'DAY', isReplace: true })
  // Checked before the answer is awaited: the new period and the skeleton must appear at once.
  expect(lobbyItem).toMatchObject({ filter: 'DAY', showSkeleton: true })
  await expect(failing).rejects.toThrow('No')
  // The failure brings back the former period along with its winners.
  expect(lobbyItem).toMatchObject({ filter: 'ALL_TIME', showSkeleton: false, isLoading: false, winners: before })

  await store.loadLobbyItemTopWinners({ lobbyItem, filter: 'DAY', isReplace: true })
  expect(lobbyItem.filter).toBe('DAY')
  expect(lobbyItem.winners).toHaveLength(before.length)
  expect(lobbyItem.winners).not.toEqual(before)
})

it('puts marked and visited games first, if they are of the kind of the section', async () => {
  await logIn('1000001')
  const main = await open()
  const { store, idsOf } = await open({ category: 'MY_GAMES' })
  const games = useEgsGamesStore()
  // Makes a game that the store knows but whose kind differs from that of the sections under test.
  games.updateGames([{ ...games.getGameById('nard')!, id: 'slot', url: 'slot', typeId: 'SLOTS' }])

  store.setFavorite(['nard', 'slot', 'unknown', 'captain-gull'], true)
  store.setFavorite(['darts'], false)
  // 'slot' is of the wrong kind, 'unknown' has no stored game, and 'darts' was unmarked. The
  // marked games lead in the order of their ids.
  expect(idsOf('FAVOURITE_GAMES')).toEqual(['nard', 'captain-gull', 'quiet-garden'])
  // The main lobby was loaded separately, so the mark has to reach other lobbies than the one
  // opened last.
  expect(main.gamesOf('popular').games.find(({ id }) => id === 'nard')?.isFavorite).toBe(true)

  store.setVisitedGame(games.getGameById('pendulum'))
  store.setVisitedGame(games.getGameById('slot'))
  // The visited slot leaves no trace, and the visited pendulum stands first.
  expect(main.idsOf('HISTORY_GAMES')).toEqual(['pendulum', 'darts', 'shootout'])
})

it("shows nobody the last customer's games, not even from an answer that comes late", async () => {
  await logIn('1000001')
  const { store, sections } = await open()
  // This address has no sections yet, so its request starts without waiting for a redraw and is
  // under way when the customer logs out.
  const late = store.loadLobbyItems({ category: 'MY_GAMES' })
  void getApiClient().flush()
  useAuthStore().setLoggedIn(false)
  // The load may fail or succeed; only what it leaves in the sections matters.
  await late.catch(() => {})
  expect(sections.value).toEqual([])
  expect(store.getLobbyItems(undefined, undefined, 'MY_GAMES').value).toEqual([])
})

it('refreshes jackpots every 15 seconds, past a failure, until it is stopped in the middle of a request', async () => {
  const { store, sections, gamesOf } = await open()
  await t.server.settle()
  const [risen, emptied] = gamesOf('jackpots').games
  const answers: Deferred<object>[] = []
  // push returns the new length, so length - 1 is the index of the Deferred just added. Each
  // request hangs until the test settles it.
  stubOperations({ getEgsGames: () => answers[answers.push(new Deferred()) - 1]?.promise })
  vi.useFakeTimers()

  store.startBackgroundJackpotsUpdate(sections.value)
  // A second start must not add a second timer; the count of requests at the end would show it.
  store.startBackgroundJackpotsUpdate(sections.value)
  await vi.advanceTimersByTimeAsync(15_000)
  // The next request must still come 15 seconds later.
  answers[0]?.reject(new Error('offline'))
  await vi.advanceTimersByTimeAsync(15_000)
  // The second request is still open here. Its answer is taken in, but no further request may
  // follow in the next 60 seconds.
  store.stopBackgroundJackpotsUpdate()
  answers[1]?.resolve({
    games: [
      { ...risen, jackpot: { amount: { value: 7 } } },
      { ...emptied, jackpot: null },
    ],
  })
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()

  expect(answers).toHaveLength(2)
  // The answer carries only a value, so the currency has to survive from the earlier amount.
  expect(gamesOf('jackpots').games[0]?.jackpot?.amount).toEqual({ currency: 'RUB', value: 7 })
  // An answer without a jackpot leaves the game as the very same object.
  expect(gamesOf('jackpots').games[1]).toBe(emptied)
})
