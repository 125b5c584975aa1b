/*
 * Carries a choice of deposit bonus to the store, the event bus and the owner. The choice comes
 * from the customer or from a campaignId in the page's query, which is looked up on mount in the
 * list as it is then. The store must hold the new id before announce runs, since announce reads it
 * from there; followLink sees to that itself, and an outside caller has to do the same.
 */
import { computed, onMounted, type Ref } from 'vue'
import type { PaymentBonus } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { AppBusEvent, useEventBusSubscription, useEventsBus } from '@/core/bus'
import { DEPOSIT_BONUS_NONE_SELECTED } from '../records'
import { useDepositBonusStore } from './depositBonus.store'

/** The choice among these bonuses, by the customer or by the address of the page. */
export function useDepositBonusChoice(list: Readonly<Ref<readonly PaymentBonus[]>>, onChange: (id: string) => void) {
  const bonuses = useDepositBonusStore()
  const router = useAppRouter()
  const bus = useEventsBus()

  const findBonus = (id: number) => list.value.find(({ campaignId }) => campaignId === id)
  const currentSelectedBonus = computed(() => findBonus(bonuses.selectedBonus))

  /** The store has the new choice by now. */
  function announce() {
    const isNone = bonuses.selectedBonus === DEPOSIT_BONUS_NONE_SELECTED
    bonuses.setIsNoneSelected(isNone)
    if (!isNone) {
      const value = currentSelectedBonus.value?.minDepositAmount?.amount ?? 0
      // The amount field hears the bonus's minimum, or 0 when it has none.
      bus.emit(AppBusEvent.UPDATE_FAST_SUM_INPUT, { value, isBonusChange: true })
    }
    onChange(String(bonuses.selectedBonus))
  }

  function followLink() {
    const route = router.currentRoute.value
    const linked = route.query['campaignId']
    // takeCampaignLink stands last because it records the route as used; a page without a numeric
    // id leaves that record alone.
    if (typeof linked !== 'string' || !/^\d+$/.test(linked) || !bonuses.takeCampaignLink(route)) return
    // An id that the list lacks becomes the none value and so clears an earlier choice. If nothing
    // was chosen before, the next line ends here without an announcement.
    const campaignId = findBonus(Number(linked))?.campaignId ?? DEPOSIT_BONUS_NONE_SELECTED
    if (campaignId === bonuses.selectedBonus) return
    bonuses.setBonusSelection(campaignId)
    bus.emit(AppBusEvent.DEPOSIT_BONUS_WIDGET_SELECTED, { campaignId })
    announce()
  }

  const openList = () => bonuses.setChoosingBonusBeforeDeposit(true)
  useEventBusSubscription(AppBusEvent.DEPOSIT_BONUS_WIDGET_OPEN_LIST, openList)
  onMounted(followLink)

  return { currentSelectedBonus, openList, announce }
}
