/*
 * Connects a lobby block to the lobby store. The props form the address under which sections and
 * flags are read, and showing the block loads that address and starts the jackpot updates.
 * Scrolling near the end of a section asks for its next page. A failed section rests in a map with
 * its timer until the pause is over or the block is hidden, which clears the timers and stops the
 * updates.
 */
import type { EgsLobbyType, TopWinnersPeriod } from '@/api'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { Timer } from '@/core/async'
import { useIsStanding, useWhileShown } from '@/core/utils/dom'
import type { VSwiperScrollEvent } from '@/ui-kit/navigation/VSwiperCss.vue'
import { computed, watch } from 'vue'
import { isGamesCategoryItem, isHistoryGamesItem, isTopWinnersItem, type LobbySection } from '../api/records'
import { useEgsLobbyStore } from '../stores/egsLobby.store'

const pauseAfterFailure = 10_000

export interface LobbyBlockOptions {
  lobbyType?: EgsLobbyType | undefined
  groupId?: string | undefined
  categoryId?: string | undefined
  excludeGameIds?: string[] | undefined
  /** Somebody else makes the first load. */
  preventItemsFetch?: boolean | undefined
  /** Among the sports: only the games that the customer has played recently. */
  isSport?: boolean | undefined
  isAllTab?: boolean | undefined
}

/** Loads a lobby and its further pages. Failures go to the global error handler. */
export function useLobbyBlock(props: Readonly<LobbyBlockOptions>) {
  const store = useEgsLobbyStore()
  const { isLoggedIn } = useIsLoggedIn()
  const isStanding = useIsStanding()
  const address = () => [props.lobbyType, props.groupId, props.categoryId] as const

  const isLoading = computed(() => store.getIsLoading(...address()))
  const hasFailed = computed(() => store.getHasFailed(...address()))
  const sections = computed(() => {
    const all = store.getLobbyItems(...address()).value
    return props.isSport ? all.filter(isHistoryGamesItem) : all
  })

  function load(): void {
    const { lobbyType: type, groupId: group, categoryId: category, excludeGameIds = [] } = props
    void store.loadLobbyItems({ type, group, category, excludeGameIds })
  }

  async function loadNextPage(lobbyItem: LobbySection): Promise<void> {
    const { groupId, isAllTab, excludeGameIds = [] } = props
    if (isGamesCategoryItem(lobbyItem)) {
      await store.loadMoreLobbyItemGames({ lobbyItem, groupId, isAllTab, excludeGameIds })
    } else if (isTopWinnersItem(lobbyItem)) await store.loadLobbyItemTopWinners({ lobbyItem })
  }

  /** Sections whose next page has failed: it is asked for again after a pause, however much is scrolled meanwhile. */
  const resting = new Map<LobbySection, number>()

  async function loadMore(section: LobbySection): Promise<void> {
    if (resting.has(section)) return
    try {
      await loadNextPage(section)
    } catch (error) {
      // Hiding the block clears the timers once, so a failure that arrives afterwards must not set
      // a new one that nobody would clear.
      if (isStanding()) {
        const timer = Timer.setTimeout(() => wake(section), pauseAfterFailure)
        resting.set(section, timer)
      }
      // The callers discard the promise, so the error surfaces as an unhandled rejection.
      throw error
    }
  }

  function wake(section: LobbySection): void {
    // The section must leave the map first, or loadMore would return at once.
    resting.delete(section)
    void loadMore(section)
  }

  function forgetFailures(): void {
    for (const timer of resting.values()) Timer.clearTimeout(timer)
    resting.clear()
  }

  function onSwiperScroll({ scrollLeft, offsetWidth, scrollWidth }: VSwiperScrollEvent, section: LobbySection): void {
    // Loads while less than three further widths remain to the right: with a width of 300 and a
    // content of 2000, from a scrollLeft of 800 on.
    if (scrollLeft + 4 * offsetWidth >= scrollWidth) void loadMore(section)
  }

  function onSectionScroll({ top, height }: DOMRect, section: LobbySection): void {
    // Loads once the section's bottom edge is at most two window heights from the top: in a window
    // of 800, when top + height is 1600 or less.
    if (2 * (window.innerHeight || document.documentElement.clientHeight) >= top + height) void loadMore(section)
  }

  function choosePeriod(filter: TopWinnersPeriod, lobbyItem: LobbySection): void {
    // Choosing the period already shown makes no request.
    if (isTopWinnersItem(lobbyItem) && filter !== lobbyItem.filter) {
      void store.loadLobbyItemTopWinners({ lobbyItem, filter, isReplace: true })
    }
  }

  useWhileShown(
    () => {
      // A guest has no recently played games, so nothing is loaded or refreshed for the sports
      // block.
      if (props.isSport && !isLoggedIn.value) return
      if (!props.preventItemsFetch) load()
      // These are the sections already stored; those that the load brings reach the updates
      // through the watcher below.
      store.startBackgroundJackpotsUpdate(sections.value)
    },
    () => {
      forgetFailures()
      store.stopBackgroundJackpotsUpdate()
    },
  )
  // On a first visit the sections arrive after the block.
  watch(sections, (shown) => isStanding() && store.startBackgroundJackpotsUpdate(shown))
  // Runs on login and on logout. The store empties its sections synchronously at that change, so
  // this load fills them for the new visitor.
  watch(isLoggedIn, load)

  return { sections, isLoading, hasFailed, load, onSwiperScroll, onSectionScroll, choosePeriod }
}
