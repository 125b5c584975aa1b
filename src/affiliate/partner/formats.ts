/*
 * Turns the raw numbers of affiliate records into display texts and builds the affiliate's link.
 */
import type { Translate } from '@/core/app/i18n'
import { DateTime } from '@/core/utils/date'

export enum AffiliateOperationType {
  BetId = 26,
  PartnerId = 27,
  SportBonusWithdrawalId = 237,
}

const typeKeys = new Map<number, string>([
  [AffiliateOperationType.BetId, 'DUV2_AFFILIATE_OPERATION_TYPE_BET'],
  [AffiliateOperationType.PartnerId, 'DUV2_AFFILIATE_OPERATION_TYPE_PARTNER'],
  [AffiliateOperationType.SportBonusWithdrawalId, 'JAVA_AHI_AFFPBONUSCHARGE'],
])

export function getAffiliateOperationTypeLabel(typeId: number, $t: Translate): string {
  const key = typeKeys.get(typeId)
  // An unknown id gets this fixed text, which is not translated.
  return key ? $t(key) : 'Unexpected operation type'
}

/**
 * The record counts seconds and DateTime is given milliseconds: 60 becomes 60000.
 */
export const formatAffiliateOperationDate = (seconds: number): string => new DateTime(seconds * 1000).toDateTime()

export const formatNonZeroValue = (value: number): string => (value === 0 ? '' : String(value))

/**
 * Takes numeric text too: "12.5" gives "12.50".
 */
export const formatAffiliateAmount = (value: number | string): string => Number(value).toFixed(2)

/**
 * Slashes at the end of the base are cut, so that exactly one stands before the query.
 */
export const buildAffiliateLink = ({ base, login }: { base: string; login: string }): string =>
  `${base.replace(/\/+$/, '')}/?wm=${login}`
