/*
 * Listens to the window's messages while the page is shown and turns those of the game's frame
 * into navigation. The sender is checked first, then a message is tried as an exit, then handed to
 * the scroll protocol if the active game belongs to that group, and otherwise read as a wish for
 * the lobby or another game. A shared flag and a shared request order keep a late lookup from
 * overriding a newer wish or an exit under way.
 */
import type { EgsGame } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { RequestOrder } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { useQuickBetsStore } from '../stores/quickBets.store'
import { isExitMessage, readGameWish } from './actionProtocol'
import { isFromFrame } from './gameFrame'
import { scrollProtocolGroupId } from './useScrollProtocol'

interface GameMessagesOptions {
  getFrameWindow: () => Window | null | undefined
  receiveScrollMessage: (data: unknown) => void
  followFrame: (game: EgsGame) => Promise<void>
}

/** Hears the game's frame and nobody else. A game can lead to the lobby or to another game, nowhere else. */
export function useGameMessages({ getFrameWindow, receiveScrollMessage, followFrame }: GameMessagesOptions): void {
  const router = useAppRouter()
  const store = useQuickBetsStore()
  const lookups = new RequestOrder()
  let isLeaving = false

  async function openLobby(): Promise<void> {
    // The exit page repeats its message ten times a second, and each new navigation would cancel the one before.
    if (isLeaving) return
    isLeaving = true
    try {
      await router.replace({ name: RouteName.QUICK_BETS })
    } finally {
      isLeaving = false
    }
  }

  async function switchGame(gameId: string): Promise<void> {
    const isLatest = lookups.supersede()
    const frame = getFrameWindow()
    const game = await store.getGameById(gameId).catch(() => 'failed' as const)
    // The lookup takes time. Its answer is dropped if a newer wish has come, if the frame's window
    // is no longer the one that asked, or if the way to the lobby has begun.
    if (!isLatest() || frame !== getFrameWindow() || isLeaving) return
    // A failed lookup leads to the lobby, while an unknown game or the one already active changes
    // nothing.
    if (game === 'failed') await openLobby()
    else if (game && game.id !== store.activeGame?.id) await followFrame(game)
  }

  function receive(event: MessageEvent<unknown>): void {
    if (!isFromFrame(event, getFrameWindow())) return
    if (isExitMessage(event.data)) return void openLobby()
    if (store.activeGame?.group.id === scrollProtocolGroupId) return receiveScrollMessage(event.data)
    const wish = readGameWish(event.data)
    if (wish) void (wish.to === 'lobby' ? openLobby() : switchGame(wish.gameId))
  }

  useWhileShown(
    () => window.addEventListener('message', receive),
    () => window.removeEventListener('message', receive),
  )
}
