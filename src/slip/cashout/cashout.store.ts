import {
  CashOutOfferStatus,
  CashOutStatus,
  doCashOut,
  getCashoutOffer,
  type CashOutOffer,
  type CashOutResult,
} from '@/api'
import { getApiClient, GqlApiAccessDeniedError } from '@/api/client'
import { sleep, Timer } from '@/core/async'
import { useSessionEnd, useSessionMemory } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { isAnswerLost } from '../api'
import { useSlipStore } from '../slip.store'
import { BetCashOutMode } from './enums'
import { sendMetrika, type CashoutBetKind } from './report'

const offerInterval = 3000

/** What the customer has confirmed. Every repeat sends it unchanged. */
interface Sale {
  readonly betId: number
  readonly cashoutAmount: number
}

const isDone = ({ status, reason }: CashOutResult) => status === CashOutOfferStatus.OK && reason === CashOutStatus.DONE

/**
 * The cash-out of one pending bet at a time, for the slip and for the account history.
 *
 *     init ──▶ offer, refreshed ──doCashout──▶ pending ──▶ success
 *                  ▲                            │  ↺ the server says "wait"
 *                  └────── amount changed ──────┴────▶ error
 */
export const useCashoutStore = defineStore('betCashout', () => {
  const slip = useSlipStore()
  const rememberSession = useSessionMemory()

  const currentBetId = shallowRef<number | null>(null)
  const betType = shallowRef<CashoutBetKind | null>(null)
  /** There is something to show for this bet: an offer, or that none has come. */
  const loaded = shallowRef(false)
  const amount = shallowRef(0)
  /** What the customer had confirmed when the server changed the amount; 0 when it has not. */
  const oldPrice = shallowRef(0)
  const pending = shallowRef(false)
  const completed = shallowRef(false)
  const haveError = shallowRef(false)
  const errorMessage = shallowRef('')

  const mode = computed(() => {
    if (completed.value) return BetCashOutMode.SUCCESS
    if (pending.value) return BetCashOutMode.PENDING
    return haveError.value ? BetCashOutMode.ERROR : BetCashOutMode.DEFAULT
  })
  const cashoutAvailable = computed(() => !haveError.value)

  /** Every bet and every sale begins a new round. Answers to an earlier one change nothing here. */
  let round = 0
  let updateIntervalId: number | null = null
  let isOfferUnderWay = false
  /** The customer is told of one failed offer, not of one every three seconds. */
  let hasOfferFailed = false
  /** The error that is shown is the want of an offer, not the server's word on the bet. */
  let isOfferMissing = false
  /** The slip was closed during the sale, so nobody will press "done". */
  let isUnattended = false

  useSessionEnd(close)
  onScopeDispose(beginRound)
  watch(
    () => slip.cashoutInProgress,
    (isShown) => {
      if (isShown) return
      if (pending.value) isUnattended = true
      else resetState()
    },
    { flush: 'sync' },
  )

  function beginRound(): void {
    round += 1
    isOfferUnderWay = hasOfferFailed = isOfferMissing = isUnattended = false
    stopUpdate()
  }

  function resetState(): void {
    beginRound()
    currentBetId.value = betType.value = null
    loaded.value = pending.value = completed.value = haveError.value = false
    amount.value = oldPrice.value = 0
    errorMessage.value = ''
  }

  function close(): void {
    resetState()
    slip.setCashoutState(false)
  }

  /** Ends when the first offer is in. An offer that the caller brings along is shown as it is, without a refresh. */
  async function init(bet: { betId: number; betType?: CashoutBetKind | null; data?: CashOutOffer }): Promise<void> {
    // Back at a bet that is still being sold: starting afresh would call off what the customer has confirmed.
    if (pending.value && bet.betId === currentBetId.value) {
      isUnattended = false
      return
    }
    resetState()
    currentBetId.value = bet.betId
    betType.value = bet.betType ?? null
    if (bet.data) takeOffer(bet.data)
    else await getAmount()
  }

  /** The amount of a sale that is under way or done stays as the customer confirmed it. */
  function applyUpdate(offer: Partial<CashOutOffer>): void {
    if (pending.value || completed.value) return
    if (offer.amount) {
      haveError.value = false
      errorMessage.value = ''
      amount.value = offer.amount
    }
    if (offer.status === CashOutOfferStatus.ERROR) showError(offer.msg)
  }

  function takeOffer(offer: CashOutOffer): void {
    loaded.value = true
    isOfferMissing = false
    applyUpdate(offer)
  }

  function showError(message: string | null | undefined): void {
    haveError.value = true
    if (message) errorMessage.value = message
  }

  /** Asks for an offer and shows it, unless it has come too late. */
  async function requestAmount(): Promise<void> {
    if (currentBetId.value === null) return
    const asked = round
    isOfferUnderWay = true
    try {
      const offer = await getCashoutOffer(
        getApiClient(),
        (data) => data.queries.bet.getOffer,
        { options: { betId: currentBetId.value, cashoutAmount: amount.value || null } },
        { silent: hasOfferFailed },
      )
      if (asked !== round || !offer) return
      hasOfferFailed = false
      takeOffer(offer)
    } catch (error) {
      if (asked !== round) return
      hasOfferFailed = true
      if (error instanceof GqlApiAccessDeniedError) close()
      throw error
    } finally {
      if (asked === round) isOfferUnderWay = false
    }
  }

  /** Without a first offer the customer gets a notice with a way out, and the refresh goes on asking for one. */
  async function getAmount(): Promise<void> {
    const asked = round
    try {
      await requestAmount()
    } finally {
      if (asked === round) {
        if (!loaded.value) loaded.value = haveError.value = isOfferMissing = true
        startUpdate()
      }
    }
  }

  /** One offer, without a refresh. */
  async function getAmountOnce(betId: number): Promise<void> {
    if (betId !== currentBetId.value) resetState()
    currentBetId.value = betId
    await requestAmount()
  }

  /** A failure goes on to the application's handler of unhandled failures. */
  function doUpdate(): void {
    if (!isOfferUnderWay) void requestAmount()
  }

  function startUpdate(): void {
    updateIntervalId ??= Timer.setInterval(doUpdate, offerInterval)
  }

  function stopUpdate(): void {
    if (updateIntervalId !== null) Timer.clearInterval(updateIntervalId)
    updateIntervalId = null
  }

  /**
   * Sells the bet for the amount on the screen. Ends with the server's last word, after all its delays, and tells
   * whether that was "sold".
   */
  async function doCashout(): Promise<boolean> {
    if (currentBetId.value === null || pending.value || completed.value) return false
    const sale: Sale = { betId: currentBetId.value, cashoutAmount: amount.value }
    const kind = betType.value
    const isSameSession = rememberSession()
    beginRound()
    const confirmed = round
    const isCurrent = () => confirmed === round

    pending.value = true
    try {
      const result = await sell(sale, isCurrent)
      if (!result || !isSameSession()) return false
      const isSold = isDone(result)
      if (isSold) sendMetrika(sale.betId, kind)
      if (isCurrent()) takeResult(result, sale)
      // The store has moved on, but the bet is sold all the same and must not stay among the pending ones.
      else if (isSold) slip.resolveCashout({ betId: sale.betId, result: BetCashOutMode.SUCCESS })
      return isSold
    } catch (error) {
      // The bet may be sold although no answer has said so; the list of pending bets and the next offer tell.
      if (isSameSession() && isAnswerLost(error)) {
        void slip.loadPendingBets(true)
        if (isCurrent()) startUpdate()
      }
      throw error
    } finally {
      if (isCurrent()) {
        pending.value = false
        if (isUnattended) finish()
      }
    }
  }

  function takeResult(result: CashOutResult, sale: Sale): void {
    if (isDone(result)) {
      completed.value = true
    } else if (result.reason === CashOutStatus.AMOUNT_CHANGED && result.newAmount) {
      oldPrice.value = sale.cashoutAmount
      amount.value = result.newAmount
      startUpdate()
    } else if (result.status === CashOutOfferStatus.ERROR) {
      showError(result.msg)
      if (result.newAmount) amount.value = result.newAmount
    }
  }

  /** Tells the slip's pending bets of a sale or a refusal, and lets go of the bet. */
  function finish(): void {
    const isDecided = completed.value || (haveError.value && !isOfferMissing)
    if (isDecided && currentBetId.value !== null) slip.resolveCashout({ betId: currentBetId.value, result: mode.value })
    resetState()
  }

  return {
    currentBetId,
    betType,
    loaded,
    amount,
    oldPrice,
    pending,
    completed,
    haveError,
    errorMessage,
    mode,
    cashoutAvailable,
    init,
    resetState,
    applyUpdate,
    getAmountOnce,
    doCashout,
    finish,
  }
})

/** Sends the sale, and again after each delay that the server asks for, for as long as it is wanted. */
async function sell(sale: Sale, isWanted: () => boolean): Promise<CashOutResult | undefined> {
  while (isWanted()) {
    const result = await doCashOut(getApiClient(), (data) => data.mutations.bet.doCashOut, { options: sale })
    if (result?.reason !== CashOutStatus.WAITING || !result.remainingDelay) return result
    await sleep(result.remainingDelay)
  }
  return undefined
}
