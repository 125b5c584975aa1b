/*
 * Keeps the shop's raw offers in one ref, derives from it the offers fit for display, and sends
 * orders. Loading replaces the whole list and the end of a session empties it, so the derived list
 * follows both without further steps. Orders run through `moveOnce`, whose flag is exposed as
 * `isOrdering`, and leave the list alone.
 */
import {
  doRegisterCustomerOrder,
  getCustomerOffers as requestOffers,
  type RegisterShopOrderRequest,
  type ShopOffer,
} from '@/api'
import { getApiClient } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { formatBonusText } from '@/core/utils/bonus'
import { useCustomerMemory, useFormatMoney, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useMoveOnce } from '../shared/useMoveOnce'

/** An offer whose texts have their amounts filled in. */
export interface LoyaltyShopOffer extends ShopOffer {
  name: string
  description: string
  price: number
}

/** What the customer can buy for points. */
export const useLoyaltyShopStore = defineStore('loyalty-shop', () => {
  const { $t } = useI18n()
  const formatMoneyAmount = useFormatMoney()
  const rememberCustomer = useCustomerMemory()
  const { isMoving: isOrdering, moveOnce } = useMoveOnce('loyalty-shop')

  // Shallow, so only assigning a new array updates `offers`; a push into the old one would go
  // unnoticed.
  const received = shallowRef<readonly ShopOffer[]>([])
  useSessionEnd(() => (received.value = []))

  const offers = computed(() =>
    received.value.flatMap((offer): LoyaltyShopOffer[] => {
      const { price } = offer
      // Only null drops the offer, a price of 0 stays. The check also narrows the type to the
      // number that `LoyaltyShopOffer` demands.
      if (price === null) return []
      const words = { formatMoneyAmount, freespinCount: $t('DUV2_BONUSES_FREESPIN_COUNT') }
      const fill = (text: string | null) => formatBonusText({ text, placeholders: offer.placeholders }, words)
      return [{ ...offer, price, name: fill(offer.name), description: fill(offer.description) }]
    }),
  )

  async function getCustomerOffers(silent = false): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const answer = await requestOffers(
      getApiClient(),
      (data) => data.queries.zaruVezi.getCustomerOffers,
      {},
      { silent },
    )
    // An answer that comes after a change of customer is dropped, or the next customer would see
    // the former one's offers.
    if (isSameCustomer()) received.value = answer.offers ?? []
  }

  /** False when another order is under way and nothing was sent. */
  async function doCustomerOrder(options: RegisterShopOrderRequest): Promise<boolean> {
    const answer = await moveOnce(options.orderId, (once) =>
      doRegisterCustomerOrder(
        getApiClient(),
        (data) => data.mutations.zaruVezi.registerCustomerOrder,
        { options },
        once,
      ),
    )
    return answer !== undefined
  }

  return { offers, isOrdering, getCustomerOffers, doCustomerOrder }
})
