import { logger } from '@/core/logging'
import {
  getBetlineApi,
  type GetChangesRequest,
  type GetEventRequest,
  type GetEventsRequest,
  type GetRelatedEventsRequest,
} from '../wire/betlineApi'
import { filterCorruptedEventsInSteps, reportCorruptedEvents } from '../wire/corruptedEvents'
import { assertGetEventsChangesResponse, assertGetEventsResponse } from '../wire/frames'
import type {
  EventsOrChangesResponse,
  GetEventsChangesResponse,
  GetEventsResponse,
  SportEventResponse,
} from '../wire/types'

// A request that fails rejects. An answer that cannot be read is logged and counts as an empty list without a tag.

async function readEvents(answer: unknown, callName: string): Promise<GetEventsResponse> {
  try {
    assertGetEventsResponse(answer)
    const events = await filterCorruptedEventsInSteps(answer.events, reportCorruptedEvents)
    return { ...answer, events, totalCount: events.length }
  } catch (error) {
    logger.error(`apiClient ${callName} response corrupted`, error)
    return { totalCount: 0, events: [] }
  }
}

export function fetchBetlineEvent(request: GetEventRequest): Promise<SportEventResponse> {
  return getBetlineApi().getEvent(request)
}

export async function fetchBetlineEvents(request: GetEventsRequest): Promise<GetEventsResponse> {
  return readEvents(await getBetlineApi().getEvents(request), 'getEvents')
}

export async function fetchBetlineRelatedEvents(request: GetRelatedEventsRequest): Promise<GetEventsResponse> {
  return readEvents(await getBetlineApi().getRelatedEvents(request), 'getRelatedEvents')
}

export async function fetchBetlineEventsChanges(request: GetChangesRequest): Promise<GetEventsChangesResponse> {
  const answer = await getBetlineApi().getChanges(request)
  try {
    assertGetEventsChangesResponse(answer)
    const data = await filterCorruptedEventsInSteps(answer.data, reportCorruptedEvents)
    return { ...answer, data, totalCount: data.length }
  } catch (error) {
    logger.error('apiClient getEventsChanges response corrupted', error)
    return { totalCount: 0, data: [] }
  }
}

/** When the server no longer knows the tag, the full call follows within the same load: the list never goes blank. */
export async function changesFirst<Changes extends { vtag?: string | undefined }, Full>(
  vTag: string | undefined,
  loadChanges: (vtag: string) => Promise<Changes>,
  loadFull: () => Promise<Full>,
): Promise<Changes | Full> {
  const changes = vTag ? await loadChanges(vTag) : undefined
  return changes && changes.vtag !== 'invalid' ? changes : loadFull()
}

/** Any list of events, by the tag of the one that is held where there is one. */
export function fetchBetlineList(request: GetEventsRequest, vTag?: string): Promise<EventsOrChangesResponse> {
  return changesFirst(
    vTag,
    (vtag) => fetchBetlineEventsChanges({ ...request, vtag }),
    () => fetchBetlineEvents(request),
  )
}
