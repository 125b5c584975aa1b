import { EgsStartCodeType, type EgsGame } from '@/api'
import { isTransportError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { AnalyticsModalType, PresetName, useAsk } from '@/core/app/ui-state/dialogs'
import { RequestOrder } from '@/core/async'
import { BtrKey, toError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { StringUtils } from '@/core/utils/text'
import { computed, onBeforeUnmount, shallowReadonly, shallowRef, watch } from 'vue'
import { getQuickBetsGameRoute } from '../cards/gameNavigation'
import { useQuickBetsStore } from '../stores/quickBets.store'
import { getFramePolicy } from './gameFrame'
import { useWidgetAddress } from './useWidgetAddress'

/** Starts the game of the page's address, and again when the address or the login changes. */
export function useGameStart() {
  const router = useAppRouter()
  const store = useQuickBetsStore()
  const { $t } = useI18n()
  const ask = useAsk()
  const isOnGamePage = () => router.currentRoute.value.name === RouteName.QUICK_BETS_DETAILS
  /** The address of a game that the frame has opened by itself. */
  let runningPath: string | undefined
  const starts = new RequestOrder()
  /** The start has not reached the server, or its answer has not come back. */
  const isStartLost = shallowRef(false)

  /** The server's answer, if it is one that may be shown. */
  const startedGame = computed(() => {
    const answer = store.startGameData
    if (!answer?.gameUrl) return undefined
    const address = answer.startCode === EgsStartCodeType.HTML_INJECTION ? useWidgetAddress() : answer.gameUrl
    return getFramePolicy(address) && answer
  })

  /** The frame goes first: a game that keeps naming other games would cancel the way out. */
  function leave(): void {
    store.clearStartGameData()
    // Not a step back, which a game that has added entries to the history would take for its own.
    if (isOnGamePage()) void router.replace({ name: RouteName.QUICK_BETS })
  }

  async function refuse(message: string): Promise<void> {
    const text = BtrKey.isBtrKey(message) ? $t(BtrKey.normalizeBtrKey(message)) : message
    const answer = await ask({
      presetName: PresetName.ALERT_WARNING,
      options: {
        title: '',
        confirmMessage: StringUtils.escapeSpecialCharacters(text),
        analyticsModalType: AnalyticsModalType.WARNING_EGS,
      },
    })
    if (answer) leave()
  }

  function findGame(): Promise<void> {
    const { groupUrl, gameUrl } = router.currentRoute.value.params
    return store.setActiveUrl(String(groupUrl), String(gameUrl))
  }

  async function start(): Promise<void> {
    const isLatest = starts.supersede()
    store.clearStartGameData()
    isStartLost.value = false
    try {
      await findGame()
      if (!isLatest()) return
      if (!store.activeGame) return leave()
      await store.startGame()
      if (store.startGameData && !startedGame.value) void refuse($t('DUV2_EGS_GAME_NOT_AVAILABLE'))
    } catch (error) {
      if (!isLatest()) return
      isStartLost.value = isTransportError(error)
      if (isStartLost.value) throw error
      void refuse(toError(error).message)
    }
  }

  /** The address follows the frame, and nothing is started. */
  async function followFrame(game: EgsGame): Promise<void> {
    const route = getQuickBetsGameRoute(game)
    const { fullPath } = router.resolve(route)
    runningPath = fullPath
    try {
      await router.replace(route)
    } finally {
      if (runningPath === fullPath && router.currentRoute.value.fullPath !== fullPath) runningPath = undefined
    }
  }

  watch(
    () => router.currentRoute.value.fullPath,
    (path) => {
      const isRunning = path === runningPath
      runningPath = undefined
      if (isOnGamePage()) void (isRunning ? findGame() : start())
    },
    { immediate: true },
  )
  watch(useIsLoggedIn().isLoggedIn, () => {
    void store.reloadActiveGame()
    void start()
  })
  // A refusal that comes later must not open its dialog over another page.
  onBeforeUnmount(() => {
    starts.dropAll()
    store.clearStartGameData()
  })

  return { startedGame, isStartLost: shallowReadonly(isStartLost), start, followFrame, leave }
}
