import { PromotionActionButtonType, PromotionType } from '@/api'
import { isTransportError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { reloadQuietly, rethrowSessionEnd, showFailure } from '@/core/app/ui-state/outcome'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useSessionEnd, useVisit } from '@/customer/session'
import { computed, shallowReadonly, shallowRef } from 'vue'
import { usePromotionsStore } from '../../promotions/promotions.store'
import type { PromotionRecord } from '../../promotions/records'
import { useCashbackModule } from '../../cashback/cashback.module'

const { EXCHANGE, PARTICIPATE } = PromotionActionButtonType
const { EGS_CASHBACK, LEADERBOARD_EG, LEADERBOARD_SPORTS } = PromotionType

/** What the promotion's button asks of the server, and the window that may come between the tap and that. */
export function useParticipation(getPromotion: () => PromotionRecord) {
  const { $t } = useI18n()
  const auth = useAuthStore()
  const store = usePromotionsStore()
  const customer = useCustomerDataStore()
  const siteConfig = useSiteConfigStore()
  const cashback = useCashbackModule()
  const rememberVisit = useVisit()

  const openModal = shallowRef<'nickname' | 'cashback'>()
  const isDoingActionButton = shallowRef(false)
  const isConfirmingCashback = shallowRef(false)
  const offers = (type: PromotionActionButtonType) => getPromotion().actionButton?.buttonType === type
  const closeModal = () => void (openModal.value = undefined)
  useSessionEnd(closeModal)

  async function doButtonAction(): Promise<void> {
    const { actionUrl, actionButton } = getPromotion()
    if (!actionButton) return logger.error('No actionButton')
    if (isDoingActionButton.value) return
    const { buttonType } = actionButton
    const isSameVisit = rememberVisit()
    isDoingActionButton.value = true
    try {
      await store.doButtonMutation({ actionUrl, buttonType })
    } catch (error) {
      // An exchange is sent silently: nobody else would tell of its failure.
      if (buttonType !== EXCHANGE) throw error
      rethrowSessionEnd(error)
      if (isSameVisit()) showFailure(error)
    } finally {
      isDoingActionButton.value = false
    }
  }

  async function participate(): Promise<void> {
    const { promotionType } = getPromotion()
    const hasBoard = promotionType === LEADERBOARD_EG || promotionType === LEADERBOARD_SPORTS
    if (hasBoard && !customer.nickname && siteConfig.isPromotionsRequestNicknameEnabled) openModal.value = 'nickname'
    else if (promotionType === EGS_CASHBACK) openModal.value = 'cashback'
    else await doButtonAction()
  }

  /** With the nickname or without it. */
  async function participateAfterNickname(): Promise<void> {
    closeModal()
    // Details that came while the window stood may have brought another button, which nobody has pressed.
    if (offers(PARTICIPATE)) await doButtonAction()
  }

  /** This confirmation is the way to take part in a cashback; the button itself is not sent. */
  async function confirmCashback(): Promise<void> {
    const isSameVisit = rememberVisit()
    isConfirmingCashback.value = true
    try {
      await cashback.actions.confirmCashback()
      cashback.mutations.setCashbackRefused(false)
      void showConfirmed(isSameVisit)
    } catch (error) {
      if (isTransportError(error)) throw error
      if (isSameVisit()) showFailure(error, $t('JS_CAPTION_ATTENTION'))
    } finally {
      isConfirmingCashback.value = false
    }
    closeModal()
  }

  /** Details that were asked for before the confirmation could tell the state from before. The button waits for them. */
  async function showConfirmed(isSameVisit: () => boolean): Promise<void> {
    const { actionUrl } = getPromotion()
    isDoingActionButton.value = true
    await reloadQuietly(store.refreshPromotion(actionUrl, true), store.reloadCustomerPromotions())
    isDoingActionButton.value = false
    if (isSameVisit()) store.promotionDetailsPolling(actionUrl)
  }

  return {
    openModal: shallowReadonly(openModal),
    isConfirmingCashback: shallowReadonly(isConfirmingCashback),
    // An exchange outlasts the visit that began it, and the next one has to wait for it.
    isBusy: computed(() => isDoingActionButton.value || (store.isExchanging && offers(EXCHANGE))),
    isBlocked: computed(
      () => auth.isLoggedIn && store.isBlockParticipationButton && store.hasCounter && store.isBeforeStart,
    ),
    participate,
    participateAfterNickname,
    doButtonAction,
    confirmCashback,
    closeModal,
  }
}
