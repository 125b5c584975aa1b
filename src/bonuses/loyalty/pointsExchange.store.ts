import { doEncashBonus as encash, getEncashBonusData as requestTerms } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { assertDone } from '@/core/app/ui-state/outcome'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { useMoveOnce } from '../shared/useMoveOnce'

/** Exchanges loyalty points for money. */
export const usePointsExchangeStore = defineStore('points-exchange', () => {
  const rememberCustomer = useCustomerMemory()
  const { isMoving: isExchanging, moveOnce } = useMoveOnce('points-exchange')

  /** The fewest points that one exchange takes. */
  const min = shallowRef(0)
  /** The money for one point; 0 until the terms are loaded. */
  const oneCoin = shallowRef(0)

  useSessionEnd(() => {
    min.value = 0
    oneCoin.value = 0
  })

  async function getEncashBonusData(silent = false): Promise<void> {
    if (!useAuthStore().isLoggedIn) return
    const isSameCustomer = rememberCustomer()
    const terms = await requestTerms(getApiClient(), (data) => data.queries.finance.encashBonusData, {}, { silent })
    if (!isSameCustomer()) return
    min.value = terms.min ?? 0
    oneCoin.value = terms.oneCoin ?? 0
  }

  /** Fails unless the server says that it has paid. False when another exchange is under way and nothing was sent. */
  async function doEncashBonus(amount: number): Promise<boolean> {
    const options = { amount }
    const answer = await moveOnce(amount, (once) =>
      encash(getApiClient(), (data) => data.mutations.finance.encashBonus, { options }, once).then(assertDone),
    )
    return answer !== undefined
  }

  return { min, oneCoin, isExchanging, getEncashBonusData, doEncashBonus }
})
