import { logger } from '@/core/logging'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import { getBetlineApi, type HeadlineMatchesChangesRequest, type HeadlineMatchesRequest } from '../wire/betlineApi'
import {
  filterCorruptedEventsChangesResponse,
  filterCorruptedEventsResponse,
  reportCorruptedEvents,
} from '../wire/corruptedEvents'
import { assertGetHeadlineChangesEventsResponse, assertGetHeadlineEventsResponse } from '../wire/frames'
import type { GetHeadlineChangesEventsResponse, GetHeadlineEventsResponse, SportEventsResponse } from '../wire/types'

export type HeadlineAnswer = GetHeadlineEventsResponse | GetHeadlineChangesEventsResponse

/** The totals count the whole line, not the selection. */
export interface SplitHeadline {
  live: SportEventsResponse
  prematch: SportEventsResponse
  liveTotal: number
  prematchTotal: number
}

export interface MergedHeadline {
  events: SportEventsResponse
  total: number
}

type Lists<List> = Partial<Record<'events' | 'live' | 'prematch', List | null | undefined>>

function mapLists<From, To>({ events, live, prematch }: Lists<From>, map: (list: From) => To) {
  const mapIfPresent = (list: From | null | undefined) => (list ? map(list) : undefined)
  return { events: mapIfPresent(events), live: mapIfPresent(live), prematch: mapIfPresent(prematch) }
}

// A request that fails rejects. An answer that cannot be read is logged and counts as an empty list without a tag.

export async function loadHeadlineMatches(request: HeadlineMatchesRequest): Promise<GetHeadlineEventsResponse> {
  const answer = await getBetlineApi().headlineMatches(request)
  try {
    assertGetHeadlineEventsResponse(answer)
    return { ...answer, ...mapLists(answer, (list) => filterCorruptedEventsResponse(list, reportCorruptedEvents)) }
  } catch (error) {
    logger.error('apiClient getHeadlineMatches response corrupted', error)
    return { total: 0, events: { totalCount: 0, events: [] } }
  }
}

export async function loadHeadlineMatchesChanges(
  request: HeadlineMatchesChangesRequest,
): Promise<GetHeadlineChangesEventsResponse> {
  const answer = await getBetlineApi().headlineMatchesChanges(request)
  try {
    assertGetHeadlineChangesEventsResponse(answer)
    const lists = mapLists(answer, (list) => filterCorruptedEventsChangesResponse(list, reportCorruptedEvents))
    return { ...answer, ...lists }
  } catch (error) {
    logger.error('apiClient getHeadlineMatchesChanges response corrupted', error)
    return { total: 0, events: { totalCount: 0, data: [] } }
  }
}

/** The server no longer knows a tag that it was sent. */
export function hasInvalidTag({ events, live, prematch }: HeadlineAnswer): boolean {
  return (events ? [events] : [live, prematch]).some((list) => list?.vtag === 'invalid')
}

/** An answer of either call as the module keeps it: in one of its two forms, frozen. */
export function normalizeHeadlineResponse(answer: HeadlineAnswer | null): {
  split: SplitHeadline | null
  merged: MergedHeadline | null
} {
  if (!answer) return { split: null, merged: null }
  const { events, live, prematch } = answer
  if (events) {
    const held = toHeldResponse(events)
    // The page shows no prices when the total is 0, and a total that is missing says nothing against them.
    return { split: null, merged: Object.freeze({ events: held, total: answer.total ?? held.events.length }) }
  }
  if (!live || !prematch) throw new Error('Unexpected headline response')

  const totals = { liveTotal: answer.liveTotal ?? 0, prematchTotal: answer.prematchTotal ?? 0 }
  const split = Object.freeze({ live: toHeldResponse(live), prematch: toHeldResponse(prematch), ...totals })
  return { split, merged: null }
}
