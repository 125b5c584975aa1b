// What favourite events and favourite leagues have in common.
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  type RootStore,
} from '@/core/app/stores/modules'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { noop } from '@/core/async'
import { useAwaitCondition } from '@/core/utils/dom'
import { useCustomerDataStore, useCustomerMemory, useSessionEnd } from '@/customer/session'
import { computed, watch } from 'vue'
import type { LastUpdateTracker, SyncOptions } from '../refresh/LastUpdateTracker'
import { usePriceList } from '../refresh/usePriceList'
import { fetchBetlineList } from '../service/requests'
import { useSportlineSettingsStore } from '../settings/settings.store'
import type { GetEventsRequest } from '../wire/betlineApi'
import { BetlineType } from '../wire/enums'
import type { SportEventsResponse } from '../wire/types'
import type { BackgroundFavoritesSource } from './enums'
import { setListItemState, type ItemState } from './lists'

export type BackgroundSwitches = Partial<Record<BackgroundFavoritesSource, boolean>>

export interface Synchronization extends SyncOptions {
  /** Also when the data is still fresh. */
  force?: boolean | undefined
}

export class FavoritesState extends BaseModuleState {
  /** The ids whose addition is under way. */
  preparedToAdd: readonly string[] = []
  /** The ids whose removal is under way. */
  preparedToRemove: readonly string[] = []
  isBackgroundIdsUpdateAvailable: BackgroundSwitches = {}
  /** The events could not be loaded. */
  hasEventsLoadFailed = false
}

export class FavoritesGetters<State extends FavoritesState> extends BaseModuleGetters<State> {
  override get $interval(): number {
    return useSportlineSettingsStore().sportLineUpdateInterval
  }

  get areIdsWanted(): boolean {
    return Object.values(this.state.isBackgroundIdsUpdateAvailable).includes(true)
  }

  /** What the stars show: a tap counts before the server has answered, and a removal beats every list. */
  protected withTaps(saved: readonly string[] | null, pending: readonly string[]): string[] {
    const { preparedToAdd, preparedToRemove } = this.state
    return [...(saved ?? []), ...preparedToAdd, ...pending].filter((id) => !preparedToRemove.includes(id))
  }
}

export abstract class FavoritesMutations<State extends FavoritesState> extends BaseModuleMutations<State> {
  abstract setRawFavoriteEventsResponse(response: SportEventsResponse | null): void

  setHasEventsLoadFailed(flag: boolean): void {
    this.state.hasEventsLoadFailed = flag
  }

  setPrepareToAddState(item: ItemState): void {
    this.state.preparedToAdd = setListItemState({ ...item, currentList: this.state.preparedToAdd }).list
  }

  setPrepareToRemoveState(item: ItemState): void {
    this.state.preparedToRemove = setListItemState({ ...item, currentList: this.state.preparedToRemove }).list
  }

  setIsBackgroundIdsUpdateAvailable(switches: BackgroundSwitches): void {
    this.state.isBackgroundIdsUpdateAvailable = { ...this.state.isBackgroundIdsUpdateAvailable, ...switches }
  }
}

export abstract class FavoritesActions<
  State extends FavoritesState,
  Getters extends FavoritesGetters<State>,
  Mutations extends FavoritesMutations<State>,
  SyncName extends string,
> extends BaseModuleActions<State, Getters, Mutations> {
  protected abstract readonly lastUpdate: LastUpdateTracker<SyncName>
  protected abstract readonly eventsSyncName: SyncName
  protected events!: ReturnType<typeof usePriceList>
  protected rememberCustomer!: ReturnType<typeof useCustomerMemory>
  private visitor!: ReturnType<typeof useAwaitCondition<boolean>>
  /** The last tap on each star that is not through yet. */
  private readonly taps = new Map<string, Promise<void>>()
  private loadsStarted = 0
  /** For each list, the number of the load whose answer is held. */
  private readonly loadsTaken = new Map<string, number>()

  /** Empties what belongs to the customer whose session has ended. */
  protected abstract forgetCustomer(): void

  /** Loads the events, but only while a screen shows them. */
  protected abstract refreshShownEvents(options: Synchronization): Promise<void>

  protected get isGuest(): boolean {
    return !useAuthStore().isLoggedIn
  }

  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    this.visitor = useAwaitCondition({
      value: computed(() => this.isGuest || useCustomerDataStore().isLoaded),
      condition: Boolean,
    })
    useSessionEnd(() => {
      for (const id of this.taps.keys()) this.showWish(id, undefined)
      this.taps.clear()
      this.events.clear()
      this.forgetCustomer()
    })
    // However fresh they are, a guest's lists say nothing about the customer, and the other way round.
    watch(
      () => this.isGuest,
      () => this.lastUpdate.invalidate(),
      { flush: 'sync' },
    )
    this.events = usePriceList({
      updateInterval: computed(() => this.getters.$interval),
      refresh: () => this.refreshShownEvents({ force: true, silent: true }),
      lastUpdate: this.lastUpdate,
      syncName: this.eventsSyncName,
    })
    const { response, hasFailed } = this.events
    watch(response, (shown) => this.mutations.setRawFavoriteEventsResponse(shown), { flush: 'sync' })
    watch(hasFailed, (flag) => this.mutations.setHasEventsLoadFailed(flag), { flush: 'sync' })
  }

  protected async synchronize(name: SyncName, { force, silent }: Synchronization): Promise<void> {
    if (force) await this.lastUpdate.forceCallSyncAction(name, { silent })
    else await this.lastUpdate.callSyncAction(name, this.getters.$interval, { silent })
  }

  /** Runs the load of a sync action, and renews its stamp. */
  protected async loadAndStamp(name: SyncName, load: () => Promise<unknown>): Promise<void> {
    const isSameLoginState = useAuthStore().rememberLoginState()
    await load()
    if (isSameLoginState()) this.lastUpdate.update(name)
  }

  /**
   * Call it before a request, and its result when the answer is there. That is false for the answer of an ended
   * session, and for one that a later load of the same list has overtaken.
   */
  protected beginLoad(list: string): () => boolean {
    const isSameCustomer = this.rememberCustomer()
    const load = (this.loadsStarted += 1)
    return () => {
      if (!isSameCustomer() || load < (this.loadsTaken.get(list) ?? 0)) return false
      this.loadsTaken.set(list, load)
      return true
    }
  }

  /**
   * Shows a wish at once and until `carryOut` has ended. Taps on one star reach the server one after the other, so the
   * last one wins there as it does on the screen.
   */
  protected async tap({ id, state }: ItemState, carryOut: () => Promise<void>): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const before = this.taps.get(id)?.catch(noop) ?? this.promise
    const done = before.then(() => (isSameCustomer() ? carryOut() : undefined))
    this.taps.set(id, done)
    this.showWish(id, state)
    try {
      await done
    } finally {
      if (this.taps.get(id) === done) {
        this.taps.delete(id)
        this.showWish(id, undefined)
      }
    }
  }

  protected async loadEvents(
    selection: Pick<GetEventsRequest, 'favorite' | 'favoriteLeagues' | 'order' | 'silent'>,
  ): Promise<void> {
    // At the start a customer is logged in a moment before their record, and with it their login, has come.
    await this.visitor.awaitCondition()
    if (this.isGuest) return
    const request = {
      ...selection,
      betlineType: BetlineType.All,
      ctag: useRootStore().cTag,
      login: `${useCustomerDataStore().login}-${Date.now()}`,
      hideClosed: true,
      flags: [...useSportlineSettingsStore().defaultRestApiFlags],
    }
    await this.events.load((vTag) => fetchBetlineList(request, vTag))
  }

  private showWish(id: string, wish: boolean | undefined): void {
    this.mutations.setPrepareToAddState({ id, state: wish === true })
    this.mutations.setPrepareToRemoveState({ id, state: wish === false })
  }
}
