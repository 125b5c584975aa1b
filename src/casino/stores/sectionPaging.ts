/*
 * Loads further pages into a lobby section, either of games or of top winners, by writing to the
 * section object that the caller passes. The section's isLoading flag admits one request at a
 * time, and its next holds the limit and offset of the following page, or null after the last.
 * Games that arrive also go to the shared games store.
 */
import { EgsGameType, EgsLobbyType, type TopWinnersPeriod } from '@/api'
import { isJackpotWidget, isSquareWidget, type GamesSection, type WinnersSection } from '../api/records'
import { useExternalGamesApi } from '../api/useExternalGamesApi'
import { useEgsGamesStore } from './egsGames.store'

interface MoreGamesRequest {
  lobbyItem: GamesSection
  groupId?: string | undefined
  isAllTab?: boolean | undefined
  excludeGameIds?: string[] | undefined
}

interface WinnersRequest {
  lobbyItem: WinnersSection
  filter?: TopWinnersPeriod
  isReplace?: boolean
}

// Nobody has asked for a further page, so it fails without a word.

export async function loadMoreLobbyItemGames(request: MoreGamesRequest): Promise<void> {
  const { lobbyItem: section, groupId, isAllTab, excludeGameIds } = request
  if (section.isLoading || !section.next) return
  // Nothing is awaited between the check and this line, so a second call in the same tick already
  // finds the flag set.
  section.isLoading = true
  try {
    const options = {
      type: EgsLobbyType.FASTGAMES,
      group: groupId,
      category: section.category.id,
      isAllTab,
      onlySquare: isSquareWidget(section.widgetId),
      isJackpot: isJackpotWidget(section.widgetId),
      limit: section.next.limit,
      offset: section.next.offset,
      ...(excludeGameIds && { excludeGameIds }),
    }
    const { games, next } = await useExternalGamesApi().getGames(options, true)
    // The server's order may have shifted between two pages.
    const shown = new Set(section.games.map(({ id }) => id))
    // With a and b shown and a page of b and c, only c is appended.
    const added = games.filter(({ id }) => !shown.has(id))
    section.games = [...section.games, ...added]
    // A grid asks again whenever its entries change, so a page that brings nothing must be the last.
    section.next = added.length > 0 ? next : null
    useEgsGamesStore().updateGames(games)
  } finally {
    // After a failure the games and next are as before, so the same page can be asked for again.
    section.isLoading = false
  }
}

export async function loadLobbyItemTopWinners(request: WinnersRequest): Promise<void> {
  const { lobbyItem: section, filter, isReplace = false } = request
  // A filter suffices without a next page, so another period can be loaded after the list has
  // reached its end.
  if (section.isLoading || !(section.next || filter)) return
  const shownFilter = section.filter
  const wantedFilter = filter ?? shownFilter
  section.isLoading = true
  if (isReplace) {
    section.showSkeleton = true
    // The new period shows before its answer comes; a failure puts the former one back.
    section.filter = wantedFilter
  }
  try {
    // With a next of limit 20 and offset 40, a replacement asks for 20 from 0 and a further page
    // for 20 from 40. Without a next neither is sent.
    const options = {
      gameType: section.gameType ?? EgsGameType.SLOTS,
      filter: wantedFilter,
      ...(section.next && { limit: section.next.limit, offset: isReplace ? 0 : section.next.offset }),
    }
    const { winners, next } = await useExternalGamesApi().getTopWinners(options, !isReplace)
    section.winners = isReplace ? winners : [...section.winners, ...winners]
    section.filter = wantedFilter
    section.next = winners.length > 0 ? next : null
    useEgsGamesStore().updateGames(winners.map(({ egsGame }) => egsGame))
  } catch (error) {
    section.filter = shownFilter
    throw error
  } finally {
    section.isLoading = false
    section.showSkeleton = false
  }
}
