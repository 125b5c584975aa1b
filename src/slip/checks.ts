// What comes from the server, the line or the saved slip passes these before the slip relies on it.
import { SlipEntryStatus, SlipTypeId, type SlipEntry, type SlipTypeOption } from '@/api'
import type { RunnerKey } from '@/core/bus'
import {
  arrayOfGuard,
  enumValueGuard,
  isArrayOfStrings,
  isBoolean,
  isNil,
  isNumber,
  isOptionalBoolean,
  isOptionalNumber,
  isOptionalString,
  isRecord,
  isString,
  isStringOrNull,
} from '@/core/guards'
import type { CompetitorsTuple } from './records'
import type { SlipEntryId } from './slipEntryId'

/** New odds or a new market status of one runner. */
export type LineChange = RunnerKey & Partial<Pick<SlipEntry, 'odds' | 'marketStatus'>>

const isMarketStatus = (value: unknown) => isNil(value) || enumValueGuard(SlipEntryStatus)(value)

export const isBetMode = (value: unknown): value is SlipTypeId => enumValueGuard(SlipTypeId)(value)

export function isLineChange(value: unknown): value is LineChange {
  if (!isRecord(value)) return false
  const { event, market, runner, odds, marketStatus } = value
  return [event, market, runner].every(isNumber) && isOptionalNumber(odds) && isMarketStatus(marketStatus)
}

export function isSlipEntry(value: unknown): value is SlipEntry {
  if (!isRecord(value)) return false
  const { odds, banker } = value
  return isLineChange(value) && isNumber(odds) && (isNil(banker) || isBoolean(banker))
}

export function isSlipTypeList(value: unknown): value is SlipTypeOption[] {
  return arrayOfGuard(
    (type) =>
      isRecord(type) && isString(type['code']) && isStringOrNull(type['shortName']) && isBetMode(type['typeId']),
  )(value)
}

export function isPendingBet(bet: unknown): boolean {
  return (
    isRecord(bet) &&
    (isString(bet['eventName']) || isArrayOfStrings(bet['eventNameParts'])) &&
    [bet['betId'], bet['eventId'], bet['stake']].every(isNumber) &&
    [bet['combiStatus'], bet['oddsType'], bet['outcomeSr']].every(isOptionalString) &&
    [bet['isEnabledForCashout'], bet['isLive']].every(isOptionalBoolean) &&
    [bet['itemsQuantity'], bet['odds'], bet['acceptDate'], bet['transactionTypeId']].every(isOptionalNumber) &&
    (isNil(bet['freeBetId']) || isNumber(bet['freeBetId']))
  )
}

export function isSlipEntryId(value: unknown): value is SlipEntryId {
  return isString(value) && value.split('**').length === 3
}

export function isCompetitorsTuple(value: unknown): value is CompetitorsTuple {
  return isArrayOfStrings(value) && value.length === 2
}
