/*
 * Exchanges the events of one sport or region in a held answer for freshly loaded ones, at the
 * place where the old ones began. The filters split the held events into those that belong and the
 * rest, and the replace methods put the fresh events between the two halves of the rest. Both
 * forms of answer are first brought to the events form. The held list is not changed; a merge
 * gives a new frozen answer.
 */
import { isSportFamilyEquals } from '../records/comparisons'
import type { EventsOrChangesResponse, SportEventResponse, SportEventsResponse } from '../wire/types'
import { SportlineResponseMappings, type ResolvedEventResponse } from './SportlineResponseMappings'

export interface SplitEvents {
  /** The events of the sport or region. */
  events: SportEventResponse[]
  /**
   * Keeps the held order. Everything before firstIndex is in here, so that index fits this list as
   * well.
   */
  otherEvents: SportEventResponse[]
  /** Where the first of `events` stood. */
  firstIndex: number | undefined
}

type Answer = EventsOrChangesResponse | null | undefined

/**
 * Carries over just enabled and vtag, and counts the total from the list given.
 */
function eventsForm({ enabled, vtag }: EventsOrChangesResponse, events: readonly SportEventResponse[]) {
  return Object.freeze({ enabled, vtag, events, totalCount: events.length })
}

/** Puts a reloaded sport or region into the answer that a store holds, which must be a normalised one. */
export class SportEventsResponseMerger {
  constructor(private readonly held?: SportEventsResponse | null) {}

  static unknownResponseToSportEventsResponse(answer: EventsOrChangesResponse): SportEventsResponse {
    // Copied before freezing, so the caller's own object stays open to change. The freeze is
    // shallow: events and their records are not frozen by it.
    return 'events' in answer ? Object.freeze({ ...answer }) : eventsForm(answer, answer.data)
  }

  filterEventsBySport(sportFamily: string): SplitEvents {
    return this.split(({ sportResponse }) => isSportFamilyEquals(sportResponse.family, sportFamily))
  }

  filterEventsByRegion(regionId: number): SplitEvents {
    return this.split(({ regionResponse }) => regionResponse.id === regionId)
  }

  replaceSportByResponse(answer: Answer, sportFamily: string): SportEventsResponse | null {
    return this.replace(answer, this.filterEventsBySport(sportFamily))
  }

  replaceRegionByResponse(answer: Answer, regionId: number): SportEventsResponse | null {
    return this.replace(answer, this.filterEventsByRegion(regionId))
  }

  private split(belongs: (event: ResolvedEventResponse) => boolean): SplitEvents {
    // New for each split, because records must be met in the order of this walk: the full league
    // before a bare reference to it.
    const mappings = new SportlineResponseMappings()
    const split: SplitEvents = { events: [], otherEvents: [], firstIndex: undefined }
    for (const [index, event] of (this.held?.events ?? []).entries()) {
      if (belongs(mappings.resolve(event))) {
        split.firstIndex ??= index
        split.events.push(event)
      } else split.otherEvents.push(event)
    }
    return split
  }

  /**
   * If the held answer had nothing of the sport or region, firstIndex falls back to 0 and the
   * fresh events go to the front.
   */
  private replace(answer: Answer, { otherEvents, firstIndex = 0 }: SplitEvents): SportEventsResponse | null {
    // Without a new answer the held object itself comes back, not a copy.
    if (!answer) return this.held ? Object.freeze(this.held) : null
    const fresh = SportEventsResponseMerger.unknownResponseToSportEventsResponse(answer)
    if (!this.held) return fresh
    // Held A1, B1, A2, B2 with B replaced by B3: firstIndex is 1 and the rest is A1, A2, so the
    // result is A1, B3, A2. Scattered events end up together.
    return eventsForm(fresh, [...otherEvents.slice(0, firstIndex), ...fresh.events, ...otherEvents.slice(firstIndex)])
  }
}
