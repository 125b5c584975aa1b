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
  isOptionalNumber,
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

/** Null is as good as missing: a customer must not lose sight of a bet for a field that its row can do without. */
export function isPendingBet(bet: unknown): boolean {
  if (!isRecord(bet)) return false
  const areMissingOr = (check: (value: unknown) => boolean, ...names: string[]) =>
    names.every((name) => isNil(bet[name]) || check(bet[name]))
  return (
    [bet['betId'], bet['stake']].every(isNumber) &&
    areMissingOr(isArrayOfStrings, 'eventNameParts') &&
    areMissingOr(isString, 'combiStatus', 'oddsType', 'outcomeSr') &&
    areMissingOr(isBoolean, 'isEnabledForCashout', 'isLive') &&
    areMissingOr(isNumber, 'itemsQuantity', 'odds', 'acceptDate')
  )
}

export function isSlipEntryId(value: unknown): value is SlipEntryId {
  return isString(value) && value.split('**').length === 3
}

export function isCompetitorsTuple(value: unknown): value is CompetitorsTuple {
  return isArrayOfStrings(value) && value.length === 2
}
