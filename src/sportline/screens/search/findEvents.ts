/*
 * Asks the betline API for a query and turns the raw answer into two flat lists, live and
 * prematch. The answer passes an array check, then a filter for corrupted events, then a parser
 * whose hook for a single event adds one item to one of the lists. A request that fails gives
 * null, while an unreadable answer gives empty lists, so a caller can tell the two apart.
 */
import { isArray } from '@/core/guards'
import { logger } from '@/core/logging'
import {
  BetlineType,
  filterCorruptedEvents,
  getBetlineApi,
  reportCorruptedEvents,
  SportEventNavigationParametersBuilder,
  SportEventsResponseParser,
  toHeldResponse,
  useCustomerStreamEventsStore,
  useSportlineSettingsStore,
  type ResolvedEventResponse,
  type SportEventNavigationParameters,
} from '@/sportline/data'

export interface SearchSportEvent {
  id: string
  name: string
  kickoff: number
  regionName: string
  leagueName: string
  sportName: string
  liveScore?: string | undefined
  liveProgress?: string | undefined
  navigationParameters: SportEventNavigationParameters
  streamAvailable: boolean
}

export interface SearchResults {
  live: SearchSportEvent[]
  prematch: SearchSportEvent[]
}

/**
 * A function and not a constant, because the builder pushes into the arrays it gets.
 */
const noResults = (): SearchResults => ({ live: [], prematch: [] })

class SearchResultsBuilder extends SportEventsResponseParser<SearchResults> {
  protected result = noResults()

  protected processEventResponse(resolved: ResolvedEventResponse): void {
    const { sportEventResponse: event, leagueResponse, regionResponse, sportResponse } = resolved
    const id = String(event.id)
    // Whatever is not live lands in prematch, so no betline value leaves an event out.
    this.result[event.betline === BetlineType.Live ? 'live' : 'prematch'].push({
      id,
      name: event.name,
      kickoff: event.kickoff,
      regionName: regionResponse.name,
      leagueName: leagueResponse.name,
      sportName: sportResponse.name,
      liveScore: event.liveStatus?.score,
      liveProgress: event.liveStatus?.progress,
      navigationParameters: new SportEventNavigationParametersBuilder({
        ...this.buildSportOptions,
        ...resolved,
      }).build(),
      streamAvailable: useCustomerStreamEventsStore().isStreamAvailable({ id }),
    })
  }
}

/** A malformed event or league costs only itself. */
function readResults(answer: unknown): SearchResults {
  if (!isArray(answer)) {
    logger.error('searchEvents response assertion failed')
    return noResults()
  }
  try {
    const events = filterCorruptedEvents(answer, reportCorruptedEvents)
    // Counted after the filter, so the total agrees with the events that are passed on.
    const response = toHeldResponse({ events, totalCount: events.length })
    return new SearchResultsBuilder(response, useSportlineSettingsStore().parseSportlineSettings).parseResponse()
  } catch (error) {
    logger.error('apiClient getEvents response corrupted', error)
    return noResults()
  }
}

/** Never fails. Null when no answer has come; one that cannot be read counts as nothing found. */
export function findEvents(query: string): Promise<SearchResults | null> {
  const flags = useSportlineSettingsStore().searchRestApiFlags
  // The second argument of `then` sees only a failed request; `readResults` catches its own
  // parsing errors.
  return getBetlineApi()
    .searchEvents({ query, flags })
    .then(readResults, () => null)
}
