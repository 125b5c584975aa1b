import { getCustomerNotificationsCount } from '@/api'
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
import { useAuthStore } from '@/core/app/stores/session'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { useFrontNotificationsStore } from './frontNotifications.store'

class CustomerNotificationsState extends BaseModuleState {
  /** Of the operators' messages alone. */
  unreadCounter = 0
  /** Told by the CRM's store, whose code comes after the first screen. */
  crmUnreadCounter = 0
}

class CustomerNotificationsGetters extends BaseModuleGetters<CustomerNotificationsState> {
  get unreadCounter(): number {
    const { unreadCounter, crmUnreadCounter } = this.state
    return unreadCounter + crmUnreadCounter + useFrontNotificationsStore().unreadCustomerMessagesCounter
  }

  /** The operators' messages never pop up one by one. */
  get unreadNoModalCounter(): number {
    return this.state.unreadCounter
  }
}

class CustomerNotificationsMutations extends BaseModuleMutations<CustomerNotificationsState> {
  updateUnreadCount(count: number): void {
    this.state.unreadCounter = count
  }
}

/** How many messages are unread, which every customer's start needs. The messages are in `inbox/inbox.store.ts`. */
class CustomerNotificationsActions extends BaseModuleActions<
  CustomerNotificationsState,
  CustomerNotificationsGetters,
  CustomerNotificationsMutations
> {
  private rememberCustomer!: ReturnType<typeof useCustomerMemory>

  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    useSessionEnd(() => this.mutations.updateUnreadCount(0))
    void this.loadUnreadCount(true)
  }

  override async syncState(silent = false): Promise<void> {
    await this.loadUnreadCount(silent)
    await super.syncState(silent)
  }

  async loadUnreadCount(silent = false): Promise<void> {
    if (!useAuthStore().isLoggedIn) return
    const isSameCustomer = this.rememberCustomer()
    const countBefore = this.state.unreadCounter
    const { unreadMessagesCount } = await getCustomerNotificationsCount(
      getApiClient(),
      (data) => data.queries.customer.countUnreadMessages,
      { options: {} },
      { silent },
    )
    // A message that was read or deleted meanwhile may still be in this count, and would come back as news.
    if (!isSameCustomer() || this.state.unreadCounter !== countBefore) return
    this.mutations.updateUnreadCount(unreadMessagesCount ?? 0)
  }
}

const customerNotificationsModule = createStoreModule(
  {
    state: CustomerNotificationsState,
    getters: CustomerNotificationsGetters,
    mutations: CustomerNotificationsMutations,
    actions: CustomerNotificationsActions,
  },
  'customer-notifications',
)

export type CustomerNotificationsContext = ContextOf<typeof customerNotificationsModule>

export function useCustomerNotificationsModule(): CustomerNotificationsContext {
  return useStoreModule(() => customerNotificationsModule)
}
