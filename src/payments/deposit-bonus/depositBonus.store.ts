import { getBonuses, type PaymentBonus } from '@/api'
import { getApiClient } from '@/api/client'
import { logger } from '@/core/logging'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { DEPOSIT_BONUS_NONE_SELECTED } from '../records'

/** The bonuses that may go with a deposit, and the customer's choice among them. */
export const useDepositBonusStore = defineStore('deposit-bonus', () => {
  const rememberCustomer = useCustomerMemory()

  const paymentBonuses = shallowRef<readonly PaymentBonus[]>([])
  /** The id of the chosen campaign. */
  const selectedBonus = shallowRef<number>(DEPOSIT_BONUS_NONE_SELECTED)
  /** The customer has said that they want none; merely not having chosen is something else. */
  const isNoneSelected = shallowRef(false)
  const isChoosingBonusBeforeDeposit = shallowRef(false)
  const isBonusChooserShownBeforeDeposits = shallowRef(false)

  useSessionEnd(() => {
    paymentBonuses.value = []
    setBonusSelection()
    isNoneSelected.value = false
    isChoosingBonusBeforeDeposit.value = false
    isBonusChooserShownBeforeDeposits.value = false
  })

  function setBonusSelection(id: number = DEPOSIT_BONUS_NONE_SELECTED) {
    selectedBonus.value = id
  }

  /** A card is mostly its picture, so a bonus without one is not offered. */
  function setPaymentBonuses(bonuses: readonly PaymentBonus[]) {
    paymentBonuses.value = bonuses.filter(({ imgUrl, image }) => imgUrl || image?.src)
  }

  let linkedRoute: RouteLocationNormalized | undefined
  /** True once for each visit of a page: a form that is built anew must not undo the customer's own choice. */
  function takeCampaignLink(route: RouteLocationNormalized): boolean {
    const isNew = route !== linkedRoute
    linkedRoute = route
    return isNew
  }

  /** Never fails: the customer can deposit without a bonus. */
  async function getPaymentBonuses(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    try {
      const answer = await getBonuses(getApiClient(), (data) => data.queries.bonuses.getBonuses, {}, { silent: true })
      if (!isSameCustomer()) return
      setPaymentBonuses(answer.bonuses ?? [])
      // The server may not have saved yet that the chooser was shown a moment ago.
      isBonusChooserShownBeforeDeposits.value ||= answer.isBonusChooserShownBeforeDeposits ?? false
    } catch (error) {
      logger.info('api.getBonuses: ', error)
      if (isSameCustomer()) setPaymentBonuses([])
    }
  }

  return {
    paymentBonuses,
    selectedBonus,
    isNoneSelected,
    isChoosingBonusBeforeDeposit,
    isBonusChooserShownBeforeDeposits,
    getPaymentBonuses,
    setPaymentBonuses,
    setBonusSelection,
    takeCampaignLink,
    setIsNoneSelected: (flag: boolean) => void (isNoneSelected.value = flag),
    setChoosingBonusBeforeDeposit: (flag: boolean) => void (isChoosingBonusBeforeDeposit.value = flag),
    setIsBonusChooserShownBeforeDeposits: (flag: boolean) => void (isBonusChooserShownBeforeDeposits.value = flag),
  }
})
