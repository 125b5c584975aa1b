/*
 * Formats the values of the history for display: scores, times, odds, bet labels and currency
 * icons. Apart from the label fallback and the icon, a missing value becomes an empty text, so
 * that callers need no check of their own.
 */
import { BetType } from '@/api'
import { getIconNameByPrefix } from '@/core/guards'
import { DateTime, DateTimeFormat } from '@/core/utils/date'
import { toTwoDecimalsString } from '@/core/utils/text'
import { getCoinIconCurrency } from '@/customer/session'
import type { IconName } from '@/ui-kit/enums'

export function parseHistoryScore(score: string | null | undefined): { home: string; away: string | undefined } {
  if (!score) return { home: '', away: '' }
  // "2:1*" gives "2" and "1*", with the mark still in place. A text without a colon leaves `away`
  // undefined, unlike a missing score, where it is empty.
  const [home = '', away] = score.split(':')
  return { home, away }
}

/** The server marks the side that serves or bats with an asterisk. */
export function markToBullet(text?: string | null, mark = '*', replacement = '•'): string {
  // A text pattern replaces the first mark and leaves later ones.
  return (text ?? '').replace(mark, replacement)
}

export function formatHistoryDateTime(timestamp: number | null | undefined): string {
  // A timestamp of 0 counts as missing.
  return timestamp ? DateTime.formatTimeStamp(timestamp, DateTimeFormat.dayMonthYearHoursMinutes) : ''
}

/** Cut like the odds in the slip: rounded, a bet taken at "3.45" would stand here at "3.46". */
export function formatHistoryOdds(odds: number | string | null | undefined): string {
  // Zero and what is not a number are both falsy here and give an empty text; "2" gives "2.00".
  return Number(odds) ? toTwoDecimalsString(Number(odds)) : ''
}

export function getCombiBetLabels(
  betType: BetType | null,
  $t: (key: 'DUV2_TRANSACTION_HISTORY_EXPRESS_BET' | 'DUV2_TRANSACTION_HISTORY_SYSTEM_BET') => string,
  fallback: readonly string[] = [],
): readonly string[] {
  if (betType === BetType.EXPRESS) return [$t('DUV2_TRANSACTION_HISTORY_EXPRESS_BET')]
  if (betType === BetType.SYSTEM) return [$t('DUV2_TRANSACTION_HISTORY_SYSTEM_BET')]
  return fallback
}

export function getCoinIcon(currency: string): IconName | undefined {
  return getIconNameByPrefix<IconName>({ prefix: 'coin', name: getCoinIconCurrency(currency) })
}
