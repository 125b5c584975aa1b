/*
 * Holds the affiliate pages' shared data: customers, stats, operations, bonus codes and what has
 * been selected. The initial values describe a session in which nothing has been loaded. Getters
 * derive the period options and the default period, and mutations replace whole values. They do
 * not check whether an answer is outdated; the caller must do so before it writes.
 */
import type {
  AffiliateBonusCode,
  AffiliatedCustomer,
  AffiliatedLoginsRequest,
  AffiliateOperation,
  AffiliateStats,
} from '@/api'
import { useI18n } from '@/core/app/i18n'
import { BaseModuleGetters, BaseModuleMutations, BaseModuleState } from '@/core/app/stores/modules'
import type { SelectOption } from '@/forms/inputs/select/selectProps'
import { AffiliateDateRange, getDateRangeFilterOptions, getDaysOption } from './periods'

export type BonusCode = AffiliateBonusCode
export type AffiliateStatsRecord = AffiliateStats
export type RegistrationsFilter = Pick<AffiliatedLoginsRequest, 'isDepositedOnly' | 'range'>

export interface AffiliateOperationsHistory {
  operations: AffiliateOperation[]
  totalCount: number
  /** The period that these operations are of. */
  range: string
}

export class AffiliateState extends BaseModuleState {
  affiliatedCustomers: AffiliatedCustomer[] = []
  /** What the list above was asked for with. */
  affiliatedCustomersFilter: RegistrationsFilter | null = null
  isAffiliatedCustomersLoading = false
  /** Why the last request for the list brought none. */
  affiliatedCustomersFailure: unknown = null
  stats: AffiliateStatsRecord | null = null
  /**
   * Null until an answer has been stored. A period without operations gives an object with an
   * empty list, so the two can be told apart.
   */
  operationsHistory: AffiliateOperationsHistory | null = null
  selectedOperation: AffiliateOperation | null = null
  /** Null stands for the default period. */
  selectedOperationsFilter: SelectOption | null = null
  /**
   * Tells an empty list that was loaded from one that has not come yet.
   */
  bonusCodesLoaded = false
  bonusCodes: BonusCode[] = []
  /**
   * Used until an answer names another maximum.
   */
  maxBonusCodesCount = 100
  /** Why `lastAddedBonusCode` was refused. */
  addBonusCodeError = ''
  lastAddedBonusCode = ''
}

export class AffiliateGetters extends BaseModuleGetters<AffiliateState> {
  get bonusCodesCount(): number {
    return this.state.bonusCodes.length
  }

  /**
   * The labels follow the language and the months follow today's date: in January the months are
   * December, November and October of the year before.
   */
  get dateRangeFilterOptions(): SelectOption[] {
    return getDateRangeFilterOptions(useI18n().$t)
  }

  get defaultDateRangeFilterOption(): SelectOption {
    return getDaysOption(AffiliateDateRange.ThirtyDays, useI18n().$t)
  }

  /**
   * Not null even when nothing is chosen, so readers can take its `value` directly.
   */
  get selectedOperationsFilter(): SelectOption {
    return this.state.selectedOperationsFilter ?? this.defaultDateRangeFilterOption
  }
}

export class AffiliateMutations extends BaseModuleMutations<AffiliateState> {
  /**
   * The values come from a fresh state, so a new field with an initial value is reset without a
   * change here.
   */
  resetAffiliateState(): void {
    this.update(new AffiliateState())
  }

  /**
   * Both are written together, so that the filter describes the list that is held and not a
   * request under way.
   */
  setAffiliatedCustomers(customers: AffiliatedCustomer[], filter: RegistrationsFilter): void {
    this.state.affiliatedCustomers = customers
    this.state.affiliatedCustomersFilter = filter
  }

  setAffiliateCustomersLoader(isLoading: boolean): void {
    this.state.isAffiliatedCustomersLoading = isLoading
  }

  setStats(stats: AffiliateStatsRecord | null): void {
    this.state.stats = stats
  }

  setOperationsHistory(history: AffiliateOperationsHistory): void {
    this.state.operationsHistory = history
  }

  setSelectedOperation(operation: AffiliateOperation | null): void {
    this.state.selectedOperation = operation
  }

  setSelectedOperationsFilter(period: SelectOption | null): void {
    this.state.selectedOperationsFilter = period
  }

  setBonusCodeLoaded(isLoaded: boolean): void {
    this.state.bonusCodesLoaded = isLoaded
  }

  setBonusCodes(codes: BonusCode[] = []): void {
    this.state.bonusCodes = codes
  }

  setMaxBonusCodesCount(count: number): void {
    this.state.maxBonusCodesCount = count
  }

  /**
   * Without a message it clears the refusal, as each new attempt does first.
   */
  setAddBonusCodeError(message = ''): void {
    this.state.addBonusCodeError = message
  }

  setLastAddedBonusCode(code: string): void {
    this.state.lastAddedBonusCode = code
  }
}
