/*
 * Lists, details and button answers are merged into one record for each action URL, and the
 * computed values read the record of the opened URL, however much of it has arrived. Loading
 * details, participating and pressing a button each remember the visitor before their request and
 * drop an answer that comes for another one. A button that says the participation is being
 * processed starts a series of background reloads, which ends when the record shows another
 * button.
 */
import {
  doButtonMutation as pressButton,
  doPromotionParticipation,
  getBonusWalletPromotion as requestBonusWallet,
  getPromotionDetails,
  PromotionActionButtonType,
  PromotionCategoryType,
  type BonusWalletPromotion,
  type SetParticipationRequest,
  type UpdatePromotionRequest,
} from '@/api'
import { freshRead, getApiClient, type GqlRequestOptions } from '@/api/client'
import { useNavigationStore } from '@/core/app/stores/navigation'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { logger } from '@/core/logging'
import { useSessionEnd } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { defineStore } from 'pinia'
import { computed, shallowReactive, shallowRef } from 'vue'
import { reloadAccount } from '../shared/reloadAccount'
import { useMoveOnce } from '../shared/useMoveOnce'
import { isPromotionFullDetailsDocument } from './records'
import { useHeldPromotions } from './useHeldPromotions'
import { useProcessingReloads } from './useProcessingReloads'
import { usePromotionLists } from './usePromotionLists'
import { usePromotionRating } from './usePromotionRating'

const { EXCHANGE, PARTICIPATION_PROCESSING } = PromotionActionButtonType
/**
 * Also stands in for a configured size of 0, since the fallback below uses ||.
 */
const defaultLeaderBoardPageSize = 6

/** All that the promotion pages show. The categories are the navigation's; this store joins them with its records. */
export const usePromotionsStore = defineStore('promotions', () => {
  const held = useHeldPromotions()
  const { promotions, merge, rememberVisitor } = held
  const lists = usePromotionLists(held)
  const { isMoving: isExchanging, moveOnce } = useMoveOnce('promotions')

  /** Only the page opens a promotion; loads in the background leave it alone. */
  const openedActionUrl = shallowRef('')
  const bonusWallet = shallowRef<BonusWalletPromotion | null>(null)
  // By action URL. A missing entry means that no details have come yet, which
  // isCustomerParticipating shows as undefined and not as false.
  const participationTable = shallowReactive(new Map<string, boolean>())
  useSessionEnd(() => participationTable.clear())

  /** Counts the answers to each promotion's button. Details that were asked for before one are out of date. */
  const buttonAnswers = new Map<string, number>()

  // Undefined until an answer has brought the record; one that came from a list may still lack the
  // details.
  const promotion = computed(() => promotions.get(openedActionUrl.value))
  // If both countdowns are flagged, the end wins: counterTimestamp then gives endDateNumber and
  // not startDateCountdown.
  const isBeforeStart = computed(
    () => Boolean(promotion.value?.isShowStartDateCountdown) && !promotion.value?.isShowEndDateCountdown,
  )

  /** Loads the details without opening the promotion. */
  async function refreshPromotion(actionUrl: string, silent = false): Promise<void> {
    const isSameVisitor = rememberVisitor()
    // Undefined before the first press. A press answered during the request makes it 1, the
    // comparison below fails, and the details are asked for again.
    const answersBefore = buttonAnswers.get(actionUrl)
    const pageSize = useSiteConfigStore().promotionsBlock?.leaderboardPageSize || defaultLeaderBoardPageSize
    const answer = await getPromotionDetails(
      getApiClient(),
      (data) => data.queries.promotions.getPromotion,
      { options: { actionUrl, pageSize, ts: 0 } },
      freshRead(silent),
    )
    if (!answer.promotion || !isSameVisitor()) return
    // Else they would bring back the button that has just been pressed.
    if (buttonAnswers.get(actionUrl) !== answersBefore) return refreshPromotion(actionUrl, silent)
    // The result is not used: a record that fails the check is reported and merged all the same.
    isPromotionFullDetailsDocument(answer.promotion)
    merge(answer.promotion)
    participationTable.set(actionUrl, answer.isCustomerParticipating ?? false)
  }

  /** The categories and counters follow the customer's participation. Never fails. */
  function reloadCustomerPromotions(): Promise<void> {
    // The second request also merges the customer's records and sets customerPromoNumbers to the
    // length of the list.
    return reloadQuietly(
      useNavigationStore().fetchPromotionsNavigationConfig(true),
      lists.getPromotionsByCategoryType(PromotionCategoryType.CUSTOMER, true),
    )
  }

  // The condition reads the held record, so the reload must have merged its answer before the next
  // step is planned. That is why refreshPromotion is awaited, while the customer's lists may
  // arrive later.
  const promotionDetailsPolling = useProcessingReloads(
    (actionUrl) => promotions.get(actionUrl)?.actionButton?.buttonType === PARTICIPATION_PROCESSING,
    async (actionUrl) => {
      await refreshPromotion(actionUrl, true)
      void reloadCustomerPromotions()
    },
  )

  async function loadPromotionDetails(actionUrl: string): Promise<void> {
    if (!actionUrl) return
    // Set before the request, so that the page shows at once what is already held of this
    // promotion.
    openedActionUrl.value = actionUrl
    await refreshPromotion(actionUrl)
  }

  async function loadPromotionDetailsWithPolling({ actionUrl, initial }: { actionUrl: string; initial?: boolean }) {
    if (!actionUrl) return
    await loadPromotionDetails(actionUrl)
    // Another promotion may have been opened during the load. Starting a series stops the one that
    // runs, so a late answer must not start its own.
    if (actionUrl === openedActionUrl.value) promotionDetailsPolling(actionUrl)
    if (!initial) await reloadCustomerPromotions()
  }

  async function getBonusWalletPromotion(): Promise<void> {
    const answer = await requestBonusWallet(getApiClient(), (data) => data.queries.promotions.getBonusWalletPromotion)
    // An answer without a promotion skips the check and empties bonusWallet.
    if (answer.promotion) isPromotionFullDetailsDocument(answer.promotion)
    bonusWallet.value = answer.promotion
  }

  /** Gives whether the server has confirmed it. */
  async function bonusParticipation(options: SetParticipationRequest): Promise<boolean> {
    const { confirmed } = await doPromotionParticipation(
      getApiClient(),
      (data) => data.mutations.promotions.setParticipation,
      { options },
    )
    // A missing confirmation counts as a refusal.
    return confirmed ?? false
  }

  async function promotionParticipate({ actionId, actionUrl }: { actionId: number; actionUrl: string }): Promise<void> {
    const isSameVisitor = rememberVisitor()
    // The type comes from the held record, so a list or the details must have brought the
    // promotion first; otherwise nothing is sent.
    const { promotionType: lbType, name } = promotions.get(actionUrl) ?? {}
    if (!lbType) return logger.error('promotionType is not defined')
    // Without a confirmation the table and the analytics stay untouched, and the caller is not
    // told.
    if (!(await bonusParticipation({ ts: 0, actionId, lbType })) || !isSameVisitor()) return
    participationTable.set(actionUrl, true)
    useAnalytics().push('zParticipationInPromo', { promoPage: { participationInPromo: name || 'no action' } })
  }

  /** An exchange moves money: it is sent once and silently, so the page must show its failure. */
  async function doButtonMutation(input: UpdatePromotionRequest): Promise<void> {
    const isSameVisitor = rememberVisitor()
    const { actionUrl, buttonType } = input
    // Only an exchange passes options, which moveOnce hands over; the other buttons send without
    // them.
    const send = (once?: GqlRequestOptions) =>
      pressButton(
        getApiClient(),
        (data) => data.mutations.promotions.updatePromotion,
        { options: { ...input, ts: 0 } },
        once,
      )

    async function exchange() {
      try {
        // The await is needed: a bare return of the promise would let a failure pass by the catch
        // below.
        return await moveOnce(actionUrl, send)
      } catch (error) {
        // It may have been carried out all the same.
        if (isSameVisitor()) void reloadQuietly(refreshPromotion(actionUrl, true))
        throw error
      } finally {
        // Runs after success and failure alike, since a failed request may still have changed the
        // balance. It is not awaited, so the button's answer need not wait for it.
        if (isSameVisitor()) void reloadAccount()
      }
    }

    const answer = await (buttonType === EXCHANGE ? exchange() : send())
    // A promotion that is not held is left out, because merging would create a record with nothing
    // but a URL and a button.
    if (!answer?.actionButton || !isSameVisitor() || !promotions.has(actionUrl)) return
    // Marks the details now under way as out of date: refreshPromotion compares this count with
    // the one it read before its request.
    buttonAnswers.set(actionUrl, (buttonAnswers.get(actionUrl) ?? 0) + 1)
    // The merge is shallow: the other fields of the record stay, but the button is replaced as a
    // whole.
    merge({ actionUrl, actionButton: { ...answer.actionButton, customLink: null, hintMessage: null } })
    // Has to follow the merge, since the series starts only if the held button says that
    // processing goes on. For any other button this just stops a running series.
    promotionDetailsPolling(actionUrl)
  }

  function promotionsSendYM({ categoryName, promotionName }: { categoryName?: string; promotionName?: string }) {
    // The category "offers" without a promotion is sent as { offers: 'all' }. Without a category
    // the promotion's name is not sent.
    const promoActions = categoryName ? { [categoryName]: promotionName || 'all' } : 'allPromo'
    useAnalytics().push('zOpenPromoPage', { promoPage: { promoActions } })
  }

  return {
    ...lists,
    ...usePromotionRating(() => openedActionUrl.value),
    promotions,
    openedActionUrl,
    bonusWallet,
    participationTable,
    isExchanging,

    promotion,
    isBeforeStart,
    promotionType: computed(() => promotion.value?.promotionType),
    isCustomerParticipating: computed(() => participationTable.get(openedActionUrl.value)),
    isBlockParticipationButton: computed(() => promotion.value?.isBlockParticipationButton ?? false),
    hasCounter: computed(() =>
      Boolean(promotion.value?.isShowStartDateCountdown || promotion.value?.isShowEndDateCountdown),
    ),
    counterTimestamp: computed(
      () => (isBeforeStart.value ? promotion.value?.startDateCountdown : promotion.value?.endDateNumber) ?? 0,
    ),

    // Without an argument no promotion is open. Unlike loadPromotionDetails, this requests
    // nothing.
    setOpenedActiveUrl: (actionUrl = '') => void (openedActionUrl.value = actionUrl),
    refreshPromotion,
    promotionDetailsPolling,
    reloadCustomerPromotions,
    loadPromotionDetails,
    loadPromotionDetailsWithPolling,
    getBonusWalletPromotion,
    bonusParticipation,
    promotionParticipate,
    doButtonMutation,
    promotionsSendYM,
  }
})
