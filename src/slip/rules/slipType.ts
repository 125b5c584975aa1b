// The server names each type of bet by a code: one for singles, "e-3" for an express, "0_2/3" for a system.
import {
  SlipEntryStatus,
  SlipStatus,
  SlipTypeId,
  type BatchSlipInfoRequest,
  type SlipEntry,
  type SlipTypeOption,
} from '@/api'
import type { BatchedSlipInfo } from '../records'
import { hasEntryStatus } from './entries'

/** Holds until the server has named its own code for singles. */
export const DEFAULT_SINGLE_CODE = 'single'
export const EXPRESS_OF_TWO_CODE = 'e-2'

const SYSTEM_CODE = /^\d+_\d+\/\d+$/
const SMALLEST_SYSTEM = 3

const combinationRefusals: readonly SlipStatus[] = [
  SlipStatus.DUPLICATE_COMPETITOR,
  SlipStatus.DUPLICATE_LEAGUE,
  SlipStatus.DUPLICATE_EVENT,
  SlipStatus.DUPLICATE_SPORT,
  SlipStatus.SINGLE_BETTING_ONLY,
  SlipStatus.INCOMPATIBLE_BETLINES,
  SlipStatus.INCOMPATIBLE_LEAGUES,
  SlipStatus.INCOMPATIBLE_SPORTS,
]

export function findSingleCode(slipTypes: readonly SlipTypeOption[]): string | undefined {
  return slipTypes.find(({ typeId }) => typeId === SlipTypeId.SINGLE)?.code
}

export function getBetModeOfCode(code: string | null, singleCode: string): SlipTypeId {
  if (!code || code === singleCode || code === DEFAULT_SINGLE_CODE) return SlipTypeId.SINGLE
  return code.startsWith('e') ? SlipTypeId.EXPRESS : SlipTypeId.SYSTEM
}

/** Null leaves the choice of the type to the server. */
export function normalizeSlipTypeCode(code: string | null, count: number): string | null {
  if (!code || count < 1) return null
  return count < SMALLEST_SYSTEM && SYSTEM_CODE.test(code) ? null : code
}

interface SlipTypeChoice {
  slipTypes: readonly SlipTypeOption[]
  slipSize: number
  selectedSystemValue: string | null
  singleCode: string
}

/** The code that asks for a bet mode; empty when there is none to ask with. */
export function getSlipTypeCode(mode: SlipTypeId, choice: SlipTypeChoice): string {
  if (mode === SlipTypeId.SINGLE) return choice.singleCode
  const offered = choice.slipTypes.filter(({ typeId }) => typeId === mode).map(({ code }) => code)
  if (mode === SlipTypeId.EXPRESS) return offered[0] ?? ''
  if (choice.slipSize < SMALLEST_SYSTEM) return ''
  return offered.find((code) => code === choice.selectedSystemValue) ?? offered[0] ?? `0_2/${choice.slipSize}`
}

export function fitsBetMode(mode: SlipTypeId, count: number, isMultisinglesEnabled: boolean): boolean {
  if (mode === SlipTypeId.SINGLE) return isMultisinglesEnabled || count === 1
  return count >= (mode === SlipTypeId.EXPRESS ? 2 : SMALLEST_SYSTEM)
}

export function areBankersAvailable(mode: SlipTypeId, count: number): boolean {
  return mode === SlipTypeId.SYSTEM && count > SMALLEST_SYSTEM
}

/** Singles are asked about one by one, a combined bet as a whole. */
export function buildSlipInfoRequest(
  entries: readonly SlipEntry[],
  slipType: string | null,
  singleCode: string,
): BatchSlipInfoRequest {
  const bets = slipType === singleCode ? entries.map((entry) => [entry]) : [[...entries]]
  return { slipType, slipEntries: bets.map((bet) => ({ strictChange: false, slipType, entries: bet })) }
}

export function isCombinationRefused({ slipEntries: [group, ...others] }: BatchedSlipInfo): boolean {
  if (!group || others.length > 0 || group.status === SlipStatus.OK) return false
  return combinationRefusals.includes(group.status) || hasEntryStatus(group.entries, SlipEntryStatus.DUPLICATE)
}

/** The bet mode of a placed bet. For a single, the server puts the market's name in this place. */
export function toBetMode(oddsType: string | null): SlipTypeId {
  const kind = oddsType?.toLowerCase()
  if (kind === 'system') return SlipTypeId.SYSTEM
  return kind === 'combi' ? SlipTypeId.EXPRESS : SlipTypeId.SINGLE
}
