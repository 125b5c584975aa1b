/*
 * Counts a sold bet in the analytics as a single or a multi.
 */
import type { BetType, SlipTypeId } from '@/api'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { BetCashOutBetType } from './enums'

/** The history and the slip each have an enumeration for it, spelt alike. */
export type CashoutBetKind = BetType | SlipTypeId

const countedAs: Partial<Record<CashoutBetKind, BetCashOutBetType>> = {
  SINGLE: BetCashOutBetType.SINGLE,
  EXPRESS: BetCashOutBetType.MULTI,
  SYSTEM: BetCashOutBetType.MULTI,
}

export function sendMetrika(betId: number, betType: CashoutBetKind | null): void {
  // A missing bet type and one without an entry in `countedAs` are both sent as null, so the sale
  // is still counted, only without its kind.
  useAnalytics().push(MetrikaGoal.Z_CASH_OUT, {
    submitSlipData: { ok: { [betId]: { cashOut: true } }, cashOutByBetType: (betType && countedAs[betType]) ?? null },
  })
}
