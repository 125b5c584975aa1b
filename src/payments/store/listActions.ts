/*
 * Loads the lists of payment systems and the withdrawal statistics into the payments state. The
 * four list loads share one path, which clears the old error, skips the request while the list is
 * fresh, and stores the answer if the customer is still the same. The overview and the full list
 * of a direction share one time stamp, so a load of either holds back the other until the stamp
 * runs out or a login clears it. The statistics are requested at each call. `$init` must run
 * before any load.
 */
import {
  getDepositSystemsList,
  getDepositSystemsOverviewList,
  getWithdrawalStats,
  getWithdrawalSystemsList,
  getWithdrawalSystemsOverviewList,
} from '@/api'
import { freshRead, getApiClient } from '@/api/client'
import { usePaymentsConfig } from '@/core/app/composables'
import { BaseModuleActions, type RootStore } from '@/core/app/stores/modules'
import { RequestOrder } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError, type AppError } from '@/core/errors'
import { logger } from '@/core/logging'
import { useCustomerMemory } from '@/customer/session'
import type { PaymentsGetters, PaymentsMutations, PaymentsState } from './paymentsState'

export const log = logger.createNamespace('PaymentActions')

const noOptions = { options: {} }

/** The lists of payment systems. Their loads never fail: the pages look at `loadingError`. */
export class PaymentListActions extends BaseModuleActions<PaymentsState, PaymentsGetters, PaymentsMutations> {
  protected rememberCustomer!: ReturnType<typeof useCustomerMemory>
  protected readonly statsLoads = new RequestOrder()

  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    // Without the stamps the next load sends a request, however fresh the lists are. The lists
    // themselves stay until its answer replaces them.
    useEventsBus().on(AppBusEvent.USER_LOGIN, () => {
      this.mutations.lastDepositSystemsRequestSetNow(null)
      this.mutations.lastWithdrawalSystemsRequestSetNow(null)
    })
  }

  loadDepositSystemsOverviewList(): Promise<void> {
    return this.loadList('lastDepositSystemsRequest', async () => {
      const { depositcategories } = await getDepositSystemsOverviewList(
        getApiClient(),
        (data) => data.queries.finance.depositSystem.getDepositSystemsList,
        noOptions,
      )
      return { paymentOverviewCategories: depositcategories ?? [] }
    })
  }

  loadWithdrawalSystemsOverviewList(): Promise<void> {
    return this.loadList('lastWithdrawalSystemsRequest', async () => {
      const { hideCommissionHint, paymentCategories } = await getWithdrawalSystemsOverviewList(
        getApiClient(),
        (data) => data.queries.finance.withdrawal.getWithdrawalSystemsNotAuthorized,
        noOptions,
      )
      return { hideCommissionHint: hideCommissionHint ?? false, paymentOverviewCategories: paymentCategories ?? [] }
    })
  }

  loadDepositSystems(): Promise<void> {
    return this.loadList('lastDepositSystemsRequest', async () => {
      const { paymentCategories } = await getDepositSystemsList(
        getApiClient(),
        (data) => data.queries.finance.deposit.getDepositSystemsList,
        noOptions,
      )
      return { depositCategories: paymentCategories ?? [] }
    })
  }

  loadWithdrawalSystems(): Promise<void> {
    return this.loadList('lastWithdrawalSystemsRequest', async () => {
      const { hideCommissionHint, paymentCategories, errorCode, message } = await getWithdrawalSystemsList(
        getApiClient(),
        (data) => data.queries.finance.withdrawal.getWithdrawalSystemsList,
        noOptions,
      )
      return {
        hideCommissionHint: hideCommissionHint ?? false,
        withdrawalCategories: paymentCategories ?? [],
        ...(errorCode && message
          ? // Whoever has done what it asks for must not hear it again.
            { errorCode, errorMessage: message, lastWithdrawalSystemsRequest: null }
          : { errorCode: null, errorMessage: null }),
      }
    })
  }

  /**
   * Unlike the lists, this rejects when the request fails. An answer is kept if the customer is
   * the same and no newer call has begun, so a slow old answer cannot replace a later one.
   */
  async loadWithdrawalStats(): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const isNewest = this.statsLoads.begin()
    const withdrawalStatsData = await getWithdrawalStats(
      getApiClient(),
      (data) => data.queries.finance.getWithdrawalStats,
      noOptions,
      freshRead(true),
    )
    if (isSameCustomer() && isNewest()) this.mutations.update({ withdrawalStatsData })
  }

  setLoadingError(loadingError: AppError | null): void {
    this.mutations.update({ loadingError })
    if (loadingError) log.error('Error while loading payments.', loadingError)
  }

  setMobileRedirectUrl(mobileRedirectUrl: string): void {
    this.mutations.update({ mobileRedirectUrl })
  }

  private async loadList(
    stamp: 'lastDepositSystemsRequest' | 'lastWithdrawalSystemsRequest',
    request: () => Promise<Partial<PaymentsState>>,
  ): Promise<void> {
    // Cleared before the check of the time, so an old error also goes when no request is needed.
    this.setLoadingError(null)
    const loadedAt = this.state[stamp]
    // Null means that there is no load to rely on. With a timeout of 60,000 ms, a list is still
    // fresh at exactly 60,000 and is requested again at 60,001.
    if (loadedAt !== null && Date.now() - loadedAt <= usePaymentsConfig().paymentsListsReloadTimeout.value) return

    const isSameCustomer = this.rememberCustomer()
    try {
      const list = await request()
      // The list is spread last, so a `lastWithdrawalSystemsRequest` of null that comes with it
      // wins over the current time.
      if (isSameCustomer()) this.mutations.update({ [stamp]: Date.now(), ...list })
    } catch (error) {
      // A failure leaves the stamp as it was, so the next call tries again.
      if (isSameCustomer()) this.setLoadingError(convertToBaseError(error))
    }
  }
}
