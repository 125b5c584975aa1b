import {
  BonusCampaignType,
  doRefuseBonus,
  getBonusMatrix as requestMatrix,
  getCustomerBonuses,
  type BonusMatrix,
  type CustomerBonus,
  type RefuseBonusRequest,
  type RefusedBonus,
} from '@/api'
import { freshRead, getApiClient } from '@/api/client'
import { assertDone } from '@/core/app/ui-state/outcome'
import { logger } from '@/core/logging'
import { useCustomerMemory, useSessionEnd, useSessionRequestOrder } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { useBonusTransfersStore } from '../wallet/bonusTransfers.store'

/** A bonus whose variant the customer chooses. */
export interface ComplexData {
  bonusId: number
  bonusCampaignType: BonusCampaignType
}

const { SPORT, EGS } = BonusCampaignType

function useBonusList() {
  const bonuses = shallowRef<readonly CustomerBonus[]>([])
  const loads = useSessionRequestOrder()
  useSessionEnd(() => (bonuses.value = []))

  /** A list that was asked for before would bring the bonus back. */
  function remove(bonusId: number) {
    loads.dropAll()
    bonuses.value = bonuses.value.filter((bonus) => bonus.bonusId !== bonusId)
  }

  return { bonuses, loads, remove }
}

/** The customer's sport and casino bonuses, and what the bonuses page shares with its top bar. */
export const useProfileBonusesStore = defineStore('profile-bonuses', () => {
  const rememberCustomer = useCustomerMemory()
  const transfers = useBonusTransfersStore()
  const sport = useBonusList()
  const egs = useBonusList()

  /** Until the session's first load has ended, well or not. */
  const loading = shallowRef(true)
  /** Of the last load; absent after a load of both lists. */
  const bonusCampaignType = shallowRef<BonusCampaignType>()
  const isBonusPageVisited = shallowRef(false)
  const isOnboardingIconShown = shallowRef(true)
  const hideOnBoardingPage = shallowRef(false)
  const complexData = shallowRef<ComplexData | null>(null)

  useSessionEnd(() => {
    loading.value = true
    bonusCampaignType.value = undefined
    isOnboardingIconShown.value = true
    hideOnBoardingPage.value = false
    complexData.value = null
  })

  /** Both lists unless a type is given. */
  async function fetchBonuses(type?: BonusCampaignType, silent = false): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const isNewestSport = type === EGS ? undefined : sport.loads.begin()
    const isNewestEgs = type === SPORT ? undefined : egs.loads.begin()
    try {
      const answer = await getCustomerBonuses(
        getApiClient(),
        (data) => data.queries.bonuses.getCustomerBonuses,
        { options: type ? { bonusCampaignType: type } : {} },
        freshRead(silent),
      )
      if (!isSameCustomer()) return
      if (isNewestSport?.()) sport.bonuses.value = answer.sport ?? []
      if (isNewestEgs?.()) egs.bonuses.value = answer.egs ?? []
      bonusCampaignType.value = type
      if (answer.hideOnBoardingPage) hideOnBoardingPage.value = true
    } finally {
      if (isSameCustomer()) loading.value = false
    }
  }

  /**
   * Moves the bonus to the main balance, and gives what was credited. Nothing when another transfer is under way and
   * nothing was sent.
   */
  async function collectBonus({ bonus }: { bonus: CustomerBonus }): Promise<number | null | undefined> {
    const isSameCustomer = rememberCustomer()
    const { campaignType, campaignId, bonusId, transferAmount } = bonus
    const drop = <Answer>(list: typeof sport, answer: Answer | undefined) => {
      if (answer && isSameCustomer()) list.remove(bonusId)
      return answer
    }
    if (campaignType === SPORT) return drop(sport, await transfers.withdrawSportBonus(campaignId))?.withdrawnAmount
    // Here the server names no amount.
    if (campaignType === EGS) return drop(egs, await transfers.withdrawCasinoBonus()) && transferAmount
    logger.error('Failed to collect bonus: BonusCampaignType is missing')
    return undefined
  }

  /**
   * With `preview` the server only tells what refusing would cost. Fails when the server says no; gives nothing when a
   * transfer is under way and nothing was sent.
   */
  async function refuseBonus(options: RefuseBonusRequest): Promise<RefusedBonus | undefined> {
    if (!options.preview) return transfers.refuseBonus(options)
    const answer = await doRefuseBonus(getApiClient(), (data) => data.mutations.bonuses.refuseBonus, { options })
    assertDone(answer)
    return answer
  }

  function getBonusMatrix(options: ComplexData): Promise<BonusMatrix> {
    return requestMatrix(getApiClient(), (data) => data.queries.bonuses.getBonusMatrix, { options })
  }

  return {
    loading,
    sportBonuses: sport.bonuses,
    egsBonuses: egs.bonuses,
    bonusCampaignType,
    isBonusPageVisited,
    isOnboardingIconShown,
    hideOnBoardingPage,
    complexData,
    fetchBonuses,
    collectBonus,
    refuseBonus,
    getBonusMatrix,
    setIsBonusesPageVisited: (isVisited: boolean) => void (isBonusPageVisited.value = isVisited),
    setHideOnBoardingPageState: (isHidden: boolean) => void (hideOnBoardingPage.value = isHidden),
    setComplexData: (data: ComplexData | null) => void (complexData.value = data),
    switchOnboardingTopBarIcon: (isShown: boolean) => void (isOnboardingIconShown.value = isShown),
  }
})
