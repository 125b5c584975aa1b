import {
  AccountHistoryObjectType,
  AccountHistoryStatus,
  getBatchSlipInfo,
  getCustomerHistoryItem,
  getPendingBets,
  makeBatchSlip,
  saveBetSlipConfiguration,
  type BatchBetResult,
  type BatchMakeBetRequest,
  type BatchSlipInfoRequest,
  type PendingBets,
  type SaveBetSlipConfigurationRequest,
} from '@/api'
import { freshRead, getApiClient, GqlApiAccessDeniedError, isTransportError } from '@/api/client'
import { logger } from '@/core/logging'
import { isPendingBet, isSlipEntry } from './checks'
import type { BatchedSlipInfo } from './records'

/** A refresh is made again soon, so the customer hears nothing of its failure. Only a session's end is passed on. */
export function noteFailedRefresh(error: unknown): undefined {
  if (error instanceof GqlApiAccessDeniedError) throw error
  if (!isTransportError(error)) logger.error('A refresh of the slip has failed', error)
}

/** Null when the server says nothing about the slip. */
export async function getBatchedSlipData(
  options: BatchSlipInfoRequest,
  { silent = false } = {},
): Promise<BatchedSlipInfo | null> {
  if (!options.slipEntries.every(({ entries }) => entries.every(isSlipEntry))) throw new Error('Malformed slip entry')
  const answer = await getBatchSlipInfo(
    getApiClient(),
    (data) => data.queries.betSlip.getBatchSlipInfo,
    { options },
    { silent },
  )
  if (answer?.slipEntries.some(({ entries }) => entries.length === 0)) throw new Error('corrupted slip info')
  return answer?.slipEntries.length ? answer : null
}

/** The client may repeat it: the server knows a placement by its time stamp and carries it out once. */
export function sendBets(options: BatchMakeBetRequest): Promise<BatchBetResult | null> {
  return makeBatchSlip(getApiClient(), (data) => data.mutations.betSlip.makeBatchSlip, { options })
}

export interface PendingBetsPage extends PendingBets {
  /** Bets of this page that are left out because nothing can be made of them. */
  unreadableCount: number
}

export async function requestPendingBets(
  page: { count: number; from: number },
  { silent = false } = {},
): Promise<PendingBetsPage> {
  const answer = await getPendingBets(
    getApiClient(),
    (data) => data.queries.customer.getPendingBets,
    { options: { ...page, splitEventName: true } },
    { silent },
  )
  if (!answer) throw new Error('No answer about the pending bets')
  const bets = answer.bets.filter(isPendingBet)
  const unreadableCount = answer.bets.length - bets.length
  if (unreadableCount > 0) logger.error('Malformed pending bets', { unreadableCount })
  return { ...answer, bets, unreadableCount }
}

/** What a bet was sold for, by its record in the account history; null while it is not sold. Never waits long. */
export async function requestCashoutPayout(betId: number): Promise<number | null> {
  const { item } = await getCustomerHistoryItem(
    getApiClient(),
    (data) => data.queries.account.getHistoryItemV2,
    { options: { id: String(betId), group: AccountHistoryObjectType.BET, splitEventName: true } },
    { ...freshRead(true), retry: 1, timeout: 5000 },
  )
  return item?.status === AccountHistoryStatus.BET_CALCULATED_CASHOUT ? item.credit : null
}

export async function sendSlipConfiguration(options: SaveBetSlipConfigurationRequest): Promise<void> {
  await saveBetSlipConfiguration(getApiClient(), (data) => data.mutations.customer.slip.saveBetSlipConfiguration, {
    options,
  })
}
