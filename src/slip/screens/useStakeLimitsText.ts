import { useI18n } from '@/core/app/i18n'
import { useFormatMoney } from '@/customer/session'

/** Gives the function that writes "from 20 ₽ to 500 ₽", or only its first half where there is no maximum. */
export function useStakeLimitsText({ currencyOnce = false } = {}) {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()

  return (min: number | null | undefined, max: number | null | undefined): string => {
    const from = `${$t('DUV2_FROM')} ${formatMoney(min ?? 0, { hideCurrency: currencyOnce && Boolean(max) })}`
    return max ? `${from} ${$t('JSPBET_TILL')} ${formatMoney(max)}` : from
  }
}
