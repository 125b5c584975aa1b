/*
 * Builds the plain view objects that slip rows and placed bets are shown from. Raw odds, stakes
 * and statuses are turned into display texts and flags, with missing values replaced by empty
 * texts, zeros or undefined. Slip rows can then pass through keepEqualRows, which compares them
 * with the rows held before and hands back the old objects where nothing differs.
 */
import { SlipTypeId, type PendingBet } from '@/api'
import { DateTime, DateTimeFormat } from '@/core/utils/date'
import { isEqual } from 'lodash-es'
import { isCompetitorsTuple } from '../checks'
import type { CombinedEntryInfo, MyBetView, SlipEventView } from '../records'
import { isBlockingEntryStatus, isLiveEntry } from './entries'
import { formatOdds, getMaxAvailableBet } from './money'
import { getEntryDisplayStatus } from './oddsPolicy'
import { getCountedStake } from './singles'
import { toBetMode } from './slipType'

export interface RowOptions {
  bankersDisabled: boolean
  showLiveStatus: boolean
  isZeroMarginEnabled: boolean
  showStakeInput: boolean
  /**
   * Its presence also switches on stake errors and the accept button; without it a row shows
   * neither.
   */
  currencySymbol: string
  /** Only for the answered rows of several singles. */
  singles?: { restOfBalance: number; overBalanceText: string } | undefined
}

export function toSlipEventView(entry: CombinedEntryInfo, { singles, ...options }: RowOptions): SlipEventView {
  const { metaInfo, marketStatus, originalOdds } = entry
  const awaitsAcceptance = !entry.matchedPriceChangePolicy
  // The balance message takes precedence over the range error of the same record, so only one of
  // the two is shown.
  const stakeError = metaInfo?.stakeOverBalance ? singles?.overBalanceText : metaInfo?.error
  return {
    id: entry.id,
    competitors: entry.competitors,
    eventName: entry.eventName,
    zeroMargin: entry.zeroMargin && options.isZeroMarginEnabled,
    odd: formatOdds(entry.odds),
    oddChangeVariant: entry.oddChangeVariant,
    oddsType: entry.oddsType ?? '',
    betChoice: entry.betChoice ?? '',
    bankerActive: entry.banker,
    bankerDisabled: !entry.banker && options.bankersDisabled,
    status: getEntryDisplayStatus(marketStatus),
    isLive: options.showLiveStatus && isLiveEntry(entry),
    showStakeInput: options.showStakeInput,
    currencySymbol: options.currencySymbol,
    betValue: metaInfo?.stakeValue ?? '',
    stakeInputError: (singles && stakeError) || '',
    minStake: metaInfo?.minStake ?? 0,
    maxStake: metaInfo?.maxStake || undefined,
    maxAvailableBet: getMaxAvailableBet(singles?.restOfBalance ?? 0, getCountedStake(entry), metaInfo?.maxStake),
    showAcceptButton: Boolean(singles) && awaitsAcceptance,
    originalOdd:
      awaitsAcceptance && originalOdds && !isBlockingEntryStatus(marketStatus) ? formatOdds(originalOdds) : '',
    marketStatus,
    initialOdds: originalOdds,
    currentOdds: entry.odds,
  }
}

/** Rows that have not changed stay the objects they were, so that their cards are not drawn again. */
export function keepEqualRows(
  rows: readonly SlipEventView[],
  held: readonly SlipEventView[] = [],
): readonly SlipEventView[] {
  // Equality is deep, so a freshly built row with the same id and contents is swapped for the held
  // object, and a single changed field keeps the new one.
  const kept = rows.map((row) => held.find((old) => old.id === row.id && isEqual(old, row)) ?? row)
  // The held array itself is returned only when length, order and every object match. With A and B
  // held, equal rows in the order B, A give a new array of the old objects.
  return kept.length === held.length && kept.every((row, place) => row === held[place]) ? held : kept
}

interface MyBetWording {
  currency: string
  formatMoney: (amount: number) => string
  expressTitle: string
  systemTitle: string
}

export function toMyBetView(bet: PendingBet, wording: MyBetWording): MyBetView {
  // The field oddsType does two jobs: "system" and "combi" name the kind of bet, and anything
  // else, null included, makes it a single whose text is shown as the market. That is why the view
  // leaves oddsType empty for combined bets.
  const betMode = toBetMode(bet.oddsType)
  // A valid pair of competitors wins over every title: eventName is then undefined, whatever the
  // mode. Otherwise a single falls back to its name parts joined by spaces.
  const competitors = isCompetitorsTuple(bet.eventNameParts) ? bet.eventNameParts : undefined
  const names = {
    [SlipTypeId.SINGLE]: bet.eventNameParts?.join(' ').trim(),
    [SlipTypeId.EXPRESS]: wording.expressTitle,
    [SlipTypeId.SYSTEM]: wording.systemTitle,
  }
  return {
    id: bet.betId,
    betMode,
    competitors,
    eventName: competitors ? undefined : names[betMode],
    itemsQuantity: bet.itemsQuantity ?? 0,
    odd: formatOdds(bet.odds ?? 0),
    oddsType: betMode === SlipTypeId.SINGLE ? (bet.oddsType ?? '') : '',
    betChoice: (betMode === SlipTypeId.SYSTEM ? bet.combiStatus : bet.outcomeSr) ?? '',
    betValue: wording.formatMoney(bet.stake),
    // The account history decides it in CustomerHistoryListItemBet.vue and, on a bet's own page, in useOperation.ts.
    cashOutAvailable: Boolean(bet.isEnabledForCashout),
    isLive: Boolean(bet.isLive),
    currency: wording.currency,
    eventDate: bet.acceptDate
      ? DateTime.formatTimeStamp(bet.acceptDate, DateTimeFormat.dayMonthYearHoursMinutes)
      : undefined,
  }
}
