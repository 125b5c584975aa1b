/*
 * Keeps the events that a customer has starred or subscribed to in step with the server. A guest's
 * star is only noted in the state, and goes out once a customer is logged in. A customer's star
 * shows at once as a wish, is sent, and then gives way to the ids read back from the server. Ids
 * that differ from the held ones first reload the events on show and are written after that. An
 * answer is dropped when its session has ended or a later load of the same list was taken first.
 */
import {
  doEventSubscribe,
  doEventUnsubscribe,
  doFavoriteSportEventRemove,
  doFavoriteSportEventsAdd,
  getCustomerMatches,
  getCustomerMatchStreamEvents,
  getSubscribedEvents,
} from '@/api'
import { getApiClient, isRefusal } from '@/api/client'
import { createStoreModule, useStoreModule, type ContextOf, type RootStore } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { noop, Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useSportlineSettingsStore } from '../settings/settings.store'
import type { SportEventsResponse } from '../wire/types'
import { SubscriptionHintStorageKey } from './enums'
import {
  FavoritesActions,
  FavoritesGetters,
  FavoritesMutations,
  FavoritesState,
  type BackgroundSwitches,
  type Synchronization,
} from './favoritesBase'
import { isSameIdsList, setListItemState, toSortedIds, type ItemState } from './lists'
import { useCustomerStreamEventsStore } from './streamEvents.store'

type SyncName = 'favoriteEvents' | 'favoriteEventsIds'

const hintDuration = 5000

class CustomerSportEventsState extends FavoritesState {
  isShowHintSubscriptionSuccess = false
  isShowHintSubscriptionRequest = false
  /** The events about whose changes the customer gets push notices. */
  subscriptionList: readonly string[] = []
  /** As the server last gave them, sorted; null until the first load. */
  favoritesIdsList: readonly string[] | null = null
  /** What a guest has marked, in the order of the taps. */
  pendingToFavoritesList: readonly string[] = []
  rawFavoriteEventsResponse: SportEventsResponse | null = null
  /** A screen shows the list of favourites. */
  isEventsBackgroundUpdateAvailable = false
}

class CustomerSportEventsGetters extends FavoritesGetters<CustomerSportEventsState> {
  get optimisticFavoritesSportEventsIdsList(): readonly string[] {
    // With '3' and '7' saved, '9' being added, '4' pending and '7' being removed, the result is
    // '3', '9', '4'. An id in two of the lists comes out twice.
    return this.withTaps(this.state.favoritesIdsList, this.state.pendingToFavoritesList)
  }

  get isFavoritesEventsListLoaded(): boolean {
    // A guest counts as loaded, because no request would fill the response and a screen waiting
    // for it would wait without end.
    return !useAuthStore().isLoggedIn || this.state.rawFavoriteEventsResponse !== null
  }

  get liveStreamEnabled(): boolean {
    return useSportlineSettingsStore().isLiveStreamEnabled
  }
}

class CustomerSportEventsMutations extends FavoritesMutations<CustomerSportEventsState> {
  setSubscriptionList(ids: readonly string[]): void {
    this.state.subscriptionList = ids
  }

  setFavoritesIdsList(ids: readonly string[]): void {
    this.state.favoritesIdsList = ids
  }

  addPendingToFavoritesList(id: string): void {
    this.state.pendingToFavoritesList = [...this.state.pendingToFavoritesList, id]
  }

  removePendingToFavorites(ids: readonly string[]): void {
    this.state.pendingToFavoritesList = this.state.pendingToFavoritesList.filter((id) => !ids.includes(id))
  }

  clearPendingToFavoritesList(): void {
    this.state.pendingToFavoritesList = []
  }

  setIsEventsBackgroundUpdateAvailable(isOn: boolean): void {
    this.state.isEventsBackgroundUpdateAvailable = isOn
  }

  setRawFavoriteEventsResponse(response: SportEventsResponse | null): void {
    this.state.rawFavoriteEventsResponse = response
  }

  setIsShowHintSubscriptionSucces(isShown: boolean): void {
    this.state.isShowHintSubscriptionSuccess = isShown
  }

  setIsShowHintSubscriptionRequest(isShown: boolean): void {
    this.state.isShowHintSubscriptionRequest = isShown
  }
}

/** What the customer has to do with single events: favourites, subscriptions to their changes, and streams. */
class CustomerSportEventsActions extends FavoritesActions<
  CustomerSportEventsState,
  CustomerSportEventsGetters,
  CustomerSportEventsMutations,
  SyncName
> {
  protected readonly eventsSyncName = 'favoriteEvents'
  protected readonly lastUpdate = new LastUpdateTracker<SyncName>({
    favoriteEvents: (options) => this.fetchFavoriteEvents(options),
    // `allSettled` lets the ids load even when the streams fail. It does not reject, so
    // `loadAndStamp` renews the stamp once both have ended, whatever came of them, unless the
    // login state has changed meanwhile.
    favoriteEventsIds: ({ silent }) =>
      this.loadAndStamp('favoriteEventsIds', () =>
        Promise.allSettled([this.synchronizeFavorites(silent), this.getCustomerMatchStreamEvents()]),
      ),
  })

  override $init(store: RootStore): void {
    // The base class comes first: it makes `rememberCustomer`, which the loads started below call.
    super.$init(store)
    // The server may make a favourite of an event that was bet on.
    useEventsBus().on(AppBusEvent.NEW_BET_HAS_BEEN_PLACED, () => void this.fetchFavoriteEventsIdsList(true))
    void this.fetchSubscriptionList(true)
    void this.initialRequests()
  }

  override async syncState(silent = false): Promise<void> {
    // A guest's marks do not wait for a page that asks for the ids: the application may be closed before one opens.
    const hasMarksToSend = !this.isGuest && this.state.pendingToFavoritesList.length > 0
    // A failure of the ids or the events ends here, so the subscriptions are still fetched. After
    // a login no force is needed, since the base class invalidates the stamps when a guest becomes
    // a customer.
    await Promise.allSettled([
      this.getters.areIdsWanted || hasMarksToSend ? this.synchronizeEventsIds({ silent }) : undefined,
      this.refreshShownEvents({ silent }),
    ])
    // Outside `allSettled`, so a failure here rejects for the caller and the sync of the base
    // class is not reached.
    await this.fetchSubscriptionList(silent)
    await super.syncState(silent)
  }

  async initialRequests(): Promise<void> {
    await Promise.allSettled([this.getCustomerMatchStreamEvents(), this.fetchFavoriteEventsIdsList(true)])
  }

  synchronizeEventsIds(options: Synchronization = {}): Promise<void> {
    return this.synchronize('favoriteEventsIds', options)
  }

  synchronizeEvents(options: Synchronization = {}): Promise<void> {
    return this.synchronize('favoriteEvents', options)
  }

  async toggleCustomerSportEvent({ id, state }: ItemState): Promise<void> {
    if (this.isGuest) return this.addPendingToFavorites(id)
    const isSameCustomer = this.rememberCustomer()
    // The reload is part of what `tap` waits for, so the wish stays on the star until the saved
    // ids hold the change; otherwise the star would flicker. If the request fails, the star falls
    // back to the saved list.
    await this.tap({ id, state }, async () => {
      await (state ? addFavorites([id]) : removeFavorite(id))
      if (isSameCustomer()) await this.reloadAfterChange([id], state)
    })
  }

  async fetchFavoriteEventsIdsList(silent = false): Promise<void> {
    if (this.isGuest) return this.mutations.setFavoritesIdsList([])
    const isSameCustomer = this.rememberCustomer()
    // Numbers this load before the request goes out. If load 5 is taken while load 4 is still on
    // its way, the answer of 4 no longer counts, although it comes last.
    const isCurrent = this.beginLoad('ids')
    const answer = await getCustomerMatches(
      getApiClient(),
      (data) => data.queries.customer.matches.listMatchesIds,
      { options: {} },
      { silent },
    )
    // Only the customer is checked here: calling `isCurrent` marks the load as taken, and that
    // belongs to the moment when the ids are written.
    if (!isSameCustomer()) return
    const ids = toSortedIds(answer.ids)
    try {
      if (!isSameIdsList(this.state.favoritesIdsList, ids)) {
        // When no screen shows the events, the next line loads nothing, and the dropped stamp
        // makes a later unforced sync fetch them.
        this.lastUpdate.invalidate('favoriteEvents')
        await this.refreshShownEvents({ force: true, silent })
      }
    } finally {
      // After the events, so that the list and its stars change together; but also without them.
      if (isCurrent()) this.mutations.setFavoritesIdsList(ids)
    }
  }

  /**
   * Resolves to the state that was asked for, not to one read from the server. A call without
   * `state` unsubscribes; for a guest nothing is sent.
   */
  async toggleSubscriptionSportEvent({
    id,
    state = false,
    isHistoryDetail = false,
  }: {
    id: string
    state?: boolean
    isHistoryDetail?: boolean
  }): Promise<boolean> {
    if (this.isGuest) return state
    const isSameCustomer = this.rememberCustomer()
    const client = getApiClient()
    const options = { eventId: Number(id) }
    if (state) await doEventSubscribe(client, (data) => data.mutations.betLine.change.eventSubscribe, { options })
    else await doEventUnsubscribe(client, (data) => data.mutations.betLine.change.eventUnsubscribe, { options })
    client.separateReads()
    await this.fetchSubscriptionList()
    if (state && isSameCustomer()) this.showHintSubscriptionSuccess(isHistoryDetail)
    return state
  }

  showHintSubscriptionSuccess(isHistoryDetail: boolean): void {
    const { HINT_SUCCESSS, HINT_SUCCESSS_HISTORY_DETAIL } = SubscriptionHintStorageKey
    const key = isHistoryDetail ? HINT_SUCCESSS_HISTORY_DETAIL : HINT_SUCCESSS
    if (localStorageManager.getItem(key)) return
    // Noted before the hint shows, so the next subscription stops at the check above. The history
    // detail has its own key, and so its own first hint.
    localStorageManager.setItem(key, 'true')
    this.mutations.setIsShowHintSubscriptionRequest(false)
    this.mutations.setIsShowHintSubscriptionSucces(true)
    Timer.setTimeout(() => this.mutations.setIsShowHintSubscriptionSucces(false), hintDuration)
  }

  async fetchSubscriptionList(silent = false): Promise<void> {
    if (this.isGuest) return this.mutations.setSubscriptionList([])
    const isCurrent = this.beginLoad('subscriptions')
    const { eventIds } = await getSubscribedEvents(
      getApiClient(),
      (data) => data.queries.betLine.change.getSubscribedEvents,
      { options: {} },
      { silent },
    )
    if (isCurrent()) this.mutations.setSubscriptionList(toSortedIds(eventIds))
  }

  addPendingToFavorites(id: string): void {
    this.mutations.addPendingToFavoritesList(id)
  }

  /** Sends what the customer marked as a guest, and loads the ids. Marks go only when the server has answered. */
  async synchronizeFavorites(silent = false): Promise<void> {
    // Mutations replace this array rather than change it, so a mark made during the request is
    // neither sent nor removed with these.
    const marks = this.state.pendingToFavoritesList
    if (this.isGuest || marks.length === 0) return this.fetchFavoriteEventsIdsList(silent)
    const isSameCustomer = this.rememberCustomer()
    try {
      await addFavorites(marks, silent)
      if (isSameCustomer()) await this.reloadAfterChange(marks, true, silent)
    } catch (caught) {
      const error = convertToBaseError(caught)
      if (error.code.equals('LIMIT_EXCEEDED')) logger.warn('doCustomerLiveMatchesAdd limit exceeded', error)
      else logger.error(error)
      // A failure that is no refusal, such as a lost connection, leaves the marks for a later
      // sync. After a refusal they go, or each sync would send them again.
      if (!isSameCustomer() || !isRefusal(caught)) return
      this.mutations.removePendingToFavorites(marks)
      // The favourites that the customer had before are still to be shown.
      await this.fetchFavoriteEventsIdsList(true).catch(noop)
    }
  }

  async getCustomerMatchStreamEvents(): Promise<void> {
    const streams = useCustomerStreamEventsStore()
    if (!this.getters.liveStreamEnabled) return streams.setCustomerMatchStreamEvents([])
    const isCurrent = this.beginLoad('streams')
    // A bare call reaches the imported request, not this method of the same name.
    const { customerStreams } = await getCustomerMatchStreamEvents(
      getApiClient(),
      (data) => data.queries.matchStream.getCustomerEvents,
      {},
      { silent: true },
    )
    if (isCurrent()) streams.setCustomerMatchStreamEvents((customerStreams ?? []).map(String))
  }

  fetchFavoriteEvents({ silent }: SyncOptions = {}): Promise<void> {
    return this.loadEvents({ favorite: true, silent })
  }

  setIsEventsBackgroundUpdateAvailable(isOn: boolean): void {
    if (isOn === this.state.isEventsBackgroundUpdateAvailable) return
    this.mutations.setIsEventsBackgroundUpdateAvailable(isOn)
    if (isOn) void this.synchronizeEvents({ silent: true })
  }

  setIsBackgroundIdsUpdateAvailable(switches: BackgroundSwitches): void {
    this.mutations.setIsBackgroundIdsUpdateAvailable(switches)
    void this.synchronizeEventsIds({ silent: true })
  }

  protected async refreshShownEvents(options: Synchronization): Promise<void> {
    if (this.state.isEventsBackgroundUpdateAvailable) await this.synchronizeEvents(options)
  }

  /**
   * The base class calls this at the end of a session, after clearing the taps and the price list.
   * The ids become empty rather than null, since a guest has none to load.
   */
  protected forgetCustomer(): void {
    this.mutations.clearPendingToFavoritesList()
    this.mutations.setFavoritesIdsList([])
    this.mutations.setSubscriptionList([])
    useCustomerStreamEventsStore().setCustomerMatchStreamEvents([])
  }

  /** The server has confirmed the change, so the stars show it also when the ids cannot be loaded. */
  private async reloadAfterChange(ids: readonly string[], state: boolean, silent = false): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    // A read that is under way may have been answered before the change.
    getApiClient().separateReads()
    // When the load fails, the change is first written into the local list, then the marks go, and
    // then the error reaches the caller. With the marks gone first, no list would hold the id for
    // a moment.
    try {
      await this.fetchFavoriteEventsIdsList(silent)
    } catch (error) {
      if (isSameCustomer()) this.assumeChange(ids, state)
      throw error
    } finally {
      if (isSameCustomer()) this.mutations.removePendingToFavorites(ids)
    }
  }

  private assumeChange(ids: readonly string[], state: boolean): void {
    let currentList = this.state.favoritesIdsList ?? []
    // Each round starts from the list of the round before. Adding '12' to '10' and '30' ends in
    // '10', '12', '30'; a list not loaded yet starts empty.
    for (const id of ids) currentList = setListItemState({ id, state, currentList }).list
    // `sort` works in place, so it gets a copy and not an array that the state may still hold. It
    // compares as text, which puts '10' before '9'.
    this.mutations.setFavoritesIdsList([...currentList].sort())
    this.lastUpdate.invalidate()
  }
}

/**
 * Ids are strings in the state and numbers in the request, so '42' goes out as 42. They travel
 * together, so a rejection concerns the whole list.
 */
function addFavorites(ids: readonly string[], silent = false): Promise<unknown> {
  return doFavoriteSportEventsAdd(
    getApiClient(),
    (data) => data.mutations.customer.matches.addMatches,
    { options: { eventIds: ids.map(Number) } },
    { silent },
  )
}

function removeFavorite(id: string): Promise<unknown> {
  return doFavoriteSportEventRemove(getApiClient(), (data) => data.mutations.customer.matches.removeMatch, {
    options: { eventId: Number(id) },
  })
}

const customerSportEventsModule = createStoreModule(
  {
    state: CustomerSportEventsState,
    getters: CustomerSportEventsGetters,
    mutations: CustomerSportEventsMutations,
    actions: CustomerSportEventsActions,
  },
  'customer-sport-events',
)

export type CustomerSportEventsContext = ContextOf<typeof customerSportEventsModule>

export function useCustomerSportEventsModule(): CustomerSportEventsContext {
  return useStoreModule(() => customerSportEventsModule)
}
