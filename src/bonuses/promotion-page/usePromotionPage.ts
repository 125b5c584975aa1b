/*
 * Loads the promotion named by the route, together with its main leader board, and supplies the
 * page with its state and meta data. Each load starts from an empty board, then either leaves for
 * the list or reports the opening and follows a request to scroll to the terms. The report is made
 * once for each opening, while loads may repeat for another visitor or on reload. When the page is
 * no longer shown, the board and the opened address in the store are reset.
 */
import { isTransportError } from '@/api/client'
import { useI18nLocale } from '@/core/app/i18n'
import { useNavigationItemsStore } from '@/core/app/stores/navigation'
import { useAppRouter } from '@/core/app/stores/router'
import { joinMetaLists, useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { noop, Timer } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { usePageLoad } from '@/customer/session'
import { computed, onMounted } from 'vue'
import { promotionLink, toPromotionMeta } from '../promotions/promotionMeta'
import { usePromotionsStore } from '../promotions/promotions.store'
import { useVisitorKey } from '../promotions/useVisitorKey'
import { useOwnRouteParam } from '../shared/useOwnRouteParam'
import { useCashbackModule } from '../cashback/cashback.module'
import { useLeaderBoardStore } from './leader-board/leaderBoard.store'

/** Opens the promotion that the address names, and loads it again for each visitor. */
export function usePromotionPage(scrollToTerms: () => void) {
  const router = useAppRouter()
  const store = usePromotionsStore()
  const boards = useLeaderBoardStore()
  const cashback = useCashbackModule()
  const { locale } = useI18nLocale()
  const getVisitorKey = useVisitorKey()

  const actionUrl = useOwnRouteParam(RouteName.PROMOTION_DETAILS, 'actionUrl')
  const categoryId = useOwnRouteParam(RouteName.PROMOTION_DETAILS, 'categoryId')
  // While the store holds another promotion than the address names, the page has none, so the
  // previous one never shows under a new address.
  const promotion = computed(() => (store.openedActionUrl === actionUrl.value ? store.promotion : undefined))

  /** The promotion whose opening has been reported; loading it again is no new opening. */
  let reported = ''

  // Replaced, else Back would return to the page that jumps.
  const leaveForList = () => void router.replace({ name: RouteName.PROMOTIONS })

  async function load(isSameVisit: () => boolean): Promise<void> {
    // Kept for the whole load, as the address may change while the answers are awaited.
    const key = actionUrl.value
    // A logout is heard also while the page is being left.
    if (!key || router.getName() !== RouteName.PROMOTION_DETAILS) return
    // Without the reset the next call would add a further page to the rows already there. The
    // board is not awaited, and its failure is only logged, so it cannot stop the page.
    boards.resetLeaderBoard()
    void boards.getLeaderBoard({ actionUrl: key, id: key })
    try {
      await store.loadPromotionDetailsWithPolling({ actionUrl: key, initial: true })
    } catch (error) {
      // A transport error keeps the customer on the page, where loading can be tried again; any
      // other failure leads to the list. Both are thrown on to usePageLoad.
      if (isSameVisit() && !isTransportError(error)) leaveForList()
      throw error
    }
    if (!isSameVisit()) return
    // The load may also succeed without giving a promotion for this address.
    if (!promotion.value) return leaveForList()
    // A repeated load of the same promotion ends here, with neither a second report nor a second
    // jump.
    if (reported === key) return
    reported = key
    sendYM()
    await followScrollRequest(isSameVisit)
  }

  function sendYM() {
    // An address without a known category finds nothing, and then no report is sent.
    const category = useNavigationItemsStore().promotionCategoriesNavigationItems.find(
      ({ id }) => id === categoryId.value,
    )
    const promotionName = promotion.value?.name
    if (category?.caption && promotionName) store.promotionsSendYM({ categoryName: category.caption, promotionName })
  }

  async function followScrollRequest(isSameVisit: () => boolean): Promise<void> {
    if (!router.getQuery('scrollToTerms')) return
    // Removes the whole query before scrolling, so that a repeated load finds no request to jump.
    await router.replace({ path: router.currentRoute.value.path, query: {} })
    // The visit is checked when the timer fires, since the page may be left before that.
    Timer.setTimeout(() => isSameVisit() && scrollToTerms(), 0)
  }

  // The key joins address and visitor, so a change of either one makes a new key.
  const { isLoading, failure, reload } = usePageLoad(load, () => `${actionUrl.value} ${getVisitorKey()}`)

  onMounted(() => {
    // The list is fetched beside the promotion and only if it is still missing; nothing here waits
    // for it.
    if (!store.promotionsLoaded && store.customerCategory) void store.fetchPromotions(store.customerCategory)
  })
  useWhileShown(noop, () => {
    // Coming back to the same promotion then counts as a new opening.
    reported = ''
    boards.resetLeaderBoard()
    store.setOpenedActiveUrl()
  })

  useSeoMetaParameters(() => {
    if (!promotion.value) return { promotionName: '', promotionDescription: '' }
    // The meta data needs the absolute address, built with the category the page was opened under.
    const url = router.getHref(promotionLink(promotion.value, categoryId.value)).absolute
    const meta = toPromotionMeta(promotion.value, url, locale.value)
    const { promotionName, promotionDescription } = meta
    return { promotionName, promotionDescription, promotions: { value: [meta], merge: joinMetaLists } }
  })

  /** The countdown has run out. That brings news only while cashback is paid in rounds. */
  async function sendRequest(): Promise<void> {
    if (cashback.getters.actualRoundStartDate) await reload()
  }

  return { promotion, isLoading, failure, reload, sendRequest }
}
