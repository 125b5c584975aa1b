/*
 * Turns a slip into JSON text and rebuilds one from whatever text comes back. Writing flattens the
 * maps into plain objects. Reading goes through small narrowing helpers that swap a value of the
 * wrong type for an empty or undefined one, so damage in one place costs only that part. Runners
 * come first, because without one the rest is not read at all.
 */
import { SlipTypeId, type SlipEntry } from '@/api'
import { isArray, isNumber, isRecord, isString } from '@/core/guards'
import { isBetMode, isCompetitorsTuple, isSlipEntry, isSlipEntryId, isSlipTypeList } from '../checks'
import type { BatchedSlipInfo, BetsInfo, MultiSinglesMetaInfo, MultiSinglesStakeInfo, SlipBetInfo } from '../records'
import type { SlipEntryId } from '../slipEntryId'
import { pickSlipEntryFields, uniqueById } from './entries'
import { findSingleCode } from './slipType'

/** Whose the stakes of a slip are, and what they are in. */
export interface StakesOwner {
  /** Empty for a guest. */
  owner: string
  currency: string
}

interface SlipContents {
  betsInfo: BetsInfo
  betMode: SlipTypeId
  stakeInputValue: string
  multiSinglesMetaInfo: MultiSinglesMetaInfo
}

/** Of the server's answer only the runners and the type are read back; everything else is asked anew. */
export interface SavedSlip extends SlipContents, StakesOwner {
  /**
   * Holds at least one runner, since readSavedSlip returns null rather than an empty slip.
   */
  entries: SlipEntry[]
  slipType: string | null
  singleCode: string | undefined
}

export function writeSavedSlip(
  slip: SlipContents & { batchedSlipInfo: BatchedSlipInfo | null },
  selectedEntriesIds: readonly SlipEntryId[],
  { owner, currency }: StakesOwner,
): string {
  // The two maps become plain objects first, because JSON.stringify would write a Map as {} and
  // lose its records. mapOf reverses this on reading.
  return JSON.stringify({
    batchedSlipInfo: slip.batchedSlipInfo,
    betsInfo: Object.fromEntries(slip.betsInfo),
    betMode: slip.betMode,
    stakeInputValue: slip.stakeInputValue,
    selectedEntriesIds,
    multiSinglesMetaInfo: Object.fromEntries(slip.multiSinglesMetaInfo),
    owner,
    currency,
  })
}

/** The text may be anything. What is broken in it is left out; null when no runner is left. */
export function readSavedSlip(text: string | null): SavedSlip | null {
  const record = fieldsOf(parse(text))
  const groups = listOf(fieldsOf(record['batchedSlipInfo'])['slipEntries']).map(fieldsOf)
  // Singles lie in one group each and a combined bet in a single group; flattening gives the same
  // list of runners for both.
  const entries = groups.flatMap((group) => listOf(group['entries'])).filter(isSlipEntry)
  if (entries.length === 0) return null
  // The type is taken from the first group alone, and an empty text counts as no type.
  const { slipType, slipTypes } = fieldsOf(groups[0])
  const { betMode } = record
  return {
    entries: uniqueById(entries.map(pickSlipEntryFields)),
    slipType: textOf(slipType) || null,
    singleCode: isSlipTypeList(slipTypes) ? findSingleCode(slipTypes) : undefined,
    betsInfo: mapOf(record['betsInfo'], readBetInfo),
    betMode: isBetMode(betMode) ? betMode : SlipTypeId.SINGLE,
    stakeInputValue: textOf(record['stakeInputValue']) ?? '',
    multiSinglesMetaInfo: mapOf(record['multiSinglesMetaInfo'], readStake),
    owner: textOf(record['owner']) ?? '',
    currency: textOf(record['currency']) ?? '',
  }
}

function parse(text: string | null): unknown {
  try {
    // A null text becomes '', which JSON.parse rejects, so a missing save and a malformed one both
    // end as null.
    return JSON.parse(text ?? '')
  } catch {
    return null
  }
}

type Fields = Record<string, unknown>

/**
 * The empty object lets reads be chained without a check at each level.
 */
const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : {})
const listOf = (value: unknown) => (isArray(value) ? value : [])
const textOf = (value: unknown) => (isString(value) ? value : undefined)
const numberOf = (value: unknown) => (isNumber(value) ? value : undefined)

function mapOf<Value>(saved: unknown, read: (fields: Fields) => Value): Map<SlipEntryId, Value> {
  const map = new Map<SlipEntryId, Value>()
  for (const [id, fields] of Object.entries(fieldsOf(saved))) {
    // A bad id or a value that is no record drops the whole pair, while a bad field inside a
    // record only falls back to its default in read.
    if (isSlipEntryId(id) && isRecord(fields)) map.set(id, read(fields))
  }
  return map
}

function readBetInfo({ competitors, eventName, oddsType, betChoice, originalOdds }: Fields): SlipBetInfo {
  return {
    competitors: isCompetitorsTuple(competitors) ? competitors : undefined,
    eventName: textOf(eventName),
    oddsType: textOf(oddsType),
    betChoice: textOf(betChoice),
    originalOdds: numberOf(originalOdds),
  }
}

/** Range and error are worked out again from the server's answer. */
function readStake({
  stakeValue,
  stakeWasEdited,
  selectedFastBetValue,
  stakeOverBalance,
}: Fields): MultiSinglesStakeInfo {
  // Strict comparison with true makes "true" or 1 count as false. A saved null for
  // selectedFastBetValue comes back as undefined, which rebuildStakeRecords turns into null again.
  return {
    stakeValue: textOf(stakeValue) ?? '0',
    stakeWasEdited: stakeWasEdited === true,
    selectedFastBetValue: numberOf(selectedFastBetValue),
    stakeOverBalance: stakeOverBalance === true,
  }
}
