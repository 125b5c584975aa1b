// Several singles in one slip: which of them count, and the stake that each keeps.
import type { MoneyFormat } from '@/customer/session'
import type { BatchedSlipInfo, CombinedEntryInfo, MultiSinglesMetaInfo, MultiSinglesStakeInfo } from '../records'
import { getSlipEntryId, type SlipEntryId } from '../slipEntryId'
import { isAboveRange, isBelowRange, sum, type StakeRange } from './money'
import { isEntryAvailableForBet } from './oddsPolicy'
import { parseStakeValue } from './stakeText'

export interface RangeWording {
  formatMoney: (amount: number, format?: MoneyFormat) => string
  /** The word before a minimum that stands alone. */
  from: string
}

export function getOwnStake(record: MultiSinglesStakeInfo | undefined): number {
  return parseStakeValue(record?.stakeValue ?? '')
}

const isOutside = (stake: number, range: StakeRange) => isBelowRange(stake, range) || isAboveRange(stake, range)

/** The singles that a placement would send. */
export function filterMultiSinglesBets(singles: readonly CombinedEntryInfo[], sameStake: boolean): CombinedEntryInfo[] {
  const hasValidStake = ({ metaInfo }: CombinedEntryInfo) => {
    const stake = getOwnStake(metaInfo)
    return stake > 0 && !isOutside(stake, metaInfo ?? {})
  }
  return singles.filter((single) => isEntryAvailableForBet(single) && (sameStake || hasValidStake(single)))
}

/** What a single with a stake of its own takes from the balance: nothing, unless it would be sent. */
export function getCountedStake(single: CombinedEntryInfo): number {
  return filterMultiSinglesBets([single], false).length > 0 ? getOwnStake(single.metaInfo) : 0
}

/** The range of a stake that goes on all these singles. One single without a maximum lifts it for all. */
export function getCommonRange(singles: readonly CombinedEntryInfo[]) {
  if (singles.length === 0) return { minStake: null, maxStake: null }
  return {
    minStake: Math.max(...singles.map(({ metaInfo }) => metaInfo?.minStake ?? 0)) || null,
    maxStake: Math.min(...singles.map(({ metaInfo }) => metaInfo?.maxStake ?? 0)) || null,
  }
}

/** Names the allowed range when the stake lies outside it. No stake at all is no error. */
export function getRangeText(record: MultiSinglesStakeInfo, { formatMoney, from }: RangeWording): string {
  const stake = getOwnStake(record)
  if (stake <= 0 || !isOutside(stake, record)) return ''
  const minStake = record.minStake ?? 0
  if (!record.maxStake) return `${from} ${formatMoney(minStake)}`
  return `${formatMoney(minStake, { hideCurrency: true })} – ${formatMoney(record.maxStake)}`
}

export function withStake(
  record: MultiSinglesStakeInfo,
  { value, isFastBetValue = false }: { value: string | number; isFastBetValue?: boolean | undefined },
  wording: RangeWording,
): MultiSinglesStakeInfo {
  const edited = {
    ...record,
    stakeValue: String(value),
    stakeWasEdited: true,
    selectedFastBetValue: isFastBetValue ? Number(value) : null,
    clearValueOnFocus: isFastBetValue,
  }
  return { ...edited, error: getRangeText(edited, wording) }
}

/** One record for each single of the server's answer. What the customer typed stays; no record is marked. */
export function rebuildStakeRecords(
  info: BatchedSlipInfo | null,
  previous: MultiSinglesMetaInfo,
  standardBetAmount: number | null,
  wording: RangeWording,
): MultiSinglesMetaInfo {
  const records = new Map<SlipEntryId, MultiSinglesStakeInfo>()
  if (!info || info.slipEntries.length < 2) return records
  for (const { entries, minStake, maxStake } of info.slipEntries) {
    if (!entries[0]) throw new Error('corrupted slip info')
    const id = getSlipEntryId(entries[0])
    const before = previous.get(id)
    const record = {
      stakeValue: before?.stakeWasEdited ? before.stakeValue : String(standardBetAmount || minStake || 0),
      stakeWasEdited: before?.stakeWasEdited ?? false,
      selectedFastBetValue: before?.selectedFastBetValue ?? null,
      clearValueOnFocus: Boolean(before?.selectedFastBetValue) || !before?.stakeWasEdited,
      minStake,
      maxStake,
    }
    records.set(id, { ...record, error: getRangeText(record, wording) })
  }
  return records
}

/** When the singles cost more than the balance: the preferred one, else the last of those with the largest stake. */
export function findSingleOverBalance(
  singles: readonly CombinedEntryInfo[],
  balance: number,
  preferred?: SlipEntryId,
): SlipEntryId | undefined {
  const stakes = singles.map(({ metaInfo }) => getOwnStake(metaInfo))
  if (sum(stakes) <= balance) return undefined
  return preferred ?? singles[stakes.lastIndexOf(Math.max(...stakes))]?.id
}

export function markOverBalance(records: MultiSinglesMetaInfo, marked: SlipEntryId | undefined): MultiSinglesMetaInfo {
  return new Map([...records].map(([id, record]) => [id, { ...record, stakeOverBalance: id === marked }]))
}
