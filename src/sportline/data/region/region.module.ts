/*
 * Holds the events of one region for its page and keeps them fresh. An action remembers which
 * region is asked for and hands the request to a price list, which decides whether an answer still
 * counts. What that list holds flows back through synchronous watchers and mutations into the
 * state, and the getters derive the tree of sport, region and leagues from it. The region asked
 * for and the region answered are kept apart, since they differ while the next one loads. The
 * actions need $init to have run first.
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
import { useRootStore } from '@/core/app/stores/root'
import { toRef, watch } from 'vue'
import { useSportlineGlobalEvents } from '../changes/globalEvents.store'
import { BackgroundFavoritesSource } from '../favourites/enums'
import { useCustomerFavorites } from '../favourites/useCustomerFavorites'
import { SportlineType } from '../records/enums'
import type { Region, Sport, SportlinePageIdentifier, SportsListFilter } from '../records/types'
import type { SyncOptions } from '../refresh/LastUpdateTracker'
import { usePriceList } from '../refresh/usePriceList'
import { StoreConditionWatcher } from '../refresh/StoreConditionWatcher'
import { fetchBetlineList } from '../service/requests'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { filterSportElementsByEvents } from '../tree/filters'
import { sharedComputed } from '../tree/share'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import type { LeagueElement, RegionElement, SportElement } from '../tree/types'
import { BetlineType } from '../wire/enums'
import type { SportEventsResponse } from '../wire/types'

export interface LoadRegionConfig extends SyncOptions {
  /**
   * Left out or empty, the region asked for last is loaded again.
   */
  id?: string | undefined
  /** The kick-off period of the page before. It is kept, but a region is always loaded whole. */
  filter?: SportsListFilter | undefined
}

class RegionState extends BaseModuleState {
  backgroundUpdateEnabled = false
  /**
   * True after a load has ended, also with a failure. The getter of the same name asks in addition
   * that something is held.
   */
  isLoaded = false
  /** A load that cannot use changes is running. */
  showLoadingIndicator = false
  pageIdentifier: Readonly<SportlinePageIdentifier> = Object.freeze({ sportFamily: '' })
  configForRegionLoading: Readonly<LoadRegionConfig> = Object.freeze({})
  /** False: the region could not be loaded. */
  rawEventsResponse: SportEventsResponse | null | false = null
  /** Whose answer is held. The region before stays on the screen until the next one has come. */
  answeredRegionId: string | null = null
  /** The last load has failed, and nothing is held. */
  hasFailed = false
}

class RegionGetters extends BaseModuleGetters<RegionState> {
  /**
   * Nothing held and a failed load both give null, while an answer without events still gives a
   * list. emptyRegionId relies on that difference.
   */
  private readonly tree = sharedComputed<readonly SportElement[] | null>(() => {
    const { rawEventsResponse: response } = this.state
    if (!response) return null
    return new SportEventsListBuilder(response, useSportlineSettingsStore().parseSportlineSettings).build()
  })
  private readonly outrights = sharedComputed<readonly SportElement[]>(() =>
    filterSportElementsByEvents(this.sportsList ?? [], ({ sportEvent }) => sportEvent.type === SportlineType.Outright),
  )

  override get $interval(): number {
    return useSportlineSettingsStore().sportLineUpdateInterval
  }

  get cTag() {
    return useRootStore().cTag
  }

  get defaultRestApiFlags() {
    return useSportlineSettingsStore().defaultRestApiFlags
  }

  /**
   * loadRegion reads it to choose the loading indicator. The tag that goes out with a request is
   * the one that the price list hands to its callback.
   */
  get vTag(): string | undefined {
    return this.state.rawEventsResponse ? this.state.rawEventsResponse.vtag : undefined
  }

  get isMarketTypesSelectionEnabled(): boolean {
    return useSportlineSettingsStore().isMarketTypesSelectionEnabled
  }

  get regionId(): string | null {
    return this.state.configForRegionLoading.id || null
  }

  /** An answer or a failure is held, maybe still of the region before. */
  get isReady(): boolean {
    return this.state.rawEventsResponse !== null
  }

  /**
   * Neither part is enough: during a switch the answer of the region before is still held, and
   * after clearRegion the flag can still be true with nothing held.
   */
  get isLoaded(): boolean {
    return this.isReady && this.state.isLoaded
  }

  get sportsList(): readonly SportElement[] | null {
    return this.tree.value
  }

  get outrightEvents(): readonly SportElement[] {
    return this.outrights.value
  }

  /**
   * An answer is read as one sport with one region. The getters below take the first of each, so a
   * further one would not reach leagueElements.
   */
  get sportElement(): SportElement | null {
    return this.sportsList?.[0] ?? null
  }

  get regionElement(): RegionElement | null {
    return this.sportElement?.regions[0] ?? null
  }

  get region(): Region | null {
    return this.regionElement?.region ?? null
  }

  get sport(): Sport | null {
    return this.sportElement?.sport ?? null
  }

  /**
   * A league whose total is zero may be in the tree, but it must not make containEvents true.
   */
  get leagueElements(): readonly LeagueElement[] {
    return this.regionElement?.leagues.filter(({ counters }) => counters.total > 0) ?? []
  }

  get containEvents(): boolean {
    return this.leagueElements.length > 0
  }

  /** This region could not be loaded. */
  get hasLoadFailed(): boolean {
    // The region asked for changes at once, the answered one only when its load ends. Comparing
    // them keeps an old failure from being shown for the next region.
    return this.state.hasFailed && this.state.answeredRegionId === this.regionId
  }

  /** The region of which the server has said that it has no events. A failed load says nothing of the kind. */
  get emptyRegionId(): string | null {
    return this.sportsList && !this.containEvents ? this.state.answeredRegionId : null
  }
}

class RegionMutations extends BaseModuleMutations<RegionState> {
  setPageIdentifier(identifier: SportlinePageIdentifier): void {
    this.state.pageIdentifier = Object.freeze({ ...identifier })
  }

  setConfigForRegionLoading(config: LoadRegionConfig): void {
    // A frozen copy, so a later change to the caller's object does not alter what syncState will
    // repeat.
    this.state.configForRegionLoading = Object.freeze({ ...config })
  }

  setBackgroundUpdateEnabled(flag: boolean): void {
    this.state.backgroundUpdateEnabled = flag
  }

  setIsLoaded(flag: boolean): void {
    this.state.isLoaded = flag
  }

  setShowLoadingIndicator(flag: boolean): void {
    this.state.showLoadingIndicator = flag
  }

  setHasFailed(flag: boolean): void {
    this.state.hasFailed = flag
  }

  /** Nothing for a region: it could not be loaded. */
  setRawSportEventsResponse(response: SportEventsResponse | null, regionId: string | null): void {
    this.state.answeredRegionId = regionId
    // Without a response, a null region gives null, as after clearRegion, and isReady is false. A
    // region such as '7' gives false, which isReady counts as an outcome.
    this.state.rawEventsResponse = response ?? (regionId === null ? null : false)
  }
}

class RegionActions extends BaseModuleActions<RegionState, RegionGetters, RegionMutations> {
  /**
   * `declare` creates no fields. $init assigns all three, so loading, clearing and waiting are
   * possible only after it.
   */
  declare private events: ReturnType<typeof usePriceList>
  declare private loadEnd: StoreConditionWatcher<boolean>
  declare private pageLeave: StoreConditionWatcher<string | undefined>

  override $init(store: RootStore): void {
    super.$init(store)
    useSportlineGlobalEvents().onInit()
    this.events = usePriceList({
      updateInterval: toRef(() => this.getters.$interval),
      // Goes through syncState, so a retry of the price list loads nothing while background
      // updates are off.
      refresh: () => this.syncState(true),
    })
    const { response, owner, hasFailed } = this.events
    // Synchronous, so that the state already has the new answer when loadRegion marks the load as
    // ended. Locked prices come this way too, as a new response for the same region.
    watch([response, owner], (answer) => this.mutations.setRawSportEventsResponse(...answer), { flush: 'sync' })
    watch(hasFailed, (flag) => this.mutations.setHasFailed(flag), { flush: 'sync' })
    this.loadEnd = new StoreConditionWatcher(() => this.getters.isLoaded, Boolean)
    // Met when the id goes away or changes from one region to another, as from '5' to '6'. Going
    // from no id to '5' is an arrival and does not count.
    this.pageLeave = new StoreConditionWatcher(
      () => this.state.pageIdentifier.regionId,
      (id, before) => !id || (Boolean(before) && before !== id),
    )
  }

  override async syncState(silent?: boolean): Promise<void> {
    if (this.state.backgroundUpdateEnabled) await this.loadRegion({ ...this.state.configForRegionLoading, silent })
  }

  /** Waits for the load that is under way, also while the answer of the region before is still held. */
  awaitStateIsLoaded(onMet?: () => void): Promise<boolean> {
    return this.loadEnd.then(onMet)
  }

  async awaitLeavePage(onMet?: () => void): Promise<void> {
    await this.pageLeave.then(onMet)
  }

  async loadRegion(config?: LoadRegionConfig): Promise<void> {
    const regionId = config?.id || this.getters.regionId
    // With no region given or remembered there is nothing to ask for, but the loading flags still
    // have to be settled.
    if (!regionId) return this.endLoad()

    // Must be false before the request starts, or awaitStateIsLoaded would be satisfied by the
    // answer of the region before.
    this.mutations.setIsLoaded(false)
    if (config) this.mutations.setConfigForRegionLoading({ ...config, id: regionId })
    // With '7' held and tagged, a refresh of '7' runs without the indicator. A switch to '8', or a
    // load of '7' with no tag held, turns it on.
    this.mutations.setShowLoadingIndicator(regionId !== this.state.answeredRegionId || !this.getters.vTag)

    const { cTag: ctag, defaultRestApiFlags: flags } = this.getters
    const request = { betlineType: BetlineType.All, ctag, regionId, hideClosed: true, flags, silent: config?.silent }
    try {
      // The owner ties the list to the region: another owner drops the requests under way, and a
      // tag is passed on only if the held list belongs to the same region.
      const isTaken = await this.events.load((vTag) => fetchBetlineList(request, vTag), { owner: regionId })
      // An answer that lost to a later load leaves the flags alone, because they now belong to
      // that load.
      if (isTaken) this.endLoad()
    } catch (error) {
      // A failure ends the load as well, so those who wait for it go on. The caller still gets the
      // error.
      this.endLoad()
      throw error
    }
  }

  clearRegion(): void {
    // Also drops requests under way, and the watchers set the answer and its region back to null.
    // Without the config, a later load that names no region asks for nothing.
    this.events.clear()
    this.mutations.setConfigForRegionLoading({})
    this.mutations.setShowLoadingIndicator(false)
  }

  /**
   * Switching on loads nothing by itself; it only lets the next syncState through. The favourites
   * get the same flag for this page.
   */
  setBackgroundUpdateEnabled(flag: boolean): void {
    this.mutations.setBackgroundUpdateEnabled(flag)
    useCustomerFavorites().setIsBackgroundIdsUpdateAvailable(BackgroundFavoritesSource.REGION, flag)
  }

  private endLoad(): void {
    // Goes off first, so that whoever waits for the end of the load finds no indicator left.
    this.mutations.setShowLoadingIndicator(false)
    this.mutations.setIsLoaded(true)
  }
}

const regionModule = createStoreModule(
  { state: RegionState, getters: RegionGetters, mutations: RegionMutations, actions: RegionActions },
  'sport-events-region',
)

export type SportEventsRegionContext = ContextOf<typeof regionModule>

export function useSportEventsRegionModule(): SportEventsRegionContext {
  return useStoreModule(() => regionModule)
}
