/*
 * Mirrors the cashback balance of the customer's finance store into a store module of its own.
 * Data flows one way: a watcher set up in `$init` calls the mutation whenever the balance changes,
 * and nothing here requests the amount or writes it back.
 */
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
import { useCustomerFinanceStore } from '@/customer/session'
import { watch } from 'vue'

class CashbackState extends BaseModuleState {
  cashbackAmount = 0
}

class CashbackMutations extends BaseModuleMutations<CashbackState> {
  setCashbackAmount(amount: number): void {
    this.state.cashbackAmount = amount
  }
}

class CashbackActions extends BaseModuleActions<CashbackState, BaseModuleGetters<CashbackState>, CashbackMutations> {
  /**
   * The watcher runs at once, so a balance loaded before this module started is taken over too;
   * otherwise the amount would stay 0 until the next change. A missing balance also gives 0.
   */
  override $init(store: RootStore): void {
    super.$init(store)
    // Each balance tells the amount, and the end of the session takes it away.
    watch(
      () => useCustomerFinanceStore().cashbackBalance,
      (amount) => this.mutations.setCashbackAmount(amount ?? 0),
      { immediate: true },
    )
  }
}

const cashbackModule = createStoreModule(
  {
    state: CashbackState,
    getters: BaseModuleGetters<CashbackState>,
    mutations: CashbackMutations,
    actions: CashbackActions,
  },
  'cashback',
)

export type CashbackContext = ContextOf<typeof cashbackModule>

export function getCashbackModule() {
  return cashbackModule
}

export function useCashbackModule(): CashbackContext {
  return useStoreModule(getCashbackModule)
}
