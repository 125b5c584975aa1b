/*
 * Runs the actions behind the buttons of a bonus card, one at a time, with `activeButton` as both
 * the lock and the state that the cards can show. Each exposed action goes through `serve`, which
 * takes the lock, awaits the work and lets go. Collecting and taking part run inside
 * `changeAndRefetch`, while refusing asks for the cost, confirms, writes and reloads on its own.
 * Collecting and refusing note the visit before their first wait, so that a late result opens no
 * window in another one.
 */
import type { CustomerBonus } from '@/api'
import { PresetName, useDialogs, usePageConfirm } from '@/core/app/ui-state/dialogs'
import { reloadQuietly, rethrowSessionEnd, showFailure } from '@/core/app/ui-state/outcome'
import { useVisit } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { useFrontNotificationsStore } from '@/support'
import { shallowReadonly, shallowRef } from 'vue'
import { usePromotionsStore } from '../promotions/promotions.store'
import { getRefuseTranslations } from '../shared/refuseTexts'
import { isAnswerLost } from '../shared/useMoveOnce'
import { useWords } from '../shared/words'
import { BonusCardButtonId, type ActiveButton } from './cards/buttons'
import { useProfileBonusesStore } from './profileBonuses.store'
import type { useBonusRefresh } from './useBonusRefresh'

/** What the cards' buttons ask of the server: to collect, to refuse, to take part. One is served at a time. */
export function useBonusActions({ changeAndRefetch }: ReturnType<typeof useBonusRefresh>) {
  const bonuses = useProfileBonusesStore()
  const words = useWords()
  const { $t, money } = words
  const confirm = usePageConfirm()
  const rememberVisit = useVisit()

  const activeButton = shallowRef<ActiveButton>()
  /** As money, while the window that tells of it is open. */
  const withdrawnAmount = shallowRef<string>()

  // A click while another action runs is dropped without an error, so the caller's promise
  // resolves although nothing was done.
  async function serve(bonus: CustomerBonus, type: BonusCardButtonId, action: () => Promise<void>): Promise<void> {
    if (activeButton.value) return
    const button = { id: bonus.bonusId, type }
    activeButton.value = button
    try {
      await action()
    } finally {
      // closeSuccessModal may have released the lock while the action was still refetching, and
      // another button may hold it by now. Comparing the object itself leaves that newer lock
      // alone; this works because a shallowRef keeps the object unwrapped.
      if (activeButton.value === button) activeButton.value = undefined
    }
  }

  async function collect(bonus: CustomerBonus): Promise<void> {
    const isSameVisit = rememberVisit()
    // Formatted once, before anything changes, so that the question and the later success window
    // name the same sum.
    const amount = money(bonus.transferAmount)
    const question = {
      title: $t('DUV2_BONUS_OUTPUT'),
      confirmMessage: $t('DUV2_BONUS_OUTPUT_QUESTION', { AMOUNT: amount }),
    }
    if (!(await confirm(question, $t('DUV2_MODAL_CONFIRM')))) return
    try {
      await changeAndRefetch(async () => {
        await bonuses.collectBonus({ bonus })
        // The window depends on an amount: for zero or a missing one the bonus is collected
        // without it.
        if (isSameVisit() && bonus.transferAmount) withdrawnAmount.value = amount
      })
    } catch (error) {
      rethrowSessionEnd(error)
      // When the answer was lost the bonus may have been collected after all, so the title that
      // speaks of failure is left out.
      if (isSameVisit()) showFailure(error, isAnswerLost(error) ? undefined : $t('DUV2_DEPFAIL_TITLE'))
    }
  }

  async function refuse(bonus: CustomerBonus): Promise<void> {
    const isSameVisit = rememberVisit()
    const { bonusId, campaignType } = bonus
    // Stays off through the whole refusal; the `finally` below turns it on again after a cancelled
    // question and after a failure too.
    bonuses.switchOnboardingTopBarIcon(false)
    try {
      // The same call serves twice: with `preview: true` it yields the cost for the question, and
      // only after consent does `preview: false` carry out the refusal.
      const cost = await bonuses.refuseBonus({ bonusId, campaignType, preview: true })
      if (!isSameVisit()) return
      if (!(await confirm(getRefuseTranslations(cost, words), $t('DUV2_BONUSES_REFUSE_BUTTON')))) return
      await bonuses.refuseBonus({ bonusId, campaignType, preview: false })
      reportRefusal(bonus)
      await reloadQuietly(
        bonuses.fetchBonuses(bonuses.bonusCampaignType, true),
        useFrontNotificationsStore().getUnreadNotifications(true),
      )
      if (isSameVisit()) await tellOfRefusal()
    } catch (error) {
      rethrowSessionEnd(error)
      // Waiting for the window's promise keeps the button active until it settles. In `collect`
      // the failure is shown without waiting.
      if (isSameVisit()) await showFailure(error, $t('DUV2_BONUSES_REFUSE_FAILED_TITLE')).promise
    } finally {
      bonuses.switchOnboardingTopBarIcon(true)
    }
  }

  function tellOfRefusal(): Promise<void> {
    return useDialogs().showDialog({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        title: $t('DUV2_BONUSES_REFUSE_SUCCESS_TITLE'),
        confirmMessage: $t('DUV2_BONUSES_REFUSE_SUCCESS_DESCRIPTION'),
      },
    }).promise
  }

  const participate = ({ campaignId, campaignType }: CustomerBonus) =>
    changeAndRefetch(() =>
      usePromotionsStore().bonusParticipation({ actionId: String(campaignId), lbType: campaignType }),
    )

  // Also frees the buttons, even if the refetch after collecting has not finished.
  function closeSuccessModal() {
    withdrawnAmount.value = undefined
    activeButton.value = undefined
  }

  return {
    activeButton: shallowReadonly(activeButton),
    withdrawnAmount: shallowReadonly(withdrawnAmount),
    // Only the wrapped actions are handed out, so none of them can get past the lock in `serve`.
    collect: (bonus: CustomerBonus) => serve(bonus, BonusCardButtonId.COLLECT, () => collect(bonus)),
    refuse: (bonus: CustomerBonus) => serve(bonus, BonusCardButtonId.REFUSE, () => refuse(bonus)),
    participate: (bonus: CustomerBonus) => serve(bonus, BonusCardButtonId.CONFIRMATION, () => participate(bonus)),
    closeSuccessModal,
  }
}

function reportRefusal({ campaignName, stepNumber, stepCount }: CustomerBonus): void {
  // The campaign's name is the key: step 2 of 5 in "Spring" gives { Spring: '2/5' }. Missing
  // numbers leave their side of the slash empty.
  const bonusRejection = { [campaignName ?? '']: `${stepNumber ?? ''}/${stepCount ?? ''}` }
  useAnalytics().push('zBonusRejection', { bonuses: { bonusRejection } })
}
