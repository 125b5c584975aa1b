import { useRootStore } from '@/core/app/stores/root'
import { convertToBaseError } from '@/core/errors'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { DateTimeRange } from '../records/types'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { getBetlineApi } from '../wire/betlineApi'
import { BetlineFlag, BetlineType } from '../wire/enums'
import type {
  EventsOrChangesResponse,
  GetCountersResponse,
  GetEventsChangesResponse,
  GetEventsResponse,
  GetSportsResponse,
  SportEventResponse,
} from '../wire/types'
import { createApiPendingList } from './pendingList'
import {
  changesFirst,
  fetchBetlineEvent,
  fetchBetlineEvents,
  fetchBetlineEventsChanges,
  fetchBetlineList,
  fetchBetlineRelatedEvents,
} from './requests'

type Id = string | number

interface Load {
  silent?: boolean | undefined
}

interface ListLoad extends Load {
  /** The tag of the list that the caller holds. */
  vTag?: string | undefined
}

interface SegmentLoad extends ListLoad {
  sportFamily?: string | undefined
  regionId?: Id | undefined
}

interface SportsLoad extends Load {
  dateTime?: DateTimeRange | undefined
  betlines?: readonly BetlineType[] | undefined
}

/** The server's way to say that an event has left the line. */
export function isMissingEventError(caught: unknown): boolean {
  return convertToBaseError(caught).code.equals('MISSING')
}

/** Read for each call: the tag and the flags change while the application runs. */
function commonParameters(silent: boolean | undefined) {
  return {
    ctag: useRootStore().cTag,
    hideClosed: true,
    flags: [...useSportlineSettingsStore().defaultRestApiFlags],
    silent,
  }
}

/** The stores' way to the line: it fills in what every call needs, and lets callers share requests under way. */
export class SportlineApiService {
  private readonly sports = createApiPendingList<GetSportsResponse>()
  private leagues = createApiPendingList<EventsOrChangesResponse>()
  private readonly counters = createApiPendingList<GetCountersResponse>()
  private zeroMarginChanges = createApiPendingList<GetEventsChangesResponse>()
  private zeroMarginEvents = createApiPendingList<GetEventsResponse>()

  /** For a store whose prices have expired or are overdue: its next load must not join a request that was sent before. */
  separatePriceRequests(): void {
    this.leagues = createApiPendingList()
    this.zeroMarginChanges = createApiPendingList()
    this.zeroMarginEvents = createApiPendingList()
  }

  loadFullSportsList({ silent }: Load = {}): Promise<GetSportsResponse> {
    return this.loadSportsList({ silent })
  }

  loadSportsList({ dateTime, betlines, silent }: SportsLoad = {}): Promise<GetSportsResponse> {
    return this.sports.joinOrStart({ filter: dateTime, betlines }, () =>
      getBetlineApi().getSports({
        ctag: useRootStore().cTag,
        flags: [...useSportlineSettingsStore().sportsRestApiFlags],
        from: dateTime?.from,
        to: dateTime?.to,
        betlines,
        silent,
      }),
    )
  }

  /** Answers in the events form, also to a tag. */
  loadRelatedEvents({ eventId, vTag, silent }: ListLoad & { eventId: Id }): Promise<GetEventsResponse> {
    const load = (vtag?: string) =>
      fetchBetlineRelatedEvents({ ...commonParameters(silent), betline: BetlineType.All, eventId, vtag })
    return changesFirst(vTag, load, load)
  }

  loadLiveEvents({ vTag, sportFamily, regionId, silent }: SegmentLoad = {}): Promise<EventsOrChangesResponse> {
    return fetchBetlineList({ ...commonParameters(silent), betlineType: BetlineType.Live, sportFamily, regionId }, vTag)
  }

  loadComingEvents(load: SegmentLoad & { filters: Pick<DateTimeRange, 'to'> }): Promise<EventsOrChangesResponse> {
    const { filters, vTag, sportFamily, regionId, silent } = load
    const request = { ...commonParameters(silent), betlineType: BetlineType.Prematch, sportFamily, regionId }
    return fetchBetlineList({ ...request, to: filters.to }, vTag)
  }

  /** Null while zero margin is switched off. */
  async loadZeroMarginEvents({ vTag, silent }: ListLoad = {}): Promise<EventsOrChangesResponse | null> {
    if (!useSportlineSettingsStore().isZeroMarginEnabled) return null
    const request = { ...commonParameters(silent), betlineType: BetlineType.All, zeroMarginMarkets: true }
    // The changes are the complete list, so callers with different tags can share them.
    return changesFirst(
      vTag,
      (vtag) => this.zeroMarginChanges.joinOrStart({}, () => fetchBetlineEventsChanges({ ...request, vtag })),
      () => this.zeroMarginEvents.joinOrStart({}, () => fetchBetlineEvents(request)),
    )
  }

  loadCounters({ silent }: Load = {}): Promise<GetCountersResponse> {
    const zeroMarginMarkets = useSportlineSettingsStore().isZeroMarginEnabled
    const request = { ...commonParameters(silent), betlineType: BetlineType.All, zeroMarginMarkets }
    return this.counters.joinOrStart({}, () => getBetlineApi().getCounters(request))
  }

  loadLeagueEvents({ leagueId, vTag, silent }: ListLoad & { leagueId: Id }): Promise<EventsOrChangesResponse> {
    const request = { ...commonParameters(silent), betlineType: BetlineType.All, leagueId }
    return this.leagues.joinOrStart({ leagueId, vTag }, () => fetchBetlineList(request, vTag))
  }

  /** Null when the server knows no such event. */
  async getEventDetails({ id, silent }: Load & { id: Id }): Promise<SportEventResponse | null> {
    const { ctag, flags } = commonParameters(silent)
    const request = { ctag, silent, betline: BetlineType.All, eventId: id }
    try {
      return await fetchBetlineEvent({ ...request, flags: [BetlineFlag.WithSportMarketGroups, ...flags] })
    } catch (error) {
      if (isMissingEventError(error)) return null
      throw error
    }
  }
}

// Kept by Pinia, so that the requests under way end with the application, and with each test.
const useServiceStore = defineStore('sportline-api-service', () => ({ service: shallowRef(new SportlineApiService()) }))

export function getSportlineApiService(): SportlineApiService {
  return useServiceStore().service
}
