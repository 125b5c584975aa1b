/*
 * Weighs a runner's present odds against those the customer took and turns the outcome into flags
 * for the slip. combineEntryInfo joins entry, remembered bet info and stake under one id, and
 * isEntryAvailableForBet later reads the policy flag it sets. applyAcceptedPrices makes the
 * present odds the taken ones, so that the next combining finds no difference. The arguments stay
 * unchanged.
 */
import { PriceChangePolicy, SlipEntryStatus, type SlipEntry } from '@/api'
import { OddChangeVariant, SlipEntryDisplayStatus } from '../enums'
import type { BetsInfo, CombinedEntryInfo, MultiSinglesMetaInfo } from '../records'
import { getSlipEntryId } from '../slipEntryId'
import { isBlockingEntryStatus, isClosedStatus } from './entries'

/** The odds have moved in a way that the customer wants to be asked about. */
export function isOddsChangeAgainstPolicy(
  originalOdds: number | undefined,
  odds: number,
  policy: PriceChangePolicy,
): boolean {
  // Odds taken that are missing or 0 count as unknown and are never disputed, which lets
  // combineEntryInfo pass 0 for a runner without bet info.
  if (!originalOdds || policy === PriceChangePolicy.ALLOW_CHANGES) return false
  return policy === PriceChangePolicy.DENY_CHANGES ? odds !== originalOdds : odds < originalOdds
}

export function isEntryAvailableForBet({ marketStatus, matchedPriceChangePolicy }: CombinedEntryInfo): boolean {
  return !isBlockingEntryStatus(marketStatus) && matchedPriceChangePolicy
}

export function getOddChangeVariant(status: SlipEntryStatus | null): OddChangeVariant {
  if (status === SlipEntryStatus.PRICE_UP) return OddChangeVariant.UP
  return status === SlipEntryStatus.PRICE_DOWN ? OddChangeVariant.DOWN : OddChangeVariant.NONE
}

export function getEntryDisplayStatus(status: SlipEntryStatus | null): SlipEntryDisplayStatus {
  if (isClosedStatus(status)) return SlipEntryDisplayStatus.BLOCKED
  if (status === SlipEntryStatus.SUSPENDED) return SlipEntryDisplayStatus.PAUSED
  return status === SlipEntryStatus.LIMIT ? SlipEntryDisplayStatus.LIMIT : SlipEntryDisplayStatus.DEFAULT
}

export function combineEntryInfo(
  entry: SlipEntry,
  known: { betsInfo: BetsInfo; stakes: MultiSinglesMetaInfo; policy: PriceChangePolicy },
): CombinedEntryInfo {
  const id = getSlipEntryId(entry)
  const betInfo = known.betsInfo.get(id)
  const originalOdds = betInfo?.originalOdds ?? 0
  const isAgainstPolicy = isOddsChangeAgainstPolicy(originalOdds, entry.odds, known.policy)
  const moveSinceTaken = entry.odds > originalOdds ? OddChangeVariant.UP : OddChangeVariant.DOWN
  // Against the policy, the arrow compares with the odds taken: 2 to 1.9 is DOWN whatever the
  // market status says. Otherwise, or at odds of 0, the market status decides.
  return {
    id,
    ...entry,
    ...betInfo,
    metaInfo: known.stakes.get(id),
    matchedPriceChangePolicy: !isAgainstPolicy,
    oddChangeVariant: isAgainstPolicy && entry.odds ? moveSinceTaken : getOddChangeVariant(entry.marketStatus),
  }
}

/** The present odds of these runners become the ones that the customer took. A blocked runner stays blocked. */
export function applyAcceptedPrices(entries: readonly SlipEntry[], betsInfo: BetsInfo) {
  const accepted = new Map(betsInfo)
  for (const entry of entries) {
    const id = getSlipEntryId(entry)
    // Spreading the old record first keeps captions and names. Blocked runners get new taken odds
    // too, though their status stays below.
    accepted.set(id, { ...betsInfo.get(id), originalOdds: entry.odds })
  }
  return {
    betsInfo: accepted,
    entries: entries.map((entry) =>
      isBlockingEntryStatus(entry.marketStatus) ? entry : { ...entry, marketStatus: null },
    ),
  }
}
