/*
 * Loads, holds and refreshes the headline events and the promotions of the home page. A load runs
 * from fetchSportEvents through loadHeadline, which asks for changes if it has the needed tags and
 * for the whole selection otherwise, to keep, which stores the answer and passes it to the events
 * storage. The getters turn the held form into lists, totals and the tags for the next load. $init
 * sets up the price expiry and the watchers and has to run before the first load.
 */
import { getPromotions, PromotionCategoryType, type GetPromotionsData } from '@/api'
import { getApiClient } from '@/api/client'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  Inject,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RequestOrder } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { toRef, watch, watchEffect } from 'vue'
import { getSportEventsStorageModule, type SportEventsStorageContext } from '../changes/eventsStorage.module'
import { useSportlineGlobalEvents } from '../changes/globalEvents.store'
import { useSportlineEventsChangesListeners } from '../changes/holders'
import { BackgroundFavoritesSource } from '../favourites/enums'
import { useCustomerFavorites } from '../favourites/useCustomerFavorites'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { usePriceExpiry, withLockedPrices } from '../refresh/usePriceExpiry'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sharedComputed } from '../tree/share'
import { SportEventsResponseUtils } from '../tree/SportEventsResponseUtils'
import { BetlineFlag } from '../wire/enums'
import type { SportEventsResponse } from '../wire/types'
import {
  hasInvalidTag,
  loadHeadlineMatches,
  loadHeadlineMatchesChanges,
  normalizeHeadlineResponse,
  type HeadlineAnswer,
  type MergedHeadline,
  type SplitHeadline,
} from './headlineMatches'
import { HeadlineMatchesListBuilder, type HeadlineMatchesSportListElement } from './HeadlineMatchesListBuilder'
import { useHomeTotalsStore } from './homeTotals.store'

/**
 * Both the list in the answer and its items may be missing; this is the type of an item that is
 * there.
 */
export type HomePromotion = NonNullable<NonNullable<GetPromotionsData['promotions']>[number]>
type HeadlineList = readonly HeadlineMatchesSportListElement[]

class HomeState extends BaseModuleState {
  backgroundUpdateEnabled = false
  promotions: readonly HomePromotion[] | null = null
  // At most one of the two forms is held.
  rawSplitSportEventsResponse: SplitHeadline | null = null
  rawMergedSportEventsResponse: MergedHeadline | null = null
  /** The lists stay on the screen, with their prices locked. */
  arePricesExpired = false
  /** The last try to load the events has failed. */
  hasFailed = false
}

class HomeGetters extends BaseModuleGetters<HomeState> {
  /**
   * The arrows put off reading the state until a list is computed; the public getters further down
   * hand out the values.
   */
  private readonly liveList = this.listOf(() => this.rawLiveEventsResponse)
  private readonly prematchList = this.listOf(() => this.rawPrematchEventsResponse)
  private readonly mergedList = this.listOf(() => this.rawMergedEventsResponse)

  override get $interval(): number {
    return useSportlineSettingsStore().sportLineUpdateInterval
  }

  get isReady(): boolean {
    // The live list can speak for the split form, because both of its lists are stored together or
    // not at all. Promotions count as loaded even when their list is empty.
    const events = this.isTopEventsEnabled ? this.rawMergedEventsResponse : this.rawLiveEventsResponse
    return events !== null && this.state.promotions !== null
  }

  /** Live and pre-match events make one list. */
  get isTopEventsEnabled(): boolean {
    return useSportlineSettingsStore().isTopEventsEnabled
  }

  get promotions(): readonly HomePromotion[] {
    return this.state.promotions ?? []
  }

  get sportEventsCTag() {
    return useRootStore().cTag
  }

  get sportEventsDefaultRestApiFlags(): readonly BetlineFlag[] {
    return useSportlineSettingsStore().defaultRestApiFlags.filter((flag) => flag !== BetlineFlag.NoDuplicate)
  }

  /**
   * Undefined while the split form is not held, which makes the next load a full one.
   */
  get sportEventsInplayVTag(): string | undefined {
    return this.rawLiveEventsResponse?.vtag
  }

  get sportEventsPrematchVTag(): string | undefined {
    return this.rawPrematchEventsResponse?.vtag
  }

  get sportEventsMergedVTag(): string | undefined {
    return this.rawMergedEventsResponse?.vtag
  }

  get rawLiveEventsResponse(): SportEventsResponse | null {
    return this.state.rawSplitSportEventsResponse?.live ?? null
  }

  get rawPrematchEventsResponse(): SportEventsResponse | null {
    return this.state.rawSplitSportEventsResponse?.prematch ?? null
  }

  get rawMergedEventsResponse(): SportEventsResponse | null {
    return this.state.rawMergedSportEventsResponse?.events ?? null
  }

  /** The events could not be loaded. */
  get hasLoadFailed(): boolean {
    // A failed refresh does not count as long as older lists are held and can still be shown.
    return this.state.hasFailed && !this.state.rawSplitSportEventsResponse && !this.state.rawMergedSportEventsResponse
  }

  get totalLiveCount(): number {
    return this.state.rawSplitSportEventsResponse?.liveTotal ?? 0
  }

  get totalPrematchCount(): number {
    return this.state.rawSplitSportEventsResponse?.prematchTotal ?? 0
  }

  get totalCount(): number {
    // A merged total of 0 is kept, since only null or undefined moves on to the sum. With the
    // split form, 12 live and 30 pre-match events give 42; with nothing held the result is 0.
    return this.state.rawMergedSportEventsResponse?.total ?? this.totalLiveCount + this.totalPrematchCount
  }

  get liveSportElements(): HeadlineList {
    return this.liveList.value
  }

  get prematchSportElements(): HeadlineList {
    return this.prematchList.value
  }

  get sportElements(): HeadlineList {
    return this.mergedList.value
  }

  get hasLiveSportEvents(): boolean {
    return this.liveSportElements.length > 0
  }

  get hasPrematchSportEvents(): boolean {
    return this.prematchSportElements.length > 0
  }

  private listOf(getResponse: () => SportEventsResponse | null) {
    return sharedComputed<HeadlineList>(() => {
      const held = getResponse()
      // The lock is applied on the way to the builder and the state keeps the response itself, so
      // the list is built from the unlocked one again once the flag is cleared.
      const shown = held && this.state.arePricesExpired ? withLockedPrices(held) : held
      return new HeadlineMatchesListBuilder(shown, useSportlineSettingsStore().parseSportlineSettings).build()
    })
  }
}

class HomeMutations extends BaseModuleMutations<HomeState> {
  setBackgroundUpdateEnabled(flag: boolean): void {
    this.state.backgroundUpdateEnabled = flag
  }

  setPromotions(promotions: readonly HomePromotion[]): void {
    // This freezes the array that was passed in, not a copy, so the caller must not change it
    // afterwards.
    this.state.promotions = Object.freeze(promotions)
  }

  /** The page is ready without them too; those that are held stay. */
  missPromotions(): void {
    this.state.promotions ??= []
  }

  setPricesExpired(flag: boolean): void {
    this.state.arePricesExpired = flag
  }

  setHasFailed(flag: boolean): void {
    this.state.hasFailed = flag
  }

  setRawSportEventsResponse(answer: HeadlineAnswer | null): void {
    // Normalising comes first: if it throws, the state stays as it was. Both fields are then
    // written, so a change of form clears the other one, and null clears both.
    const { split, merged } = normalizeHeadlineResponse(answer)
    this.state.rawSplitSportEventsResponse = split
    this.state.rawMergedSportEventsResponse = merged
  }
}

class HomeActions extends BaseModuleActions<HomeState, HomeGetters, HomeMutations> {
  @Inject(getSportEventsStorageModule) readonly sportEventsStorageModule!: SportEventsStorageContext

  private readonly lastUpdate = new LastUpdateTracker<'sportEvents' | 'promotions'>({
    sportEvents: (options) => this.fetchSportEvents(options),
    promotions: () => this.fetchPromotions(),
  })
  /**
   * Events and promotions have an order each, so that a newer request for one does not outdate a
   * pending request for the other.
   */
  private readonly eventsOrder = new RequestOrder()
  private readonly promotionsOrder = new RequestOrder()
  /**
   * With declare the class creates no field here; the value exists from $init on, and
   * fetchSportEvents cannot work before that.
   */
  declare private expiry: ReturnType<typeof usePriceExpiry>

  override $init(store: RootStore): void {
    super.$init(store)
    useSportlineGlobalEvents().onInit()
    this.followSlip()
    this.expiry = usePriceExpiry({
      updateInterval: toRef(() => this.getters.$interval),
      refresh: () => this.refreshIfShown(true),
      onExpire: () => this.lastUpdate.invalidate('sportEvents'),
    })
    // Copied in the same moment and not with the next flush, so that a reader right after the
    // expiry already gets locked prices.
    watch(this.expiry.isExpired, (flag) => this.mutations.setPricesExpired(flag), { flush: 'sync' })
    watch(this.expiry.hasFailed, (flag) => this.mutations.setHasFailed(flag))
    // Fetched even when the background update is off, unlike the events, which go through
    // refreshIfShown.
    useEventsBus().on([AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT], () => void this.fetchPromotions())
    // Both values go into the request. After a switch of the form the held answer has the wrong
    // one, and isReady stays false until a new answer arrives.
    watch([() => this.getters.sportEventsCTag, () => this.getters.isTopEventsEnabled], () => this.refreshIfShown(true))

    const { setTotals } = useHomeTotalsStore()
    // Runs once at set-up, which writes zeros while nothing is held, and again when a total
    // changes.
    watchEffect(() => setTotals({ live: this.getters.totalLiveCount, prematch: this.getters.totalPrematchCount }))
  }

  override async syncState(silent?: boolean): Promise<void> {
    // Started without waiting, so the returned promise says nothing about the events.
    this.refreshIfShown(silent)
    await super.syncState(silent)
  }

  /** Starts what is due, and does not wait for it. */
  syncBackgroundRequests(): void {
    void this.lastUpdate.callSyncAction('sportEvents', this.getters.$interval, { silent: true })
    // No silent option is passed, because fetchPromotions takes none and is silent by itself.
    void this.lastUpdate.callSyncAction('promotions', this.getters.$interval)
  }

  /** Silently: the page is about its prices. */
  async fetchPromotions(): Promise<void> {
    const categoryId = useSiteConfigStore().promotionsBlock?.promotionsHomepageCategoryId || 'offers'
    const options = { categoryId, categoryType: PromotionCategoryType.CUSTOM }
    try {
      const answer = await this.promotionsOrder.newestOnly(
        getPromotions(getApiClient(), (data) => data.queries.promotions.getPromotions, { options }, { silent: true }),
      )
      // A malformed promotion costs that one, not the block.
      const promotions = answer?.promotions?.flatMap((promotion) => promotion ?? [])
      // Without an answer the held promotions stay. An answer without a list stores an empty one,
      // and a list of a, null, b is stored as a, b.
      if (answer) this.mutations.setPromotions(promotions ?? [])
    } catch (error) {
      this.mutations.missPromotions()
      // Thrown on after the page has been made ready, so that the caller still learns of the
      // failure.
      throw error
    } finally {
      // Noted after a failure too, whereas the events note their update in keep, once an answer
      // has been stored.
      this.lastUpdate.update('promotions')
    }
  }

  fetchSportEvents({ silent }: SyncOptions = {}): Promise<void> {
    return this.expiry.renewPrices(async () => {
      const answer = await this.eventsOrder.newestOnly(this.loadHeadline(silent))
      // False tells renewPrices that this call has stored nothing; keep returns undefined. A
      // failed load rejects through to renewPrices as well.
      return answer ? this.keep(answer) : false
    })
  }

  setBackgroundUpdateEnabled(flag: boolean): void {
    // This flag is what refreshIfShown looks at. Setting it does not load the headline events by
    // itself.
    this.mutations.setBackgroundUpdateEnabled(flag)
    useCustomerFavorites().setIsBackgroundIdsUpdateAvailable(BackgroundFavoritesSource.HOME, flag)
  }

  private refreshIfShown(silent: boolean | undefined): void {
    if (this.state.backgroundUpdateEnabled) void this.lastUpdate.forceCallSyncAction('sportEvents', { silent })
  }

  private keep(answer: HeadlineAnswer): void {
    // The order matters: the getters below must already see the new answer in its normalised form.
    // If the mutation throws, the update is not noted and the storage is left alone.
    this.mutations.setRawSportEventsResponse(answer)
    this.lastUpdate.update('sportEvents')
    const {
      rawMergedEventsResponse: merged,
      rawLiveEventsResponse: live,
      rawPrematchEventsResponse: prematch,
    } = this.getters
    const response = merged ?? SportEventsResponseUtils.concatResponses([live, prematch])
    void this.sportEventsStorageModule.actions.updateDataInStorageByResponse({ response })
  }

  private async loadHeadline(silent: boolean | undefined): Promise<HeadlineAnswer> {
    const { isTopEventsEnabled: merged, sportEventsCTag: ctag, sportEventsDefaultRestApiFlags: flags } = this.getters
    // Changes come in the form of their tags, so the tags of the form that is no longer wanted are of no use.
    const tags = merged
      ? { allVtag: this.getters.sportEventsMergedVTag }
      : {
          inplayHeadlineVtag: this.getters.sportEventsInplayVTag,
          prematchHeadlineVtag: this.getters.sportEventsPrematchVTag,
        }
    // Every tag of the wanted form is needed. A live tag without a pre-match one leads to a full
    // load, and so does a form that was just switched on, as its tags are still undefined.
    if (Object.values(tags).every(Boolean)) {
      const changes = await loadHeadlineMatchesChanges({ ctag, flags, silent, ...tags })
      // An invalid tag falls through to the full load below, so such a refresh costs two requests.
      if (!hasInvalidTag(changes)) return changes
    }
    return loadHeadlineMatches({ ctag, flags, silent, merged })
  }

  /** The slip asks for its runners more often than the page does, and what it finds shows at once. */
  private followSlip(): void {
    const { state, getters, mutations } = this
    // The spread keeps the total that is held while the events are replaced. This path does not
    // touch lastUpdate, so the changes found by the slip do not put off the page's own refresh.
    useSportlineEventsChangesListeners({
      getResponse: () => getters.rawMergedEventsResponse,
      setResponse: (events) => mutations.setRawSportEventsResponse({ ...state.rawMergedSportEventsResponse, events }),
    }).onInit()
    // One listener for each list, and each passes the other list along unchanged, because
    // normalizeHeadlineResponse throws when one of the pair is missing.
    for (const name of ['live', 'prematch'] as const) {
      useSportlineEventsChangesListeners({
        getResponse: () => state.rawSplitSportEventsResponse?.[name],
        setResponse: (list) =>
          mutations.setRawSportEventsResponse({ ...state.rawSplitSportEventsResponse, [name]: list }),
      }).onInit()
    }
  }
}

const homeModule = createStoreModule(
  { state: HomeState, getters: HomeGetters, mutations: HomeMutations, actions: HomeActions },
  'home',
)

export type HomeContext = ContextOf<typeof homeModule>

export function useHomeModule(): HomeContext {
  return useStoreModule(() => homeModule)
}
