/*
 * Keeps a customer's favourite leagues and the events of those leagues, and carries taps on a
 * league's star to the server. Ids and events are loaded through two entries of one tracker, and a
 * change of the ids invalidates the events, so that the next synchronization fetches them anew.
 * What a guest marks waits in a pending list until a later sync can send it for a signed-in
 * customer. All changes on the server go through `bringLeagueTo`, which reads the ids around the
 * flip. Since the customer may change during a request, results are checked against the one who
 * started it before they are kept.
 */
import { doToggleCustomerLeague, getCustomerLeagues } from '@/api'
import { getApiClient, isRefusal } from '@/api/client'
import { createStoreModule, useStoreModule, type ContextOf, type RootStore } from '@/core/app/stores/modules'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { BetlineEventsOrder } from '../wire/enums'
import type { SportEventsResponse } from '../wire/types'
import {
  FavoritesActions,
  FavoritesGetters,
  FavoritesMutations,
  FavoritesState,
  type BackgroundSwitches,
  type Synchronization,
} from './favoritesBase'
import { isSameIdsList, isSameLeague, setListItemState, type LeagueIds } from './lists'

/**
 * Each name needs a loader in `lastUpdate` below.
 */
type SyncName = 'favoriteLeaguesEvents' | 'favoriteLeaguesIds'

class CustomerLeaguesState extends FavoritesState {
  /** As the server last gave them, in its order; null until the first load. */
  customerLeaguesIds: readonly string[] | null = null
  /** What a guest has marked, in the order of the taps. */
  pendingToFavoriteLeaguesList: readonly LeagueIds[] = []
  /** A screen shows the list of favourites. */
  isLeaguesEventsBackgroundUpdateAvailable = false
  rawFavoriteLeaguesEventsResponse: SportEventsResponse | null = null
}

class CustomerLeaguesGetters extends FavoritesGetters<CustomerLeaguesState> {
  /**
   * The list to show, made from the server's ids, the pending marks and the taps.
   * `toggleCustomerLeague` decides by it, and not by the server's ids alone, whether a tap adds or
   * removes a league.
   */
  get optimisticCustomerLeaguesIds(): readonly string[] {
    const pending = this.state.pendingToFavoriteLeaguesList.map(({ leagueId }) => leagueId)
    return this.withTaps(this.state.customerLeaguesIds, pending)
  }
}

class CustomerLeaguesMutations extends FavoritesMutations<CustomerLeaguesState> {
  setCustomerLeaguesIds(ids: readonly string[]): void {
    this.state.customerLeaguesIds = ids
  }

  /**
   * A second tap on the same league takes the mark back. Leagues are compared with `isSameLeague`,
   * not by identity, and the list is replaced instead of changed in place, so a loop over the old
   * one is not disturbed.
   */
  togglePendingToFavoriteLeaguesList(league: LeagueIds): void {
    const pending = this.state.pendingToFavoriteLeaguesList
    if (pending.some((other) => isSameLeague(league, other))) this.removePendingLeague(league)
    else this.state.pendingToFavoriteLeaguesList = [...pending, league]
  }

  removePendingLeague(league: LeagueIds): void {
    const pending = this.state.pendingToFavoriteLeaguesList
    this.state.pendingToFavoriteLeaguesList = pending.filter((other) => !isSameLeague(league, other))
  }

  clearPendingToFavoriteLeaguesList(): void {
    this.state.pendingToFavoriteLeaguesList = []
  }

  setIsLeaguesEventsBackgroundUpdateAvailable(isOn: boolean): void {
    this.state.isLeaguesEventsBackgroundUpdateAvailable = isOn
  }

  setRawFavoriteEventsResponse(response: SportEventsResponse | null): void {
    this.state.rawFavoriteLeaguesEventsResponse = response
  }
}

/** The customer's favourite leagues and their events. Screens reach it through `useCustomerFavorites`. */
class CustomerLeaguesActions extends FavoritesActions<
  CustomerLeaguesState,
  CustomerLeaguesGetters,
  CustomerLeaguesMutations,
  SyncName
> {
  protected readonly eventsSyncName = 'favoriteLeaguesEvents'
  protected readonly lastUpdate = new LastUpdateTracker<SyncName>({
    favoriteLeaguesEvents: (options) => this.fetchFavoriteLeaguesEvents(options),
    favoriteLeaguesIds: ({ silent }) =>
      this.loadAndStamp('favoriteLeaguesIds', () => this.fetchCustomerLeaguesIds(silent)),
  })

  override $init(store: RootStore): void {
    super.$init(store)
    void this.initialRequests()
  }

  override async syncState(silent = false): Promise<void> {
    // With marks waiting, they are sent first, and the events are refreshed afterwards so that
    // they can include the new leagues. The ids need no sync of their own here, as sending a
    // league loads them.
    if (this.state.pendingToFavoriteLeaguesList.length > 0) {
      try {
        await this.addPendingLeagues(silent)
      } finally {
        // A league that cannot be sent must not hold up the prices of the others.
        await this.refreshShownEvents({ silent })
      }
    } else {
      // Ids and events are independent here: a failure of one neither stops the other nor keeps
      // `super.syncState` from running.
      await Promise.allSettled([
        this.getters.areIdsWanted ? this.synchronizeLeaguesEventsIds({ silent }) : undefined,
        this.refreshShownEvents({ silent }),
      ])
    }
    await super.syncState(silent)
  }

  synchronizeLeaguesEventsIds(options: Synchronization = {}): Promise<void> {
    return this.synchronize('favoriteLeaguesIds', options)
  }

  synchronizeLeaguesEvents(options: Synchronization = {}): Promise<void> {
    return this.synchronize('favoriteLeaguesEvents', options)
  }

  initialRequests(): Promise<void> {
    return this.synchronizeLeaguesEventsIds({ force: true, silent: true })
  }

  async toggleCustomerLeague(league: LeagueIds): Promise<void> {
    if (this.isGuest) return this.mutations.togglePendingToFavoriteLeaguesList(league)
    // Has to be read before the next line, because the pending marks are part of the list it looks
    // at.
    const state = !this.getters.optimisticCustomerLeaguesIds.includes(league.leagueId)
    this.mutations.removePendingLeague(league)
    await this.tap({ id: league.leagueId, state }, () => this.bringLeagueTo(state, league, false))
    await this.refreshShownEvents({ silent: true })
  }

  async fetchCustomerLeaguesIds(silent = false): Promise<void> {
    if (this.isGuest) return this.mutations.setCustomerLeaguesIds([])
    // Taken before the load, which replaces the ids in the state. The events are asked for again
    // just when the answer differs from this.
    const before = this.state.customerLeaguesIds
    if (!isSameIdsList(before, await this.loadIds(silent))) await this.refreshShownEvents({ silent })
  }

  /** Sends what the customer marked as a guest. A league goes on waiting until the server has it or has refused it. */
  async addPendingLeagues(silent = false): Promise<boolean> {
    // A guest has no list on the server, so the marks stay where they are, and `false` says that
    // nothing was sent.
    if (this.isGuest) return false
    const isSameCustomer = this.rememberCustomer()
    const send = (league: LeagueIds) =>
      this.tap({ id: league.leagueId, state: true }, async () => {
        // A mark is dropped on success and on a refusal, since asking again would not help. After
        // any other error it stays for the next sync. If the customer has changed meanwhile, the
        // list is left alone, as it may hold someone else's marks.
        try {
          await this.bringLeagueTo(true, league, silent)
          if (isSameCustomer()) this.mutations.removePendingLeague(league)
        } catch (error) {
          if (isSameCustomer() && isRefusal(error)) this.mutations.removePendingLeague(league)
          throw error
        }
      })
    // All leagues are sent side by side, and the first error is thrown when all are done. With
    // three marks of which the second is refused, the first and third still get through, the
    // second is dropped, and its error reaches the caller.
    const outcomes = await Promise.allSettled(this.state.pendingToFavoriteLeaguesList.map(send))
    for (const outcome of outcomes) if (outcome.status === 'rejected') throw outcome.reason
    return true
  }

  clearPendingLeagues(): void {
    this.mutations.clearPendingToFavoriteLeaguesList()
  }

  fetchFavoriteLeaguesEvents({ silent }: SyncOptions = {}): Promise<void> {
    return this.loadEvents({ favoriteLeagues: true, order: BetlineEventsOrder.SportThenKickoff, silent })
  }

  setIsEventsBackgroundUpdateAvailable(isOn: boolean): void {
    // A repeated call with the same value must not cause another load. After switching off, the
    // refresh below does nothing, since it looks at the flag just set.
    if (isOn === this.state.isLeaguesEventsBackgroundUpdateAvailable) return
    this.mutations.setIsLeaguesEventsBackgroundUpdateAvailable(isOn)
    void this.refreshShownEvents({ silent: true })
  }

  setIsBackgroundIdsUpdateAvailable(switches: BackgroundSwitches): void {
    this.mutations.setIsBackgroundIdsUpdateAvailable(switches)
    void this.synchronizeLeaguesEventsIds({ silent: true })
  }

  /**
   * Leaves an empty list and not null, which would mean that the ids were never loaded.
   */
  protected forgetCustomer(): void {
    this.mutations.setCustomerLeaguesIds([])
    this.clearPendingLeagues()
  }

  /**
   * The one place that decides whether events are worth loading: without a screen that shows them,
   * nothing is requested.
   */
  protected async refreshShownEvents(options: Synchronization): Promise<void> {
    if (this.state.isLeaguesEventsBackgroundUpdateAvailable) await this.synchronizeLeaguesEvents(options)
  }

  private async loadIds(silent: boolean): Promise<readonly string[]> {
    const isCurrent = this.beginLoad('ids')
    const { myLeagues } = await getCustomerLeagues(
      getApiClient(),
      (data) => data.queries.customer.leagues.getLeagues,
      { options: { dateFrom: null, dateTo: null } },
      { silent },
    )
    const ids = (myLeagues?.leagues ?? []).map(({ leaguesId }) => leaguesId)
    // An answer that is no longer current is not stored, but still returned, so the caller can
    // judge by what the server said. An answer without leagues counts as an empty list.
    if (isCurrent()) this.keepIds(ids)
    return ids
  }

  private keepIds(ids: readonly string[]): void {
    // Compared before the new ids are set, as afterwards there would be no difference left to see.
    if (!isSameIdsList(this.state.customerLeaguesIds, ids)) this.lastUpdate.invalidate('favoriteLeaguesEvents')
    this.mutations.setCustomerLeaguesIds(ids)
  }

  /**
   * The server can only flip a league, and a second flip undoes the first. So it is asked before, whether a flip is
   * needed at all, and after a lost answer, whether it has happened. The flip itself is never repeated.
   */
  private async bringLeagueTo(state: boolean, { sportId, leagueId }: LeagueIds, silent: boolean): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    const client = getApiClient()
    const isAsWanted = async (isSilent: boolean) => {
      // A read that is under way may have been answered before a flip.
      client.separateReads()
      // Works in both directions: for a league to be removed, `state` is false, and its absence
      // from the ids gives `false === false`, so it is as wanted.
      return (await this.loadIds(isSilent)).includes(leagueId) === state
    }

    // Ends here when the server already has the wanted state, where a flip would undo it, or when
    // another customer has come during the read, who must not get this flip.
    if ((await isAsWanted(silent)) || !isSameCustomer()) return
    try {
      await doToggleCustomerLeague(
        client,
        (data) => data.mutations.customer.leagues.toggleLeague,
        { options: { leagueKey: `${sportId}_${leagueId}` } },
        { silent, retry: 0 },
      )
    } catch (error) {
      // A refusal is certain, so it is passed on without asking. After any other error the flip
      // may have happened all the same: if the ids now show the wanted state, the error is dropped
      // and the tap counts as done.
      if (isSameCustomer() && !isRefusal(error) && (await isAsWanted(silent))) return
      throw error
    }
    if (!isSameCustomer()) return
    // The flip is confirmed, so the star shows it also when the ids cannot be loaded.
    this.keepIds(setListItemState({ id: leagueId, state, currentList: this.state.customerLeaguesIds ?? [] }).list)
    // Asked for the load alone, and the result is dropped: the server's own list, in its order,
    // replaces the one put together above.
    await isAsWanted(true)
  }
}

/**
 * Joins the four classes into one module. The actions reach the other three as `this.state`,
 * `this.getters` and `this.mutations`.
 */
const customerLeaguesModule = createStoreModule(
  {
    state: CustomerLeaguesState,
    getters: CustomerLeaguesGetters,
    mutations: CustomerLeaguesMutations,
    actions: CustomerLeaguesActions,
  },
  'customer-leagues',
)

export function useCustomerLeaguesModule(): ContextOf<typeof customerLeaguesModule> {
  return useStoreModule(() => customerLeaguesModule)
}
