import { BonusCategory, type Bonus, type WalletBonus } from '@/api'
import { useWebSocketSubscriptions } from '@/api/client'
import { useWebSocketsConfig } from '@/core/app/composables'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useBonusModule } from './bonus.module'
import { useBonusTransfersStore } from './bonusTransfers.store'
import { getBalanceMode, hasItsShape, withWagered, type BonusPanels } from './walletBonuses'

const isCbc = (bonus: WalletBonus): bonus is Bonus => bonus.category === BonusCategory.CBC

/**
 * What the start does not need of the bonus wallet: it follows the wagering and withdraws bonuses. The list and the
 * figures themselves are in the module "bonus", which every customer's start loads.
 */
export const useBonusWalletStore = defineStore('bonus-wallet', () => {
  const { state, mutations, actions } = useBonusModule()
  const transfers = useBonusTransfersStore()
  const rememberCustomer = useCustomerMemory()

  const openedBonusPanel = shallowRef<BonusPanels | null>(null)
  useSessionEnd(() => (openedBonusPanel.value = null))

  const bonusCbc = computed(() => state.bonusList.find(isCbc) ?? null)

  // A record of another shape is used all the same, and the console hears of it once.
  const misshapen = new Set<BonusCategory>()
  watch(
    () => state.bonusList,
    (list) => {
      for (const bonus of list) {
        if (!misshapen.has(bonus.category) && !hasItsShape(bonus)) misshapen.add(bonus.category)
      }
    },
    { immediate: true },
  )

  function setWagered(amount: number | null) {
    const cbc = bonusCbc.value
    if (!cbc || !amount) return
    mutations.update({ bonusList: state.bonusList.map((bonus) => (bonus === cbc ? withWagered(cbc, amount) : bonus)) })
  }

  const { subscribeAuthorized } = useWebSocketSubscriptions()
  const { isCbcBonusWithdrawalAmountEnabled: isEnabled } = useWebSocketsConfig()
  subscribeAuthorized({ method: 'onWagerCreated', isEnabled, onMessage: () => void actions.getBonuses(true) })
  subscribeAuthorized({
    method: 'onWagerUpdated',
    isEnabled,
    onMessage: ({ onWagerUpdated }) => setWagered(onWagerUpdated.currentWagerAmount),
  })

  /**
   * Gives what was credited, and nothing when another transfer is under way and nothing was sent. The transfer amount
   * stays until the caller reloads the figures.
   */
  async function doWithdrawAllSportBonuses(): Promise<number | null | undefined> {
    const isSameCustomer = rememberCustomer()
    const answer = await transfers.withdrawAllSportBonuses()
    if (answer && isSameCustomer()) mutations.update({ bonusWalletTotalBonusAmount: answer.unwithdrawnAmount ?? 0 })
    return answer?.withdrawnAmount
  }

  return {
    openedBonusPanel,
    bonusCbc,
    requiredAmountNumberCBC: computed(() => bonusCbc.value?.requiredAmountNumber ?? 0),
    balanceMode: computed(() => getBalanceMode(bonusCbc.value)),
    bonusByCategory: (category: BonusCategory) => state.bonusList.find((bonus) => bonus.category === category),
    setOpenedBonusPanel: (panel: BonusPanels | null) => void (openedBonusPanel.value = panel),
    doWithdrawAllSportBonuses,
    withdrawBonusCBC: transfers.withdrawCasinoBonus,
  }
})
