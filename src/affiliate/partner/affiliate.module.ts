/*
 * Sends the affiliate requests and keeps their answers in one store module. Before a request an
 * action takes a check, and afterwards it writes through the mutations only if the check still
 * holds. Stats and bonus codes ask whether the customer is the same; the operations and the
 * customers' list, which can be requested again with another filter, ask whether the request is
 * still the newest. The end of the session resets the whole state.
 */
import {
  doActivateAffiliateProgram,
  doCreateBonusCode,
  getAffiliatedCustomers,
  getBonusCodes,
  getGeneralStats,
  type ActivateAffiliateProgramRequest,
  type AffiliatedLoginsRequest,
  type GetBonusCodesData,
  type GetGeneralStatsData,
} from '@/api'
import { getApiClient } from '@/api/client'
import {
  BaseModuleActions,
  createStoreModule,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { noop, type RequestOrder } from '@/core/async'
import { AppError, toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { useCustomerMemory, useSessionEnd, useSessionRequestOrder, useUserStore } from '@/customer/session'
import { AffiliateGetters, AffiliateMutations, AffiliateState } from './affiliateState'
import { AffiliateDateRange } from './periods'

interface StatsRequest {
  page?: number
  range?: string
}

class AffiliateActions extends BaseModuleActions<AffiliateState, AffiliateGetters, AffiliateMutations> {
  private rememberCustomer!: ReturnType<typeof useCustomerMemory>
  private operationsOrder!: RequestOrder
  private customersOrder!: RequestOrder

  /**
   * The three fields above get their values here, so no action that uses them may run earlier.
   */
  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    this.operationsOrder = useSessionRequestOrder()
    this.customersOrder = useSessionRequestOrder()
    useSessionEnd(() => this.mutations.resetAffiliateState())
  }

  /**
   * One query answers for both the stats and the operations, so two actions share this. It leaves
   * the state alone; without arguments it asks for page 0 of one day.
   */
  fetchGeneralStats({ page = 0, range = AffiliateDateRange.OneDay }: StatsRequest): Promise<GetGeneralStatsData> {
    const options = { page, range }
    return getGeneralStats(getApiClient(), (data) => data.queries.affiliate.getGeneralStats, { options })
  }

  async getProfileGeneralStats(request: StatsRequest): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const { stats } = await this.fetchGeneralStats(request)
    // This comes before the check for missing stats, so an answer for a former customer is dropped
    // without an error.
    if (!isSameCustomer()) return
    if (!stats) throw new AppError()
    this.mutations.setStats(stats)
  }

  /**
   * The default range is settled here as well as in the fetch, because it is stored with the list
   * to tell which period the list covers.
   */
  async getOperationsHistory({ range = AffiliateDateRange.OneDay, ...request }: StatsRequest): Promise<void> {
    const isNewest = this.operationsOrder.supersede()
    const { operations, totalCount } = await this.fetchGeneralStats({ ...request, range })
    if (!isNewest()) return
    // Missing operations become an empty list, so the history is no longer null and counts as
    // loaded.
    this.mutations.setOperationsHistory({ operations: operations ?? [], totalCount: totalCount ?? 0, range })
  }

  clearSelectedOperation(): void {
    this.mutations.setSelectedOperation(null)
  }

  async doActivation(options: ActivateAffiliateProgramRequest): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const { result } = await doActivateAffiliateProgram(
      getApiClient(),
      (data) => data.mutations.affiliate.activateAffiliateProgram,
      { options: { ...options } },
    )
    // The partner status is part of the customer's record.
    if (result === 'OK' && isSameCustomer()) await useUserStore().loadCustomerData(true)
  }

  requestBonusCodes(silent = false): Promise<GetBonusCodesData> {
    return getBonusCodes(getApiClient(), (data) => data.queries.affiliate.getBonusCodes, {}, { silent })
  }

  async getBonusCodes(silent = false): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const answer = await this.requestBonusCodes(silent)
    if (!isSameCustomer()) return
    // An empty answer counts as loaded too. A failed request throws earlier and leaves the flag as
    // it was.
    this.mutations.setBonusCodeLoaded(true)
    if (!answer) return
    this.mutations.setBonusCodes([...(answer.bonusCodes ?? [])])
    // An answer without a maximum keeps the one that is held.
    this.mutations.setMaxBonusCodesCount(answer.maxCount ?? this.state.maxBonusCodesCount)
  }

  /** Never fails: the reason for a no is in `addBonusCodeError`. */
  async createBonusCode(typed: string): Promise<boolean> {
    const isSameCustomer = this.rememberCustomer()
    // The trimmed code is sent and looked up, while the state keeps the text as typed: " ABC "
    // goes out as "ABC".
    const code = typed.trim()
    const isListed = () => this.state.bonusCodes.some(({ bonusCode }) => bonusCode === code)
    const wasListed = isListed()
    this.mutations.setAddBonusCodeError()
    this.mutations.setLastAddedBonusCode(typed)
    try {
      const options = { bonusCode: code }
      await doCreateBonusCode(getApiClient(), (data) => data.mutations.affiliate.createBonusCode, { options })
      // After a change of customer this gives false, and no error is set.
      return isSameCustomer()
    } catch (error) {
      // When an answer is lost the request is repeated, and the server refuses the code that it has just created.
      if (isSameCustomer()) await this.getBonusCodes(true).catch(noop)
      // Only a code that was missing before and is listed now proves that this attempt created it.
      // If "ABC" was listed from the start, the refusal is genuine and its message is kept.
      if (isListed() && !wasListed) return true
      // After a logout or a later attempt the refusal would stand under another code.
      if (this.state.lastAddedBonusCode === typed) this.mutations.setAddBonusCodeError(toError(error).message)
      return false
    }
  }

  /** Never fails: the list that is held stays. */
  async fetchAffiliateCustomers(options: AffiliatedLoginsRequest): Promise<void> {
    // From here on an older request that is still running can write neither its list nor its
    // failure.
    const isNewest = this.customersOrder.supersede()
    this.mutations.setAffiliateCustomersLoader(true)
    try {
      const { affiliatedCustomers } = await getAffiliatedCustomers(
        getApiClient(),
        (data) => data.queries.affiliate.getAffiliatedCustomers,
        { options },
      )
      const { isDepositedOnly, range } = options
      if (isNewest()) this.mutations.setAffiliatedCustomers(affiliatedCustomers ?? [], { isDepositedOnly, range })
    } catch (error) {
      // Logged even for an overtaken request, whose failure does not reach the state.
      logger.error('fetchAffiliateCustomers', error)
      if (isNewest()) this.mutations.update({ affiliatedCustomersFailure: error })
    }
    // An overtaken request must not lower the flag, since the newer one may still be waiting.
    if (isNewest()) this.mutations.setAffiliateCustomersLoader(false)
  }
}

const affiliateModule = createStoreModule(
  { state: AffiliateState, getters: AffiliateGetters, mutations: AffiliateMutations, actions: AffiliateActions },
  'Affiliate',
)

export type AffiliateContext = ContextOf<typeof affiliateModule>

function getAffiliateModule() {
  return affiliateModule
}

export function useAffiliateModule(): AffiliateContext {
  return useStoreModule(getAffiliateModule)
}
