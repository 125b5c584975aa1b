import { noop, Timer } from '@/core/async'
import { onScopeDispose } from 'vue'
import { isGamesCategoryItem, isJackpotWidget, type LobbySection } from '../api/records'
import { useExternalGamesApi } from '../api/useExternalGamesApi'
import { useEgsGamesStore } from './egsGames.store'
import { renewJackpots } from './sectionChanges'

export const jackpotRequestInterval = 15_000

async function refreshJackpots(all: readonly LobbySection[]): Promise<void> {
  const sections = all.filter(isGamesCategoryItem).filter(({ widgetId }) => isJackpotWidget(widgetId))
  const gameIds = sections.flatMap(({ games }) => games.map(({ id }) => id))
  if (gameIds.length === 0) return
  const { games } = await useExternalGamesApi().getGames({ gameIds }, true)
  useEgsGamesStore().updateGames(games)
  for (const section of sections) renewJackpots(section, games)
}

/** The part of the lobby store that keeps the jackpots of one list of sections fresh. */
export function useJackpotRefresh() {
  let timer = 0

  function stopBackgroundJackpotsUpdate(): void {
    Timer.clearTimeout(timer)
    timer = 0
  }

  function startBackgroundJackpotsUpdate(sections: readonly LobbySection[]): void {
    stopBackgroundJackpotsUpdate()
    const ownTimer = Timer.setTimeout(async () => {
      await refreshJackpots(sections).catch(noop)
      // The refresh may have been stopped, or started for other sections, while the answer was on its way.
      if (timer === ownTimer) startBackgroundJackpotsUpdate(sections)
    }, jackpotRequestInterval)
    timer = ownTimer
  }

  onScopeDispose(stopBackgroundJackpotsUpdate)
  return { startBackgroundJackpotsUpdate, stopBackgroundJackpotsUpdate }
}
