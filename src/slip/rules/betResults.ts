import { SlipStatus, type MakeBetResult, type SlipInfo } from '@/api'
import type { BatchedSlipInfo } from '../records'
import { getSlipEntryId, type SlipEntryId } from '../slipEntryId'
import { hasBlockedEntry } from './entries'

export interface BetResultsSplit {
  acceptedBets: MakeBetResult[]
  /** The runners that no accepted bet covers. A combined bet covers only its first; only singles go by this list. */
  unsettledBetsIds: SlipEntryId[]
  /** Null when the results do not speak for the whole slip. */
  updatedSlipInfo: BatchedSlipInfo | null
}

export function getFirstEntryId({ slipInfo }: MakeBetResult): SlipEntryId | undefined {
  const entry = slipInfo?.entries[0]
  return entry && getSlipEntryId(entry)
}

export function splitBetResults(results: readonly MakeBetResult[], selection: readonly SlipEntryId[]): BetResultsSplit {
  const acceptedBets = results.filter(({ accepted }) => accepted)
  const covered = acceptedBets.map(getFirstEntryId)
  const unsettledBetsIds = selection.filter((id) => !covered.includes(id))
  const groups = results.flatMap(({ slipInfo }) => (slipInfo?.entries.length ? [slipInfo] : []))
  const isComplete = groups.length > 0 && groups.length === results.length
  const isPartlyAccepted = acceptedBets.length > 0 && unsettledBetsIds.length > 0
  return {
    acceptedBets,
    unsettledBetsIds,
    updatedSlipInfo: isComplete && !isPartlyAccepted ? { slipEntries: groups } : null,
  }
}

/** The server also says "markets changed" when it was only a price that moved. */
export function isMerePriceChange(group: SlipInfo): boolean {
  return group.status === SlipStatus.MARKETS_CHANGED && !hasBlockedEntry(group)
}

export function readRefusal({ errorCode, errorMessage, slipInfo }: MakeBetResult) {
  return {
    errorMessage: errorMessage || slipInfo?.message || null,
    errorCode: errorCode || null,
    slipStatus: slipInfo?.status ?? null,
    slipMessage: slipInfo?.message || null,
  }
}

export type Refusal = ReturnType<typeof readRefusal>

export const isFreeBetRefusal = ({ errorCode }: Refusal) => errorCode?.includes('freebet') ?? false
export const isLimitRefusal = ({ errorCode }: Refusal) => errorCode?.includes('bets-limit-exceeded') ?? false
