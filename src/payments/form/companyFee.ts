import { useI18n } from '@/core/app/i18n'
import { useFormatMoney } from '@/customer/session'
import type { CurrentPaymentSystemDataDocument } from '../records'

/** The terms of the company's fee in words; nothing for a system without one. */
export function describeCompanyFee(system: CurrentPaymentSystemDataDocument | null): string | undefined {
  if (!system || !('companyFeePercent' in system)) return undefined
  const { companyFeePercent, companyFeeThreshold } = system
  if (companyFeePercent === null || companyFeeThreshold === null) return undefined
  return useI18n().$t('DUV2_WITHDRAWAL_COMPANY_FEE_DESCRIPTION', {
    companyFeeThreshold: useFormatMoney()(companyFeeThreshold),
    companyFeePercent: String(companyFeePercent),
  })
}
