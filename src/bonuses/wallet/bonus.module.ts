/*
 * Holds the customer's list of bonuses and the figures of the sport bonus wallet. The list and the
 * figures are requested separately, while the balance of the casino bonus is also patched into the
 * list whenever the finance store gets a newer wallet. Each request remembers its customer first
 * and drops the answer if that has changed, and the end of the session resets the state.
 */
import {
  BonusCategory,
  BonusWalletFrozenType,
  getAvailableBonusesForTransfer,
  getBonusWagers,
  type WalletBonus,
} from '@/api'
import { getApiClient } from '@/api/client'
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
import { logger } from '@/core/logging'
import { getTimezoneOffset } from '@/core/utils/date'
import {
  DEFAULT_CURRENCY,
  useCustomerFinanceStore,
  useCustomerMemory,
  useSessionEnd,
  type WalletBalance,
} from '@/customer/session'
import { watch } from 'vue'

class BonusState extends BaseModuleState {
  bonusList: readonly WalletBonus[] = []
  /** The part of the sport bonus wallet that can go to the account now. */
  bonusWalletTransferAmount = 0
  bonusWalletTotalBonusAmount = 0
  bonusWalletCurrencyCode = DEFAULT_CURRENCY
  bonusWalletFrozen = 0
  /**
   * The time of the newest wallet balance applied; `updateCbcBonus` ignores anything that is not
   * later.
   */
  cbcLastModifiedAt = 0
}

class BonusMutations extends BaseModuleMutations<BonusState> {
  /**
   * Puts each field back to its initial value except `$interval`, which is carried over from the
   * old state.
   */
  forget(): void {
    const { $interval } = this.state
    Object.assign(this.state, new BonusState(), { $interval })
  }
}

class BonusActions extends BaseModuleActions<BonusState, BaseModuleGetters<BonusState>, BonusMutations> {
  private rememberCustomer!: ReturnType<typeof useCustomerMemory>

  /**
   * Runs before any request, as the requests need `rememberCustomer`. The watcher starts at once
   * to take over a wallet that is already there.
   */
  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    useSessionEnd(() => this.mutations.forget())
    watch(
      () => useCustomerFinanceStore().bonusWallet,
      (wallet) => {
        if (wallet) this.updateCbcBonus(wallet)
      },
      { immediate: true },
    )
  }

  /** Never fails: the screens then show what they have. */
  async getBonuses(silent = false): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    try {
      const { bonuses } = await getBonusWagers(
        getApiClient(),
        (data) => data.queries.bonuses.getBonusWagers,
        { options: { zoneOffset: 60 * getTimezoneOffset() } },
        { silent },
      )
      // An answer for a customer who has since left must not fill the list of the next one.
      if (isSameCustomer()) this.mutations.update({ bonusList: bonuses })
    } catch (error) {
      logger.info('[Bonuses] The list of bonuses could not be loaded', error)
    }
  }

  /**
   * Unlike `getBonuses`, this passes a failure on to the caller, and the old figures then stay.
   */
  async getBonusWalletTransferAmount(silent = false): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const answer = await getAvailableBonusesForTransfer(
      getApiClient(),
      (data) => data.queries.bonuses.getAvailableBonusesForTransfer,
      {},
      { silent },
    )
    if (!isSameCustomer()) return
    const frozen = answer.frozen?.find(({ type }) => type === BonusWalletFrozenType.BETTING)
    // Absent amounts become 0, but the frozen amount is touched only if the answer has a betting
    // entry; without one the earlier value stays.
    this.mutations.update({
      bonusWalletTransferAmount: answer.totalTransferAmount ?? 0,
      bonusWalletTotalBonusAmount: answer.totalBonusAmount ?? 0,
      bonusWalletCurrencyCode: answer.currencyCode ?? DEFAULT_CURRENCY,
      ...(frozen && { bonusWalletFrozen: frozen.balance ?? 0 }),
    })
  }

  /**
   * Wallets may arrive late or twice. After one with time 200, others with 200 or 150 change
   * nothing, and one with 201 is applied.
   */
  updateCbcBonus({ balance, lastModifiedAt }: WalletBalance): void {
    const { bonusList, cbcLastModifiedAt } = this.state
    if (lastModifiedAt <= cbcLastModifiedAt) return
    // Only the first bonus of this category is changed. Without one the index is -1, the list
    // keeps its contents, and the time still moves on.
    const index = bonusList.findIndex(({ category }) => category === BonusCategory.CBC)
    this.mutations.update({
      cbcLastModifiedAt: lastModifiedAt,
      bonusList: bonusList.map((bonus, at) => (at === index ? { ...bonus, walletBalanceNumber: balance } : bonus)),
    })
  }
}

const bonusModule = createStoreModule(
  {
    state: BonusState,
    getters: BaseModuleGetters<BonusState>,
    mutations: BonusMutations,
    actions: BonusActions,
  },
  'bonus',
)

export type BonusContext = ContextOf<typeof bonusModule>

export function useBonusModule(): BonusContext {
  return useStoreModule(() => bonusModule)
}
