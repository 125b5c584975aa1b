import { BetLine, SlipEntryStatus, SlipStatus, type SlipEntry, type SlipInfo } from '@/api'
import type { LineChange } from '../checks'
import type { BatchedSlipInfo, SlipListItem } from '../records'
import { getEventIdOfSlipEntryId, getSlipEntryId, type SlipEntryId } from '../slipEntryId'

type MarketStatus = SlipEntryStatus | null | undefined

export function isClosedStatus(status: MarketStatus) {
  return status === SlipEntryStatus.CLOSED || status === SlipEntryStatus.MISSING
}

/** The statuses that the line shows as a lock on the price. */
export function isLockedStatus(status: MarketStatus) {
  return isClosedStatus(status) || status === SlipEntryStatus.SUSPENDED
}

/** No bet can be placed on such a runner. */
export function isBlockingEntryStatus(status: MarketStatus): boolean {
  return isLockedStatus(status) || status === SlipEntryStatus.LIMIT || status === SlipEntryStatus.DUPLICATE
}

export function isPriceMoveStatus(status: MarketStatus): boolean {
  return status === SlipEntryStatus.PRICE_UP || status === SlipEntryStatus.PRICE_DOWN
}

export const isLiveEntry = ({ betline }: SlipEntry): boolean => betline === BetLine.LIVE

export function hasEntryStatus(entries: readonly SlipEntry[], status: SlipEntryStatus): boolean {
  return entries.some(({ marketStatus }) => marketStatus === status)
}

export function getUnblockedEntries(entries: readonly SlipEntry[]): SlipEntry[] {
  return entries.filter(({ marketStatus }) => !marketStatus || isPriceMoveStatus(marketStatus))
}

export function getAllSlipEntries(info: BatchedSlipInfo | null): SlipEntry[] {
  return info?.slipEntries.flatMap(({ entries }) => entries) ?? []
}

export function getFirstSlipInfo(info: BatchedSlipInfo | null): SlipInfo | null {
  return info?.slipEntries[0] ?? null
}

export function findEntryById(id: SlipEntryId, entries: readonly SlipEntry[]): SlipEntry | null {
  return entries.find((entry) => getSlipEntryId(entry) === id) ?? null
}

export function withoutEntry(id: SlipEntryId, entries: readonly SlipEntry[]): SlipEntry[] {
  return entries.filter((entry) => getSlipEntryId(entry) !== id)
}

/** Each runner at its first place, with its last values. */
export function uniqueById(entries: readonly SlipEntry[]): SlipEntry[] {
  return [...new Map(entries.map((entry) => [getSlipEntryId(entry), entry])).values()]
}

/** The server refuses an entry with any other field. */
export function pickSlipEntryFields(entry: SlipEntry): SlipEntry {
  const { ts, event, market, runner, odds, banker, marketStatus, betline, zeroMargin } = entry
  return { ts, event, market, runner, odds, banker, marketStatus, betline, zeroMargin }
}

export function toSlipEntry(item: SlipListItem): SlipEntry {
  return pickSlipEntryFields({ ...item, banker: false, marketStatus: null })
}

/** The slip information speaks of exactly these runners, in any order. */
export function matchesSelection(info: BatchedSlipInfo, selection: readonly SlipEntryId[]): boolean {
  const ids = getAllSlipEntries(info).map(getSlipEntryId)
  return ids.length > 0 && ids.length === selection.length && selection.every((id) => ids.includes(id))
}

export function hasEventTwice(selection: readonly SlipEntryId[]): boolean {
  return new Set(selection.map(getEventIdOfSlipEntryId)).size < selection.length
}

export function mapGroups(info: BatchedSlipInfo, change: (group: SlipInfo) => SlipInfo): BatchedSlipInfo {
  return { slipEntries: info.slipEntries.map(change) }
}

/** Writes entries back into their groups. Runners that are not among them leave, and so do groups left empty. */
export function withEntries(info: BatchedSlipInfo | null, entries: readonly SlipEntry[]): BatchedSlipInfo | null {
  const groups = (info?.slipEntries ?? [])
    .map((group) => ({
      ...group,
      entries: group.entries.flatMap((held) => findEntryById(getSlipEntryId(held), entries) ?? []),
    }))
    .filter((group) => group.entries.length > 0)
  return groups.length > 0 ? { slipEntries: groups } : null
}

export function hasBlockedEntry({ entries }: SlipInfo): boolean {
  return entries.some(({ marketStatus }) => isBlockingEntryStatus(marketStatus))
}

/** A combined bet is in order again when its last blocked runner goes. */
export function withoutRunner(info: BatchedSlipInfo | null, id: SlipEntryId): BatchedSlipInfo | null {
  const rest = withEntries(info, withoutEntry(id, getAllSlipEntries(info)))
  if (!rest || info?.slipEntries.length !== 1) return rest
  return mapGroups(rest, (group) => (hasBlockedEntry(group) ? group : { ...group, status: SlipStatus.OK }))
}

/**
 * Only the runners change: statuses, totals and limits of the groups are the server's to work out. The total of a lone
 * runner is its own price, and the possible win must not be that of an earlier one.
 */
export function applyLineChanges(info: BatchedSlipInfo, changes: readonly LineChange[]): BatchedSlipInfo {
  const changeOf = new Map(changes.map((change) => [getSlipEntryId(change), change]))
  const apply = (entry: SlipEntry): SlipEntry => {
    const { odds = entry.odds, marketStatus = entry.marketStatus } = changeOf.get(getSlipEntryId(entry)) ?? {}
    return { ...entry, odds, marketStatus }
  }
  return mapGroups(info, (group) => {
    const entries = group.entries.map(apply)
    const [lone] = entries
    return { ...group, entries, totalOdds: lone && entries.length === 1 ? lone.odds : group.totalOdds }
  })
}

/** Which runners are locked now, and which of those that were locked before are open again. */
export function splitChangedStatusEntries(entries: readonly SlipEntry[], lockedBefore: readonly SlipEntry[]) {
  const locked = entries.filter(({ marketStatus }) => isLockedStatus(marketStatus))
  const findBefore = (entry: SlipEntry) => findEntryById(getSlipEntryId(entry), lockedBefore)
  const unlocked = entries.filter((entry) => !isLockedStatus(entry.marketStatus) && findBefore(entry))
  const hasNews = unlocked.length > 0 || locked.some((entry) => findBefore(entry)?.marketStatus !== entry.marketStatus)
  return { locked, unlocked, hasNews }
}
