/*
 * Defines what a history list is asked for with, and reads from a single row the key and state of
 * its operation. The default request fills whatever a caller does not set itself: readAddress
 * spreads it and overrides the filter and the period.
 */
import {
  AccountHistoryStatus,
  HistoryDateType,
  HistoryFilter,
  type AccountHistoryItem,
  type AccountHistoryObjectType,
  type CustomerHistoryRequest,
  type HistoryAccountType,
} from '@/api'

export type HistoryListItem = AccountHistoryItem

/** One page of one list. */
export type HistoryRequest = Pick<CustomerHistoryRequest, 'filter' | 'dateType' | 'dateRange' | 'page' | 'rows'>

/** What the server finds one operation by. */
export interface OperationKey {
  id: string
  group: AccountHistoryObjectType
  accountType?: HistoryAccountType
}

/**
 * The same object serves every caller and its fields are plain values, so freezing it keeps a
 * change for one list from reaching another.
 */
export const defaultCustomerHistoryRequest: Readonly<HistoryRequest> = Object.freeze({
  filter: HistoryFilter.ALL,
  dateType: HistoryDateType.HOUR,
  dateRange: 24,
  page: 0,
  rows: 25,
})

export function operationKeyOf({ objectId, objectType, accountType }: HistoryListItem): OperationKey | undefined {
  // An empty objectId gives no key, so callers must expect undefined. accountType is left out, not
  // set to undefined, when the row has none.
  return objectId ? { id: objectId, group: objectType, ...(accountType && { accountType }) } : undefined
}

export const isInPlay = ({ status }: HistoryListItem) => status === AccountHistoryStatus.BET_WAITING

export const isSettled = ({ status }: HistoryListItem) =>
  status === AccountHistoryStatus.BET_CALCULATED || status === AccountHistoryStatus.BET_CALCULATED_CASHOUT

/** Marks of the fields for automated checks. */
export enum TestKeysEnum {
  ID = 'id',
  STATUS = 'status',
  PLACED_DATE = 'placedDate',
  MARKET_NAME = 'marketName',
  RUNNER_NAME = 'runnerName',
  ODDS = 'odds',
  STAKE = 'stake',
  MAX_WIN = 'maxWin',
  BONUS = 'bonus',
  WIN_AMOUNT = 'winAmount',
  LEAGUE = 'league',
  /**
   * The value is the mark, not the member's name, and the two can differ as here.
   */
  EVENT_DESCRIPTION = 'competitors',
  SCORE = 'score',
  DATE = 'date',
  TIME = 'time',
  DEBIT = 'debit',
  CREDIT = 'credit',
  TYPE_NAME = 'typeName',
  TYPE_KIND = 'typeKind',
  TYPE_DESCRIPTION = 'typeDescription',
  MONEY = 'money',
  PLACE_BET_SCORE = 'placeBetScore',
  WITHDRAW_CANCELLABLE = 'withdrawCancellable',
  CASH_OUT_AVAILABLE = 'cashOutAvailable',
}
