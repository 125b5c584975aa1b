import { useI18n, type Translate } from '@/core/app/i18n'
import { useFormatMoney } from '@/customer/session'

/** What pure rules need to write for the customer. */
export interface Words {
  $t: Translate
  /** In the customer's currency; an absent amount is 0. */
  money: (amount: number | string | null | undefined) => string
}

export function useWords(): Words {
  const formatMoney = useFormatMoney()
  return { $t: useI18n().$t, money: (amount) => formatMoney(Number(amount) || 0) }
}
