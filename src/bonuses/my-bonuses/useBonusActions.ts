/*
 * Carries out what a card's button asks for and keeps the state that the cards and the success
 * window show. Each action passes through `serve`, which holds the single active button until the
 * action has ended. Collecting and refusing first ask the customer to confirm; after a change the
 * bonus's own kind is loaded again, so that the card follows the server.
 */
import type { CustomerBonus } from '@/api'
import { useConfirm } from '@/core/app/ui-state/dialogs'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { tellOutcome, useVisit } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { useFrontNotificationsStore } from '@/support'
import { shallowReadonly, shallowRef } from 'vue'
import { usePromotionsStore } from '../promotions/promotions.store'
import { reloadAccount } from '../shared/reloadAccount'
import { useRefusal } from '../shared/useRefusal'
import { useWords } from '../shared/words'
import { showWithdrawn } from '../wallet/showWithdrawn'
import { BonusCardButtonId, keyOfBonus, type ActiveButton } from './cards/buttons'
import { useProfileBonusesStore } from './profileBonuses.store'
import type { useBonusRefresh } from './useBonusRefresh'

/** What the cards' buttons ask of the server: to collect, to refuse, to take part. One is served at a time. */
export function useBonusActions({ refetchAfterChange }: ReturnType<typeof useBonusRefresh>) {
  const bonuses = useProfileBonusesStore()
  const { $t, money } = useWords()
  const refusal = useRefusal()
  const confirm = useConfirm()
  const rememberVisit = useVisit()

  const activeButton = shallowRef<ActiveButton>()
  /** As money, while the window that tells of it is open. */
  const withdrawnAmount = shallowRef<string>()

  async function serve(bonus: CustomerBonus, type: BonusCardButtonId, action: () => Promise<void>): Promise<void> {
    // A tap during another action is dropped without an error; it is not queued.
    if (activeButton.value) return
    const button = { bonusKey: keyOfBonus(bonus), type }
    activeButton.value = button
    try {
      await action()
    } finally {
      // `closeSuccessModal` can free the slot while an action still runs, and another button may
      // take it. Comparing the object itself keeps the older action from releasing the newer one's
      // button.
      if (activeButton.value === button) activeButton.value = undefined
    }
  }

  async function collect(bonus: CustomerBonus): Promise<void> {
    const isSameVisit = rememberVisit()
    const isConfirmed = await confirm({
      title: $t('DUV2_BONUS_OUTPUT'),
      confirmMessage: $t('DUV2_BONUS_OUTPUT_QUESTION', { AMOUNT: money(bonus.transferAmount) }),
      buttons: [{ label: $t('DUV2_MODAL_CONFIRM') }],
    })
    if (!isConfirmed) return
    await tellOutcome(() => bonuses.collectBonus({ bonus }), {
      showDone(credited) {
        // Empty when nothing was sent because another transfer was under way; there is no sum to
        // show then.
        if (!credited) return undefined
        // After the customer has left the page its own window cannot tell of the sum, so
        // `showWithdrawn` does.
        if (!isSameVisit()) return showWithdrawn(money(credited))
        withdrawnAmount.value = money(credited)
        return undefined
      },
      failureTitle: $t('DUV2_DEPFAIL_TITLE'),
      // The account is reloaded wherever the customer is now, the list only while the page is
      // still the same visit. Otherwise the second entry is `false`, which `Promise.all` takes as
      // already done.
      reload: () => Promise.all([reloadAccount(), isSameVisit() && refetchAfterChange(bonus.campaignType)]),
    })
  }

  async function refuse(bonus: CustomerBonus): Promise<void> {
    const { bonusId, campaignType } = bonus
    const reload = () =>
      reloadQuietly(bonuses.fetchBonuses(campaignType, true), useFrontNotificationsStore().getUnreadNotifications(true))
    // Hidden from the question until the refusal has ended; the `finally` brings the icon back
    // also when the customer declines or a request fails.
    bonuses.switchOnboardingTopBarIcon(false)
    try {
      if (await refusal.ask({ bonusId, campaignType })) {
        await refusal.refuse({ bonusId, campaignType }, reload, () => reportRefusal(bonus))
      }
    } finally {
      bonuses.switchOnboardingTopBarIcon(true)
    }
  }

  async function participate({ campaignId, campaignType }: CustomerBonus): Promise<void> {
    await usePromotionsStore().bonusParticipation({ actionId: String(campaignId), lbType: campaignType })
    // Reached only when taking part succeeded; a failure skips the delayed re-fetch.
    await refetchAfterChange(campaignType)
  }

  function closeSuccessModal() {
    // Both go together: clearing the button here lets the next action start even if the collection
    // is still reloading.
    withdrawnAmount.value = undefined
    activeButton.value = undefined
  }

  return {
    activeButton: shallowReadonly(activeButton),
    withdrawnAmount: shallowReadonly(withdrawnAmount),
    collect: (bonus: CustomerBonus) => serve(bonus, BonusCardButtonId.COLLECT, () => collect(bonus)),
    refuse: (bonus: CustomerBonus) => serve(bonus, BonusCardButtonId.REFUSE, () => refuse(bonus)),
    participate: (bonus: CustomerBonus) => serve(bonus, BonusCardButtonId.CONFIRMATION, () => participate(bonus)),
    closeSuccessModal,
  }
}

function reportRefusal({ campaignName, stepNumber, stepCount }: CustomerBonus): void {
  // Step 2 of 5 is reported as '2/5' under the campaign's name; with both numbers absent only '/'
  // remains.
  const bonusRejection = { [campaignName ?? '']: `${stepNumber ?? ''}/${stepCount ?? ''}` }
  useAnalytics().push('zBonusRejection', { bonuses: { bonusRejection } })
}
