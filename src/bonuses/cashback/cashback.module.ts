/*
 * Keeps the customer's cashback record, amount and refusal flag, and derives from them whether a
 * round is ahead, running or over. The record is read by polling and again after a confirmation or
 * refusal, while the amount follows the finance store's balance and pushed messages. Getters
 * compare the record's dates with a stored `now`, which `followClock` moves on after each accepted
 * record and by timer until the round ends. The end of the session stops that timer and empties
 * the state.
 */
import { CashbackConfirmationState, doConfirmCashback, doRefuseCashback, getCashback, type Cashback } from '@/api'
import { freshRead, getApiClient, useWebSocketSubscriptions } from '@/api/client'
import { useWebSocketsConfig } from '@/core/app/composables'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { assertDone, reloadQuietly } from '@/core/app/ui-state/outcome'
import { Timer, type RequestOrder } from '@/core/async'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { ServerTime } from '@/core/utils/date'
import {
  RegistrationErrorCode,
  useCustomerFinanceStore,
  useSessionEnd,
  useSessionRequestOrder,
} from '@/customer/session'
import { onScopeDispose, watch } from 'vue'

const pollingInterval = 20_000
/** Timers stand still while the phone sleeps, so the clock is read again at least this often. */
const longestClockPause = 60_000

class CashbackState extends BaseModuleState {
  cashback: Cashback | null = null
  cashbackAmount = 0
  /**
   * Set by the onRefusedCashback message and cleared at the end of the session; `refuseCashback`
   * itself does not touch it.
   */
  isCashbackRefused = false
  /** A getter does not follow the clock by itself; this moves on when the round begins or ends. */
  now = ServerTime.now()
}

/** Without a record the time stamps are NaN, which makes every comparison false. */
class CashbackGetters extends BaseModuleGetters<CashbackState> {
  get actualRoundStartDate(): string {
    return this.state.cashback?.actualRoundStartDate ?? ''
  }

  get actualRoundEndDate(): string {
    return this.state.cashback?.actualRoundEndDate ?? ''
  }

  get timestampStartDate(): number {
    return Date.parse(this.actualRoundStartDate)
  }

  get timestampEndDate(): number {
    return Date.parse(this.actualRoundEndDate)
  }

  get isCashbackParticipatingConfirmed(): boolean {
    return this.state.cashback?.confirmation?.confirmationState === CashbackConfirmationState.CONFIRMED
  }

  /**
   * The start belongs to the round and the end does not. For a round from 1000 to 2000, `now` =
   * 1000 is inside and 2000 is outside.
   */
  get isCurrentCashback(): boolean {
    return this.timestampStartDate <= this.state.now && this.state.now < this.timestampEndDate
  }

  get isCashbackAvailable(): boolean {
    return this.isCurrentCashback && this.isCashbackParticipatingConfirmed
  }

  get isCashbackBeforeStart(): boolean {
    return this.state.now < this.timestampStartDate
  }

  /** What a countdown runs to; 0 for none. */
  get cashbackCounterTimestamp(): number {
    // For a round from 1000 to 2000: at 500 the result is 1000, at 1500 it is 2000, and from 2000
    // on it is 0. Without a record both comparisons fail, which gives 0 as well.
    if (this.isCashbackBeforeStart) return this.timestampStartDate
    return this.isCurrentCashback ? this.timestampEndDate : 0
  }
}

class CashbackMutations extends BaseModuleMutations<CashbackState> {
  setCashbackAmount(amount: number): void {
    this.state.cashbackAmount = amount
  }

  setCashbackRefused(isRefused: boolean): void {
    this.state.isCashbackRefused = isRefused
  }
}

class CashbackActions extends BaseModuleActions<CashbackState, CashbackGetters, CashbackMutations> {
  /**
   * Assigned in `$init`, so `getCashback` must not be called before that has run.
   */
  private answers!: RequestOrder
  private clockTimer = 0

  override $init(store: RootStore): void {
    super.$init(store)
    this.answers = useSessionRequestOrder()
    useSessionEnd(() => {
      Timer.clearTimeout(this.clockTimer)
      this.mutations.update({ cashback: null, cashbackAmount: 0, isCashbackRefused: false })
    })
    onScopeDispose(() => Timer.clearTimeout(this.clockTimer))
    // Pushed messages write to the same field, so the latest of the two sources counts.
    // `immediate` takes over a balance that is already known.
    watch(
      () => useCustomerFinanceStore().cashbackBalance,
      (amount) => this.mutations.setCashbackAmount(amount ?? 0),
      { immediate: true },
    )
    // Comes last because polling calls `getCashback`, which needs `answers`.
    this.subscribe()
  }

  /** A customer without a campaign is no failure. */
  async getCashback(silent = false): Promise<void> {
    // Polls and the reloads after a write can overlap. Only the answer to the latest request is
    // stored, so a slow poll cannot bring back the record from before a confirmation.
    const isNewest = this.answers.begin()
    try {
      const { cashback } = await getCashback(
        getApiClient(),
        (data) => data.queries.cashback.getCashback,
        {},
        freshRead(silent),
      )
      if (!isNewest()) return
      this.mutations.update({ cashback })
      this.followClock()
    } catch (error) {
      const failure = convertToBaseError(error)
      const code = failure.code.toString()
      // A technical error is only logged and a missing campaign is passed over; in both cases the
      // record already held stays. Other errors go to the caller.
      if (code === (RegistrationErrorCode.TECH as string)) logger.error(failure)
      else if (code !== 'NO_CAMPAIGN') throw error
    }
  }

  async confirmCashback(): Promise<void> {
    assertDone(await doConfirmCashback(getApiClient(), (data) => data.mutations.cashback.confirmCashback))
    // Not awaited: the promise resolves once the server has confirmed, and the getters change only
    // when the reload arrives. A refused or failed write throws before this line and reloads
    // nothing.
    void reloadQuietly(this.getCashback(true))
  }

  async refuseCashback(): Promise<void> {
    assertDone(await doRefuseCashback(getApiClient(), (data) => data.mutations.cashback.refuseCashback))
    void reloadQuietly(this.getCashback(true))
  }

  /**
   * Sets itself again until the round is over. With the start 150 seconds away it waits 60, 60 and
   * 30 seconds; then the counter switches to the end of the round and the waiting goes on towards
   * that.
   */
  private followClock(): void {
    Timer.clearTimeout(this.clockTimer)
    // Must precede the next line, because the counter getter reads `now` to choose between start,
    // end and 0. After the round, or without one, the 0 makes `left` negative and no timer is set.
    this.mutations.update({ now: ServerTime.now() })
    const left = this.getters.cashbackCounterTimestamp - this.state.now
    if (left > 0) this.clockTimer = Timer.setTimeout(() => this.followClock(), Math.min(left, longestClockPause))
  }

  private subscribe(): void {
    const { subscribeAuthorized } = useWebSocketSubscriptions()
    const { isCashbackEnabled: isEnabled } = useWebSocketsConfig()
    const poll = async (silent: boolean) => {
      // Looked up at each poll, not once when subscribing, so a changed setting counts from the
      // next poll on.
      if (useSiteConfigStore().isDuv2BonusCashbackWidgetEnabled) await this.getCashback(silent)
    }
    subscribeAuthorized({
      method: 'onUpdatedCashback',
      isEnabled,
      onMessage: ({ onUpdatedCashback }) => this.mutations.setCashbackAmount(onUpdatedCashback.amount ?? 0),
      polling: { timeout: pollingInterval, callback: poll, callOnLogin: true },
    })
    subscribeAuthorized({
      method: 'onRefusedCashback',
      isEnabled,
      onMessage: () => this.mutations.setCashbackRefused(true),
    })
  }
}

const cashbackModule = createStoreModule(
  { state: CashbackState, getters: CashbackGetters, mutations: CashbackMutations, actions: CashbackActions },
  'cashback',
)

export type CashbackContext = ContextOf<typeof cashbackModule>

export function useCashbackModule(): CashbackContext {
  return useStoreModule(() => cashbackModule)
}
