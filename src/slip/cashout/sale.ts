import { CashOutOfferStatus, CashOutStatus, doCashOut, type CashOutResult } from '@/api'
import { getApiClient, getWriteOutcome, GqlApiAccessDeniedError, WriteOutcome } from '@/api/client'
import { sleep } from '@/core/async'
import { findOpenWrite, forgetOpenWrite, keepOpenWrite, toOutcomeError, useCustomerDataStore } from '@/customer/session'
import { requestCashoutPayout } from '../api'

/** What the customer has confirmed. Every repeat sends it unchanged. */
export interface Sale {
  readonly betId: number
  readonly cashoutAmount: number
}

export interface SaleResult extends Partial<CashOutResult> {
  /** What the customer has got for the bet; null when it is not sold. */
  readonly payout: number | null
}

const describeSale = (betId: number) => `cash-out ${betId}`
/** It was sent, and no answer has said what became of it. */
const findOpenSale = (betId: number) => findOpenWrite(useCustomerDataStore().login, describeSale(betId))
const forgetSale = (betId: number) => forgetOpenWrite({ id: describeSale(betId) })

function keepSale(betId: number) {
  const subject = describeSale(betId)
  keepOpenWrite({ customer: useCustomerDataStore().login, subject, id: subject, at: Date.now() })
}

/**
 * What an earlier try has got for the bet although its answer was lost; null when there was none, or it did not get
 * through. The server refuses such a bet as it does any settled one, and only the bet's record tells the difference.
 * While that cannot be read, the refusal stands, and the next one asks again.
 */
export async function findUnansweredPayout(betId: number): Promise<number | null> {
  const payout = findOpenSale(betId) ? await requestCashoutPayout(betId).catch(() => null) : null
  if (payout !== null) forgetSale(betId)
  return payout
}

/** Sells the bet, and gives the server's last word after all its delays; nothing once it is no longer wanted. */
export async function sell(sale: Sale, isWanted: () => boolean): Promise<SaleResult | undefined> {
  const { betId } = sale
  let isRepeat = findOpenSale(betId) !== undefined
  keepSale(betId)
  try {
    while (isWanted()) {
      const result = await doCashOut(getApiClient(), (data) => data.mutations.bet.doCashOut, { options: sale })
      if (result.reason !== CashOutStatus.WAITING || !result.remainingDelay) {
        const isSold = result.status === CashOutOfferStatus.OK && result.reason === CashOutStatus.DONE
        const isRefused = result.status === CashOutOfferStatus.ERROR && result.reason !== CashOutStatus.AMOUNT_CHANGED
        if (isRefused && isRepeat) return { ...result, payout: await findUnansweredPayout(betId) }
        forgetSale(betId)
        return { ...result, payout: isSold ? sale.cashoutAmount : null }
      }
      isRepeat = true
      await sleep(result.remainingDelay)
    }
    return undefined
  } catch (error) {
    const isRefused = getWriteOutcome(error, { isRepeat }) === WriteOutcome.NOT_CARRIED_OUT
    if (isRefused) forgetSale(betId)
    const mayBeSold = !isRefused && isWanted() && !(error instanceof GqlApiAccessDeniedError)
    const payout = mayBeSold ? await findUnansweredPayout(betId) : null
    if (payout !== null) return { payout }
    throw toOutcomeError(error, { isRepeat })
  }
}
