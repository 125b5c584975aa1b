import { CashOutOfferStatus, CashOutStatus, getCashoutOffer, type CashOutOffer } from '@/api'
import { getApiClient, GqlApiAccessDeniedError, GqlApiServiceError } from '@/api/client'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useCustomerMemory, useOutcomeTexts, useSessionEnd } from '@/customer/session'
import { MONEY_REST_TIME, useButtonRest } from '@/ui-kit/base/useButtonRest'
import { defineStore } from 'pinia'
import { computed, onScopeDispose, shallowReactive, shallowRef, watch } from 'vue'
import { useSlipStore } from '../slip.store'
import { BetCashOutMode } from './enums'
import { sendMetrika, type CashoutBetKind } from './report'
import { findUnansweredPayout, sell, type Sale, type SaleResult } from './sale'
import { useUnseenResult } from './useUnseenResult'

const offerInterval = 3000
/** So many lost refreshes in a row, and nobody knows any more what the bet is worth. */
const mostLostOffers = 3

/** The bet that the customer wants to sell. */
interface CashoutBet {
  readonly betId: number
  readonly betType?: CashoutBetKind | null
  /** What the customer knows the bet by. */
  readonly betName?: string
  /** An offer that the caller has already. It is shown as it is, without a refresh. */
  readonly data?: CashOutOffer
}

/**
 * The cash-out of the pending bet that the customer looks at, for the slip and for the account history.
 *
 *     init ──▶ offer, refreshed ──doCashout──▶ pending ──▶ success
 *                  ▲                            │  ↺ the server says "wait"
 *                  └────── amount changed ──────┴────▶ error
 *
 * A confirmed sale goes on to the server's last word, whatever the customer looks at meanwhile. They find it again when
 * they come back to its bet, and are told of its end wherever they are.
 */
export const useCashoutStore = defineStore('betCashout', () => {
  const slip = useSlipStore()
  const rememberCustomer = useCustomerMemory()
  const tellUnseenResult = useUnseenResult()
  useOutcomeTexts()

  const currentBetId = shallowRef<number | null>(null)
  const betType = shallowRef<CashoutBetKind | null>(null)
  const betName = shallowRef('')
  /** There is something to show for this bet: an offer, or that none has come. */
  const loaded = shallowRef(false)
  const amount = shallowRef(0)
  /** What the customer had confirmed when the server changed the amount; 0 when it has not. */
  const oldPrice = shallowRef(0)
  /** The sales under way, by their bets. */
  const sales = shallowReactive(new Map<number, Sale>())
  const pending = computed(() => currentBetId.value !== null && sales.has(currentBetId.value))
  const completed = shallowRef(false)
  const haveError = shallowRef(false)
  const errorMessage = shallowRef('')

  const mode = computed(() => {
    if (completed.value) return BetCashOutMode.SUCCESS
    if (pending.value) return BetCashOutMode.PENDING
    return haveError.value ? BetCashOutMode.ERROR : BetCashOutMode.DEFAULT
  })
  const cashoutAvailable = computed(() => !haveError.value)

  /** Every bet, sale and return to the application begins a new round. Answers to an earlier one change nothing here. */
  let round = 0
  let updateIntervalId: number | null = null
  let isOfferUnderWay = false
  /** The customer is told of one refused offer, not of one every three seconds. */
  let hasOfferFailed = false
  let failuresInARow = 0
  /** The error that is shown is the want of an offer, not the server's word on the bet. */
  const isOfferMissing = shallowRef(false)

  /** Whoever goes on tapping leaves the result of a sale unread, and may open the offer for the next bet. */
  const { isResting: hasJustLeftSale, rest: noteSaleLeft } = useButtonRest(MONEY_REST_TIME)

  useSessionEnd(() => {
    sales.clear()
    close()
  })
  const bus = useEventsBus()
  bus.on(AppBusEvent.SYNC_STORE_STATE, handleReturn)
  onScopeDispose(() => {
    bus.off(AppBusEvent.SYNC_STORE_STATE, handleReturn)
    beginRound()
  })
  watch(
    () => slip.cashoutInProgress,
    (isShown) => isShown || resetState(),
    { flush: 'sync' },
  )

  function beginRound(): void {
    round += 1
    isOfferUnderWay = hasOfferFailed = isOfferMissing.value = false
    failuresInARow = 0
    stopUpdate()
  }

  function resetState(): void {
    beginRound()
    currentBetId.value = betType.value = null
    betName.value = ''
    loaded.value = completed.value = haveError.value = false
    amount.value = oldPrice.value = 0
    errorMessage.value = ''
  }

  /**
   * Timers stand still in the background, and the amount on the screen may be hours old. The slip hears of the return
   * before, and sees to it that this question does not join one from before the sleep.
   */
  function handleReturn(): void {
    if (updateIntervalId === null || haveError.value) return
    beginRound()
    loaded.value = false
    void getAmount()
  }

  function close(): void {
    resetState()
    slip.setCashoutState(false)
  }

  /** Ends when the first offer is in. */
  async function init(bet: CashoutBet): Promise<void> {
    resetState()
    currentBetId.value = bet.betId
    betType.value = bet.betType ?? null
    betName.value = bet.betName ?? ''
    const sale = sales.get(bet.betId)
    if (sale) {
      loaded.value = true
      amount.value = sale.cashoutAmount
    } else if (bet.data) takeOffer(bet.data)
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
    isOfferMissing.value = false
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
        // Asked aloud, a lost refresh would wait for the customer, and the old amount would stay for sale. The next
        // refresh takes the place of a repeat: four tries that hang take a minute.
        loaded.value || amount.value ? { silent: true, retry: 0 } : {},
      )
      if (asked !== round || !offer) return
      const isRefused = offer.status === CashOutOfferStatus.ERROR
      const payout = isRefused ? await findUnansweredPayout(currentBetId.value) : null
      if (asked !== round) return
      hasOfferFailed = false
      failuresInARow = 0
      if (payout === null) takeOffer(offer)
      else {
        announceSale()
        takePayout(payout)
      }
    } catch (error) {
      if (asked !== round) return
      failuresInARow += 1
      if (failuresInARow >= mostLostOffers && !haveError.value) haveError.value = isOfferMissing.value = true
      if (error instanceof GqlApiServiceError) {
        error.silent = hasOfferFailed
        hasOfferFailed = true
      }
      if (error instanceof GqlApiAccessDeniedError) close()
      throw error
    } finally {
      if (asked === round) isOfferUnderWay = false
    }
  }

  /** Without a first offer the customer gets a notice with a way out, and the refresh goes on asking for one. */
  async function getAmount(): Promise<void> {
    const asked = round
    startUpdate()
    try {
      await requestAmount()
    } finally {
      if (asked === round && !loaded.value) loaded.value = haveError.value = isOfferMissing.value = true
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
    const betId = currentBetId.value
    if (betId === null || pending.value || completed.value) return false
    const sale: Sale = { betId, cashoutAmount: amount.value }
    const [kind, name] = [betType.value, betName.value]
    const isSameCustomer = rememberCustomer()
    const isInView = () => currentBetId.value === betId

    beginRound()
    sales.set(betId, sale)
    try {
      const result = await sell(sale, isSameCustomer)
      if (!result || !isSameCustomer()) return false
      const isSold = result.payout !== null
      if (isSold) {
        announceSale()
        sendMetrika(betId, kind)
      }
      if (isInView()) takeResult(result, sale)
      else leaveResult(result, sale, name)
      return isSold
    } catch (error) {
      if (isSameCustomer()) {
        void slip.loadPendingBets(true)
        if (isInView()) startUpdate()
      }
      throw error
    } finally {
      if (sales.get(betId) === sale) sales.delete(betId)
    }
  }

  /** The profile shows the sum of all open bets. */
  const announceSale = () => useEventsBus().emit(AppBusEvent.UPDATE_USER_BONUS_DATA, {})

  function takeResult(result: SaleResult, sale: Sale): void {
    if (result.payout !== null) {
      takePayout(result.payout)
    } else if (result.newAmount && result.reason === CashOutStatus.AMOUNT_CHANGED) {
      oldPrice.value = sale.cashoutAmount
      amount.value = result.newAmount
      startUpdate()
    } else if (result.status === CashOutOfferStatus.ERROR) {
      showError(result.msg)
      if (result.newAmount) amount.value = result.newAmount
    }
  }

  /** The customer has left the bet meanwhile, so nobody will press "done". */
  function leaveResult(result: SaleResult, { betId }: Sale, name: string): void {
    const isRefused = result.status === CashOutOfferStatus.ERROR && !result.newAmount
    if (result.payout !== null) slip.resolveCashout({ betId, result: BetCashOutMode.SUCCESS })
    else if (isRefused) slip.resolveCashout({ betId, result: BetCashOutMode.ERROR })
    tellUnseenResult(name, result)
  }

  function takePayout(payout: number): void {
    stopUpdate()
    loaded.value = completed.value = true
    amount.value = payout
  }

  /** Tells the slip's pending bets of a sale or a refusal, and lets go of the bet. */
  function finish(): void {
    const isDecided = completed.value || (haveError.value && !isOfferMissing.value)
    if (isDecided && currentBetId.value !== null) slip.resolveCashout({ betId: currentBetId.value, result: mode.value })
    if (completed.value) noteSaleLeft()
    resetState()
  }

  return {
    currentBetId,
    betType,
    betName,
    loaded,
    amount,
    oldPrice,
    pending,
    completed,
    haveError,
    isOfferMissing,
    errorMessage,
    mode,
    cashoutAvailable,
    hasJustLeftSale,
    init,
    resetState,
    applyUpdate,
    getAmountOnce,
    doCashout,
    finish,
  }
})
