/*
 * Holds a deposit back until the customer has answered a dialog about its bonus or amount. The
 * confirm functions resolve to true when there is nothing to ask or the customer agrees, and to
 * false when the dialog is closed or its second button leads elsewhere: to the list of methods,
 * the list of bonuses or a corrected amount. The caller must send nothing on false. suggestMinimum
 * holds nothing back; it answers a tap on the disabled button. New amounts travel as bus events,
 * so the form is never touched from here.
 */
import { CustomerConfigKey, type PaymentBonus } from '@/api'
import { usePaymentsConfig } from '@/core/app/composables'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, DialogPriority, PresetName, useAsk, type DialogOptions } from '@/core/app/ui-state/dialogs'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { StringUtils } from '@/core/utils/text'
import { useFormatMoney, useUserStore } from '@/customer/session'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { IconName, IconSize } from '@/ui-kit/enums'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { usePaymentsModule } from '../store/payments.module'
import { useBackToList } from '../useBackToList'

/** What the customer is asked about the amount of a deposit before it goes out. */
export function useAmountQuestions() {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()
  const bus = useEventsBus()
  const ask = useAsk()
  const router = useAppRouter()
  const bonuses = useDepositBonusStore()
  const backToList = useBackToList(true)
  const { isPaymentsMinAmountSuggestionEnabled } = usePaymentsConfig()
  const { state, getters, mutations } = usePaymentsModule()

  // The caller's options are spread last: they add the message or priority, and would also replace
  // the shared title or buttons if they named them.
  const askAboutBonus = (amount: number, otherLabel: string, options: DialogOptions) =>
    ask({
      presetName: PresetName.CONFIRM,
      options: {
        iconName: IconName.PROMOS_NO,
        title: $t('DUV2_DEPOSIT_BONUS_CONFIRM_TITLE'),
        buttons: [
          {
            label: `${$t('DUV2_REPLENISH')} ${formatMoney(amount)}`,
            iconName: IconName.SHIELD,
            iconSize: IconSize.SIZE_16,
          },
          { label: otherLabel, action: DialogAction.ADDITIONAL_BUTTON },
        ],
        ...options,
      },
    })

  /** Not every method offers the bonus that the customer wants, and the form of most says nothing about bonuses. */
  async function confirmWithoutWantedBonus(amount: number): Promise<boolean> {
    if (!getters.isDeposit || amount <= 0) return true
    // The address wins over the store's selection. If neither names a bonus, Number(undefined) is
    // NaN, which equals no campaign, so the deposit goes on unasked.
    const wantedId = Number(router.getQuery('campaignId') || bonuses.selectedBonus)
    const isWanted = ({ campaignId }: PaymentBonus) => campaignId === wantedId
    const bonus = bonuses.paymentBonuses.find(isWanted)
    // A bonus in depositBonusList can be had with this very method, so there is nothing to warn
    // about.
    if (!bonus || state.depositBonusList.some(isWanted)) return true

    const answer = await askAboutBonus(amount, $t('DUV2_CHOOSE_ANOTHER_METHOD'), {
      confirmMessage: StringUtils.escapeSpecialCharacters(bonus.campaignName ?? ''),
    })
    if (answer === DialogAction.ADDITIONAL_BUTTON) {
      // Stored before leaving, as a bonus known only from the address would otherwise be lost on
      // the way to the list.
      bonuses.setBonusSelection(wantedId)
      bonuses.setIsNoneSelected(false)
      backToList()
    }
    return answer === DialogAction.CONFIRM
  }

  /** For a customer who has not looked at the bonuses. They are asked once in their life. */
  async function confirmWithoutBonus(amount: number): Promise<boolean> {
    if (!getters.showDepositBonusIntro || amount <= 0) return true
    // Both marks are set before the dialog opens, so closing it counts as having been asked. The
    // saving is not awaited and does not delay the question.
    mutations.setSelectedBonusModalStatus(true)
    void useUserStore().setAdditionalPropsUser({
      config: CustomerConfigKey.HIDE_NO_SELECTED_BONUS_MODAL,
      value: { value: true },
    })
    const answer = await askAboutBonus(amount, $t('DUV2_SELECT_BONUS'), {
      priority: DialogPriority.notification,
      confirmMessage: $t('DUV2_DEPOSIT_BONUS_CONFIRM_MESSAGE'),
    })
    if (answer === DialogAction.ADDITIONAL_BUTTON) bus.emit(AppBusEvent.DEPOSIT_BONUS_WIDGET_OPEN_LIST, {})
    return answer === DialogAction.CONFIRM
  }

  async function confirmBonusMinimum(amount: number, { minDepositAmount: least }: PaymentBonus): Promise<boolean> {
    // With a minimum of 1,000 a deposit of 600 is questioned, while exactly 1,000 passes, as does
    // a bonus without a minimum.
    if (!least || amount <= 0 || amount >= least.amount) return true
    const answer = await askAboutBonus(amount, $t('DUV2_DEPOSIT_BONUS_MODAL_CHANGE_SUMMA'), {
      confirmMessage: $t('DUV2_DEPOSIT_BONUS_MODAL_MIN_AMOUNT_MESSAGE', {
        amount: formatMoney(least.amount, { currency: least.currency }),
      }),
    })
    // Raises the field to the minimum but still returns false: the customer sees the new amount
    // and has to submit it themselves.
    if (answer === DialogAction.ADDITIONAL_BUTTON) bus.emit(AppBusEvent.UPDATE_FAST_SUM_INPUT, { value: least.amount })
    return answer === DialogAction.CONFIRM
  }

  /** Says why the button is disabled, and mends the amount. */
  async function suggestMinimum(amount: number): Promise<void> {
    // A system without a minimum counts as 0, so an amount of 0 or more ends here without a
    // dialog.
    const least = getters.paymentSystemMinAmount ?? 0
    if (!isPaymentsMinAmountSuggestionEnabled.value || !getters.isDeposit || amount >= least) return
    useAnalytics().push(MetrikaGoal.Z_CLICK_NON_ACTIVE_DEPOSIT_BUTTON, {
      deposits: { clickNonActiveDeposit: state.currentPaymentSystem?.id },
    })
    const answer = await ask({
      presetName: PresetName.ALERT_WARNING,
      options: {
        priority: DialogPriority.default,
        title: $t('DUV2_CHANGE_DEPOSIT'),
        confirmMessage: $t('DUV2_ALLOWED_FROM', { value: formatMoney(least) }),
        buttons: [{ label: $t('DUV2_CHANGE') }],
      },
    })
    if (answer) bus.emit(AppBusEvent.UPDATE_FAST_SUM_INPUT, { value: least })
  }

  return { confirmWithoutWantedBonus, confirmWithoutBonus, confirmBonusMinimum, suggestMinimum }
}
