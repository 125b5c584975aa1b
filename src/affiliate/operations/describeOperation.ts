/*
 * Turns one affiliate operation into seven labelled rows of text in a fixed order, ready to be
 * listed. A pending amount or credit of zero leaves its row in place with an empty value, whereas
 * a zero balance is written as "0".
 */
import type { AffiliateOperation } from '@/api'
import type { Translate } from '@/core/app/i18n'
import { formatAffiliateOperationDate, formatNonZeroValue, getAffiliateOperationTypeLabel } from '../partner/formats'

interface OperationRow {
  label: string
  value: string
  /**
   * Belongs to the row and is not worked out from the amount, so an empty value carries it too.
   */
  tone?: 'gain' | 'loss'
}

/** Two of the labels bring their colon themselves. */
export function describeOperation(operation: AffiliateOperation, $t: Translate): OperationRow[] {
  const { date, typeId, pendingDebit, pendingCredit, pendingBalance, credit, balance } = operation
  return [
    { label: `${$t('DUV2_AFFILIATE_DATE')}:`, value: formatAffiliateOperationDate(date) },
    { label: `${$t('DUV2_AFFILIATE_TRANSACTION')}:`, value: getAffiliateOperationTypeLabel(typeId, $t) },
    {
      label: `${$t('DUV2_AFFILIATE_FROM_PENDING_DEBIT_FULLTEXT')}:`,
      value: formatNonZeroValue(pendingDebit),
      tone: 'loss',
    },
    {
      label: `${$t('DUV2_AFFILIATE_TO_PENDING_CREDIT_FULLTEXT')}:`,
      value: formatNonZeroValue(pendingCredit),
      tone: 'gain',
    },
    { label: $t('DUV2_AFFILIATE_PENDING_BALANCE_FULLTEXT'), value: formatNonZeroValue(pendingBalance) },
    { label: $t('DUV2_AFFILIATE_TO_CREDIT'), value: formatNonZeroValue(credit), tone: 'gain' },
    { label: `${$t('DUV2_AFFILIATE_BALANCE')}:`, value: String(balance) },
  ]
}
