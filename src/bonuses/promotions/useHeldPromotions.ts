import { useAuthStore } from '@/core/app/stores/session'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { shallowReactive } from 'vue'
import { withoutCustomer, type PromotionRecord } from './records'

/** Every promotion that any answer has brought, by its action URL. */
export function useHeldPromotions() {
  const auth = useAuthStore()
  const rememberCustomer = useCustomerMemory()
  const promotions = shallowReactive(new Map<string, PromotionRecord>())

  useSessionEnd(() => {
    for (const [actionUrl, record] of promotions) promotions.set(actionUrl, withoutCustomer(record))
  })

  function merge(record: PromotionRecord) {
    promotions.set(record.actionUrl, { ...promotions.get(record.actionUrl), ...record })
  }

  /** Guests see promotions too, and what was asked for a guest is not for the customer who has logged in since. */
  function rememberVisitor(): () => boolean {
    const isSameCustomer = rememberCustomer()
    const wasLoggedIn = auth.isLoggedIn
    return () => isSameCustomer() && auth.isLoggedIn === wasLoggedIn
  }

  return { promotions, merge, rememberVisitor }
}

export type HeldPromotions = ReturnType<typeof useHeldPromotions>
