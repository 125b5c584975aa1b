/*
 * Loads the event of the event page, keeps it fresh and decides when to give it up. A request is
 * built into details first, then checked against newer requests and the current event, then shown
 * through the details store, and only afterwards passed to the line cache, from which the slip
 * learns of changes. The state is split: the details store holds the answer and the doubt about
 * it, while this module holds request orders, the count of misses and the refresh timers. `$init`
 * must run before the other actions, as it creates the timers and waiters they use.
 */
import { getMatchStreamUrl } from '@/api'
import { getApiClient } from '@/api/client'
import {
  BaseModuleActions,
  createStoreModule,
  Inject,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { isSafeApiAddress, useRootStore } from '@/core/app/stores/root'
import { RequestOrder, sleep } from '@/core/async'
import { convertToBaseError, LogLevel, toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { computed, watch } from 'vue'
import { useSportlineCacheStorage } from '../changes/cacheStorage.store'
import { getSportEventsStorageModule, type SportEventsStorageContext } from '../changes/eventsStorage.module'
import { useSportlineGlobalEvents } from '../changes/globalEvents.store'
import { subscribeToSportEventsChanges } from '../changes/holders'
import { BackgroundFavoritesSource } from '../favourites/enums'
import { useCustomerFavorites } from '../favourites/useCustomerFavorites'
import { StoreConditionWatcher } from '../refresh/StoreConditionWatcher'
import { usePriceExpiry } from '../refresh/usePriceExpiry'
import { usePriceList } from '../refresh/usePriceList'
import { fetchBetlineEvent } from '../service/requests'
import { getSportlineApiService, isMissingEventError } from '../service/SportlineApiService'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { useSportlineEventStatisticStore } from '../statistics/eventStatistic.store'
import { BetlineEventStatus, BetlineFlag, BetlineType } from '../wire/enums'
import { isNewFault } from '../wire/reportedFaults'
import type { SportEventResponse } from '../wire/types'
import { DetailsDoubt, useSportlineEventDetailsStore } from './eventDetails.store'
import { SportEventsDetailsGetters, SportEventsDetailsMutations, SportEventsDetailsState } from './eventDetailsState'
import { CheckState, RequestsCounter } from './RequestsCounter'

interface Load {
  silent?: boolean | undefined
}

const slideStorageKey = 'sport-events-details-widget-position'

async function requestEvent(eventId: string, silent: boolean | undefined): Promise<SportEventResponse> {
  const { defaultRestApiFlags } = useSportlineSettingsStore()
  const flags = [...defaultRestApiFlags, BetlineFlag.WithSportMarketGroups, BetlineFlag.OutrightExtendedMarketLayout]
  const answer = await fetchBetlineEvent({
    betline: BetlineType.All,
    eventId,
    ctag: useRootStore().cTag,
    flags,
    silent,
  })
  // An answer that cannot be built fails here, as its request, and not while the page is drawn.
  try {
    // The built details are remembered under this very answer object. A copy handed on instead
    // would not be found there, and would be built again while the page is drawn.
    await useSportlineEventDetailsStore().prepareDetails(answer)
  } catch (caught) {
    const error = convertToBaseError(caught)
    // The page itself says that it could not be loaded.
    error.silent = true
    // It comes again with every refresh.
    if (!isNewFault('details', eventId)) error.setLogLevel(LogLevel.DEBUG)
    throw error
  }
  return Object.freeze(answer)
}

class SportEventsDetailsActions extends BaseModuleActions<
  SportEventsDetailsState,
  SportEventsDetailsGetters,
  SportEventsDetailsMutations
> {
  @Inject(getSportEventsStorageModule) readonly sportEventsStorageModule!: SportEventsStorageContext

  /**
   * Two separate orders, so that a stream request does not make a details request count as old, or
   * the other way round.
   */
  private readonly orders = { details: new RequestOrder(), stream: new RequestOrder() }
  private readonly requestsCounter = new RequestsCounter({
    max: 3,
    checkState: () => (this.getters.sportEventDetails ? CheckState.Next : CheckState.Completed),
    // False means given up, unlike null, which means nothing has come yet: with false the store
    // counts the held event as loaded.
    onCompleted: () => this.setDetails(false),
  })
  private expiry!: ReturnType<typeof usePriceExpiry>
  private related!: ReturnType<typeof usePriceList>
  private waiters!: Record<'loaded' | 'postMatch' | 'left', StoreConditionWatcher<boolean>>

  override $init(root: RootStore): void {
    super.$init(root)
    const store = useSportlineEventDetailsStore()
    const statistics = useSportlineEventStatisticStore()
    useSportlineGlobalEvents().onInit()
    subscribeToSportEventsChanges(this.mutations)
    this.restoreSwiperSlideId()

    // Must be synchronous: the store changes the held event before the page identifier, so the old
    // event's requests are dropped before one for the new page can begin. A later run could drop
    // the new request as well.
    watch(
      () => store.heldEventId,
      (_, before) => this.forgetEvent(before),
      { flush: 'sync' },
    )
    // Related events are loaded once the page has details to show, which may be those of a cached
    // preview. When the page has no event any more, the same call clears the list.
    watch(
      () => store.sportEventDetails?.id,
      () => this.fetchRelatedEvents({ silent: true }),
    )
    const updateInterval = computed(() => this.getters.$interval)
    this.expiry = usePriceExpiry({
      updateInterval,
      refresh: () => this.state.backgroundUpdateEnabled && this.fetchDetails({ silent: true }),
      onExpire() {
        // An existing doubt stays, since Missed or Failed says more than that the answer is old.
        // Without a held answer there is nothing that could be outdated.
        if (!store.doubt && store.rawSportEventDetails) store.setDoubt(DetailsDoubt.Outdated)
      },
    })
    this.related = usePriceList({
      updateInterval,
      refresh: () => this.state.backgroundUpdateEnabled && this.fetchRelatedEvents({ silent: true }),
      // The page's own event comes with its main markets only: the cache would lose the others, and the slip their news.
      isCached: ({ id }) => String(id) !== store.heldEventId,
    })
    // Passes each new related answer on to the module's mutations as soon as it is set, without
    // waiting for a render.
    watch(this.related.response, (answer) => this.mutations.applyRelatedEventsChanges(answer), { flush: 'sync' })

    const waitFor = (select: () => boolean) => new StoreConditionWatcher(select, (isMet) => isMet)
    // Each waiter is met when its condition is true; `left` turns true when the page identifier no
    // longer names an event.
    this.waiters = {
      loaded: waitFor(() => store.isLoaded),
      postMatch: waitFor(() => statistics.isPostMatchStatisticLoaded),
      left: waitFor(() => !store.pageEventId),
    }
  }

  async initialRequests(): Promise<void> {
    // The two loads run side by side. If one fails this promise rejects at once, but the other
    // still runs to its end.
    await Promise.all([this.fetchDetails({}), useSportlineEventStatisticStore().initialRequests()])
  }

  override async syncState(silent = false): Promise<void> {
    if (this.state.backgroundUpdateEnabled) {
      void this.fetchDetails({ silent })
      void this.fetchRelatedEvents({ silent })
    }
    await super.syncState(silent)
  }

  awaitStateIsLoaded(onMet?: (isLoaded: boolean) => void): Promise<boolean> {
    return this.waiters.loaded.then(onMet)
  }

  awaitPostMatchStatisticIsLoaded(onMet?: (isLoaded: boolean) => void): Promise<boolean> {
    return this.waiters.postMatch.then(onMet)
  }

  awaitLeavePage(onMet?: (isLeft: boolean) => void): Promise<boolean> {
    return this.waiters.left.then(onMet)
  }

  async fetchDetails({ silent }: Load = {}): Promise<void> {
    const { pageEventId, isLoaded } = useSportlineEventDetailsStore()
    if (!pageEventId) return
    // Only for a page with nothing loaded: a refresh of a shown event goes on without the
    // indicator.
    if (!isLoaded) this.mutations.setShowingLoadingIndicator(true)
    let taken: SportEventResponse | undefined
    // The callback reports false when the answer was not taken, because it was late, of another
    // event or missing. The answer itself leaves through `taken`, so that only a shown one is
    // cached below.
    await this.expiry.renewPrices(async () => {
      taken = await this.loadDetails(pageEventId, silent)
      return taken ? undefined : false
    })
    if (taken) await this.cacheDetails(taken)
  }

  /** Never fails. */
  async fetchRelatedEvents({ silent }: Load = {}): Promise<void> {
    const eventId = useSportlineEventDetailsStore().pageEventId
    if (!eventId) return this.related.clear()
    try {
      await this.related.load((vTag) => getSportlineApiService().loadRelatedEvents({ eventId, vTag, silent }))
    } catch (error) {
      logger.error(toError(error))
    }
  }

  /** Never fails. */
  async fetchDetailsStream(): Promise<void> {
    const store = useSportlineEventDetailsStore()
    // The request needs the numeric id of the shown event, so nothing is asked for before there
    // are details.
    if (!store.sportEventDetails) return
    const isLatest = this.orders.stream.begin()
    try {
      const { result, src } = await getMatchStreamUrl(
        getApiClient(),
        ({ queries }) => queries.matchStream.getMatchStreamUrl,
        { options: { eventId: Number(store.sportEventDetails.id) } },
      )
      // A result other than OK leaves the stream address as it was. With OK, an absent address or
      // one that the check refuses is stored as false, the same as a failed request.
      if (isLatest() && result === 'OK') store.setStreamUrl(src && isSafeApiAddress(src) ? src : false)
    } catch (error) {
      logger.info(`Stream: ${toError(error).message}`)
      if (isLatest()) store.setStreamUrl(false)
    }
  }

  saveSwiperSlideId(id: string): void {
    // The state changes before the storage is touched, so the slide still moves when storage
    // throws.
    this.mutations.setSwiperSlideId(id)
    try {
      // An empty id removes the entry, so that the next start restores no slide.
      if (id) localStorageManager.setItem(slideStorageKey, id)
      else localStorageManager.removeItem(slideStorageKey)
    } catch (error) {
      logger.error(toError(error))
    }
  }

  restoreSwiperSlideId(): void {
    try {
      const id = localStorageManager.getItem(slideStorageKey)
      if (id) this.mutations.setSwiperSlideId(id)
    } catch (error) {
      logger.error(toError(error))
    }
  }

  saveDefaultLayoutType(type: string | null | undefined): void {
    this.mutations.setDefaultLayoutType(type)
  }

  setBackgroundUpdateEnabled(isEnabled: boolean): void {
    this.mutations.setBackgroundUpdateEnabled(isEnabled)
    void useSportlineEventStatisticStore().setBackgroundUpdateEnabled(isEnabled)
    useCustomerFavorites().setIsBackgroundIdsUpdateAvailable(BackgroundFavoritesSource.DETAILS, isEnabled)
  }

  clearDetails(): void {
    // Clearing changes the held event, and the synchronous watcher from `$init` then runs
    // `forgetEvent`; there is no need to call it here.
    useSportlineEventDetailsStore().clear()
  }

  setDetailsStatus(status: BetlineEventStatus): void {
    const held = useSportlineEventDetailsStore().rawSportEventDetails
    // The held answer is frozen and its ref is shallow, so a new object is needed for the page to
    // notice. It was not prepared, so its details are built when they are read.
    if (held) this.setDetails(Object.freeze({ ...held, status }))
  }

  /** Gives the answer when it is now the shown one. */
  private async loadDetails(eventId: string, silent: boolean | undefined): Promise<SportEventResponse | undefined> {
    const store = useSportlineEventDetailsStore()
    // Taken before the request goes out, so that the order is that of asking and not of answering.
    const isLatest = this.orders.details.begin()
    let answer: SportEventResponse
    try {
      answer = await requestEvent(eventId, silent)
    } catch (error) {
      // The failure of an outdated request is swallowed: it must neither count as a miss nor cast
      // doubt on what a newer one has brought.
      if (!isLatest()) return undefined
      if (isMissingEventError(error)) {
        this.countMissing()
        return undefined
      }
      // With an answer already on the page a failed refresh sets no doubt; whether that answer has
      // grown too old is left to the expiry timer.
      if (!store.doubt && !store.rawSportEventDetails) store.setDoubt(DetailsDoubt.Failed)
      throw error
    }
    // An answer with another id is discarded without a word, as is a late one. Ids are compared as
    // text because the page's id is a string.
    if (String(answer.id) !== eventId || !isLatest()) return undefined

    this.mutations.setShowingLoadingIndicator(false)
    // Misses count only in a row: after miss, miss, answer, miss the count is 1 and not 3.
    this.requestsCounter.reset()
    store.setDoubt(null)
    this.setDetails(answer)
    return answer
  }

  private async cacheDetails(answer: SportEventResponse): Promise<void> {
    // Gives way to other tasks first. The check that follows compares the object and not the id,
    // so a newer answer of the same event, a changed status or a cleared page all stop the
    // caching.
    await sleep(0)
    // The slip must not be told prices that something newer has replaced meanwhile.
    if (useSportlineEventDetailsStore().rawSportEventDetails !== answer) return
    // Wrapped as a list of one, so it takes the same path through the cache as the answers of
    // lists.
    const response = { events: [answer], totalCount: 1 }
    await this.sportEventsStorageModule.actions.updateDataInStorageByResponse({ response })
  }

  /**
   * New answers, status changes and giving up all come through here, so that the statistics store
   * hears of each as well as the details store.
   */
  private setDetails(answer: SportEventResponse | false): void {
    useSportlineEventStatisticStore().setCurrentLoadedMatchIdentifier(answer)
    useSportlineEventDetailsStore().setRawSportEventDetails(answer)
  }

  /** An event on the screen is suspended twice before it is given up; one that nothing shows is given up at once. */
  private countMissing(): void {
    const store = useSportlineEventDetailsStore()
    this.mutations.setShowingLoadingIndicator(false)
    store.setDoubt(DetailsDoubt.Missed)
    // An event that has finished must not go back to looking paused.
    const held = store.rawSportEventDetails
    // For an open event with details on the page, the first miss suspends it, the second finds it
    // suspended already, and the third makes the counter replace it with false.
    if (held && held.status === BetlineEventStatus.OPEN) this.setDetailsStatus(BetlineEventStatus.SUSPENDED)
    this.requestsCounter.next()
  }

  /** The page has turned to another event, or to none. */
  private forgetEvent(eventId: string | undefined): void {
    for (const order of Object.values(this.orders)) order.dropAll()
    this.requestsCounter.reset()
    this.mutations.setShowingLoadingIndicator(false)
    this.related.clear()
    useSportlineEventStatisticStore().clearStatistic()
    // This is the event left behind, not the new one. It is undefined when no event was held
    // before, and then there is nothing to trim in the cache.
    if (eventId) useSportlineCacheStorage().keepMainMarkets(eventId)
  }
}

const sportEventsDetailsModule = createStoreModule(
  {
    state: SportEventsDetailsState,
    getters: SportEventsDetailsGetters,
    mutations: SportEventsDetailsMutations,
    actions: SportEventsDetailsActions,
  },
  'sport-events-details',
)

export type SportEventsDetailsContext = ContextOf<typeof sportEventsDetailsModule>

export function useSportEventsDetailsModule(): SportEventsDetailsContext {
  return useStoreModule(() => sportEventsDetailsModule)
}
