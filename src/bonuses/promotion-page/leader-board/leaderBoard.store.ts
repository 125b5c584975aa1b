import { getLeaderBoard as requestPage, type LeaderBoardPlace } from '@/api'
import { freshRead, getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { logger } from '@/core/logging'
import { useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowReactive } from 'vue'

const defaultPageSize = 6

export interface Board {
  list: readonly LeaderBoardPlace[]
  /** 0 after the last one. */
  nextPage: number
  customerPosition: LeaderBoardPlace | null
  isLoading: boolean
}

/** The boards of the open promotion. The main board's id is the action URL, a past one's the id of its tournament. */
export const useLeaderBoardStore = defineStore('leader-board', () => {
  const boards = shallowReactive(new Map<string, Board>())

  /** An answer under way goes to the board that asked for it, which nobody holds any more. */
  const resetLeaderBoard = () => boards.clear()
  useSessionEnd(resetLeaderBoard)

  /** Loads the board's next page. Never fails: the rows stay, and the same page is asked for the next time. */
  async function getLeaderBoard({ actionUrl, id }: { actionUrl: string; id: string }): Promise<void> {
    const board =
      boards.get(id) ?? shallowReactive<Board>({ list: [], nextPage: 1, customerPosition: null, isLoading: false })
    boards.set(id, board)
    if (board.isLoading || board.nextPage === 0) return

    board.isLoading = true
    try {
      const pageSize = useSiteConfigStore().promotionsBlock?.leaderboardPageSize || defaultPageSize
      const { winners, nextPage, customerPosition } = await requestPage(
        getApiClient(),
        (data) => data.queries.promotions.getLeaderBoard,
        {
          options: { actionUrl, page: board.nextPage, pageSize, ...(id !== actionUrl && { tournamentId: Number(id) }) },
        },
        freshRead(false),
      )
      board.list = [...board.list, ...(winners ?? [])]
      board.nextPage = nextPage ?? 0
      board.customerPosition = customerPosition
    } catch (error) {
      logger.error('[LeaderBoardActions] leaderBoardRequest error', error)
    } finally {
      board.isLoading = false
    }
  }

  return { boards, getLeaderBoard, resetLeaderBoard }
})
