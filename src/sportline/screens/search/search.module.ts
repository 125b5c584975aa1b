/*
 * Holds the state of the event search and runs it: typed text comes in, its normalized form goes
 * to `findEvents`, and the found lists or a failure are stored. A new search first empties the old
 * results and withdraws the requests under way. An answer is stored only if its request is still
 * the latest, so slow answers cannot overwrite newer ones.
 */
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RequestOrder } from '@/core/async'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { findEvents, type SearchSportEvent } from './findEvents'
import { normalizeQuery } from './searchQuery'

/** How a query came about, for analytics. */
export enum SearchType {
  POPULAR = 'POPULAR',
  MANUAL = 'MANUAL',
}

class SearchState extends BaseModuleState {
  /** As typed. It follows the field only after a pause in typing. */
  searchText = ''
  /**
   * Null at the start and again after `clearSearch`; analytics gets it as it stands.
   */
  searchType: SearchType | null = null
  isPendingResponse = false
  /** The last search got no answer. */
  hasFailed = false
  liveSearchResult: readonly SearchSportEvent[] = []
  prematchSearchResult: readonly SearchSportEvent[] = []
}

class SearchGetters extends BaseModuleGetters<SearchState> {
  get popularSearchQueries(): readonly string[] {
    return useSiteConfigStore().popularSearchQueries
  }

  get normalizedQuery(): string {
    return normalizeQuery(this.state.searchText)
  }

  get isSearchQueryLongEnough(): boolean {
    // Counts the text as typed, whereas `searchSportEvents` counts the normalized query. With a
    // minimum of 3, "ab!" is long enough here, yet its query "ab" is not sent.
    return this.state.searchText.length >= useSiteConfigStore().searchMinCharsSize
  }

  get hasResults(): boolean {
    return this.state.liveSearchResult.length > 0 || this.state.prematchSearchResult.length > 0
  }
}

class SearchMutations extends BaseModuleMutations<SearchState> {
  setSearchText(text: string): void {
    this.state.searchText = text
  }

  setSearchType(type: SearchType | null): void {
    this.state.searchType = type
  }

  setLiveSearchResults(events: readonly SearchSportEvent[]): void {
    // Freezes the given array itself, so the caller can't add to it later. Vue makes no proxy for
    // a frozen array.
    this.state.liveSearchResult = Object.freeze(events)
  }

  setPrematchSearchResults(events: readonly SearchSportEvent[]): void {
    this.state.prematchSearchResult = Object.freeze(events)
  }

  setIsPendingResponse(isPending: boolean): void {
    this.state.isPendingResponse = isPending
  }

  setHasFailed(hasFailed: boolean): void {
    this.state.hasFailed = hasFailed
  }
}

class SearchActions extends BaseModuleActions<SearchState, SearchGetters, SearchMutations> {
  private readonly searches = new RequestOrder()

  async onSearchInput(text = ''): Promise<void> {
    this.mutations.setSearchText(text)
    await this.searchSportEvents()
  }

  async searchSportEvents(): Promise<void> {
    const query = this.getters.normalizedQuery
    // Comes before the length check, so that a query cut too short does not leave the results of
    // the longer one behind.
    this.dropResults()
    // The check for an empty query holds even if the configured minimum is 0.
    if (query === '' || query.length < useSiteConfigStore().searchMinCharsSize) return
    this.mutations.setIsPendingResponse(true)
    await this.getSearchResult(query)
  }

  async getSearchResult(query: string): Promise<void> {
    // Taken before the wait: a later search or a drop then turns this `isLatest` false.
    const isLatest = this.searches.supersede()
    const results = await findEvents(query)
    // An outdated answer leaves the pending flag alone too, as it may already belong to a newer
    // search.
    if (!isLatest()) return
    // Only null is a failure. Two empty lists are a proper answer that found nothing.
    this.mutations.setHasFailed(!results)
    this.mutations.setLiveSearchResults(results?.live ?? [])
    this.mutations.setPrematchSearchResults(results?.prematch ?? [])
    this.mutations.setIsPendingResponse(false)
  }

  yandexMetrikaSearchEvents(clicks: boolean): void {
    const { searchText, searchType } = this.state
    // Empty text is reported under the key "null", so a search that was never used gives `{ null:
    // null }`.
    useAnalytics().push(MetrikaGoal.Z_SEARCH, {
      searchDetails: { results: this.getters.hasResults, clicks, keyWord: { [searchText || 'null']: searchType } },
    })
  }

  clearSearch(): void {
    this.mutations.setSearchText('')
    this.mutations.setSearchType(null)
    this.dropResults()
  }

  /** Also those that are still on their way. */
  private dropResults(): void {
    this.searches.dropAll()
    this.mutations.setLiveSearchResults([])
    this.mutations.setPrematchSearchResults([])
    // Needed here, because a dropped request returns before it would reset the flag itself.
    this.mutations.setIsPendingResponse(false)
    this.mutations.setHasFailed(false)
  }
}

const searchModule = createStoreModule(
  { state: SearchState, getters: SearchGetters, mutations: SearchMutations, actions: SearchActions },
  'search',
)

export type SearchModuleContext = ContextOf<typeof searchModule>

export function useSearchModule(): SearchModuleContext {
  return useStoreModule(() => searchModule)
}
