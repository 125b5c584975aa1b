/*
 * Derives new answers from given ones: with references filled in, cut to limits, filtered by type,
 * without the events of another answer, or joined. Normalising and slicing share resolveEvents,
 * which walks the events in order and skips those that cannot be resolved. Normalising comes first
 * in the chain, and toHeldResponse does it right after bringing the answer to the events form.
 * Where events are taken out, withEvents sets the total to match the list.
 */
import { toError, type AppErrorOptions } from '@/core/errors'
import { logger } from '@/core/logging'
import { SportlineType } from '../records/enums'
import { SportlineError } from '../records/SportlineParseError'
import { BetlineType } from '../wire/enums'
import { isNewFault } from '../wire/reportedFaults'
import type { EventsOrChangesResponse, LeagueResponse, SportEventResponse, SportEventsResponse } from '../wire/types'
import { SportEventsResponseMerger } from './SportEventsResponseMerger'
import { SportlineResponseMappings, type ResolvedEventResponse } from './SportlineResponseMappings'

type Answer = SportEventsResponse | null | undefined
/** Absent, null and 0 do not limit. */
type Limit = number | null | undefined

/**
 * The region limits hold across the whole answer, not within each sport: regions set to 3 means
 * three regions in total.
 */
export interface SliceLimits {
  sports?: Limit
  eventsInSport?: Limit
  regions?: Limit
  eventsInRegion?: Limit
}

interface EventError {
  event: SportEventResponse
  originalError: Error
}

export class SportEventsSliceError extends SportlineError {
  override name = 'SportEventsSliceError'

  constructor(options: AppErrorOptions & { payload: { eventsErrors: readonly EventError[]; limits: SliceLimits } }) {
    // The options come after silent, so a caller can set it to false.
    super('Unexpected slice response error', { silent: true, ...options })
  }
}

/**
 * Responses carry a betline and not a SportlineType, so this lets them be filtered before any
 * record is built.
 */
const betlineOfType = {
  [SportlineType.Live]: BetlineType.Live,
  [SportlineType.Prematch]: BetlineType.Prematch,
  [SportlineType.Outright]: BetlineType.Outright,
}

/**
 * The total becomes the number of events in hand, even if the answer stated a larger one.
 */
function withEvents(answer: SportEventsResponse, events: readonly SportEventResponse[]): SportEventsResponse {
  return { ...answer, events, totalCount: events.length }
}

/** Leaves out the events whose references lead nowhere; `errors` has those that were not reported before. */
function resolveEvents(events: readonly SportEventResponse[]) {
  // Shared by the whole loop, so a league given in full at one event serves the later ones that
  // only refer to it.
  const mappings = new SportlineResponseMappings()
  const resolved: ResolvedEventResponse[] = []
  const errors: EventError[] = []
  for (const event of events) {
    try {
      resolved.push(mappings.resolve(event))
    } catch (error) {
      if (isNewFault('reference', event.id)) errors.push({ event, originalError: toError(error) })
    }
  }
  return { resolved, errors }
}

function normalize(answer: SportEventsResponse): SportEventsResponse {
  const { resolved, errors } = resolveEvents(answer.events)
  for (const { originalError } of errors) logger.error(originalError)
  // Keyed by object, which works because the mappings return the same league object for the same
  // id. Three events of one league thus share one filled copy instead of getting three.
  const leagues = new Map<LeagueResponse, LeagueResponse>()
  const events = resolved.map(({ sportEventResponse, leagueResponse, regionResponse, sportResponse }) => {
    const league = leagues.get(leagueResponse) ?? { ...leagueResponse, region: regionResponse, sport: sportResponse }
    leagues.set(leagueResponse, league)
    return { ...sportEventResponse, league }
  })
  return withEvents(answer, events)
}

/** Counts the events of each sport or region, and knows when there is no room for another. */
function createQuota(mostGroups: Limit, mostEvents: Limit) {
  const counts = new Map<number, number>()
  return {
    hasRoomFor(id: number): boolean {
      const count = counts.get(id)
      // A new id needs a free group, a known one needs room among its events. With mostGroups 2
      // and ids 1 and 2 counted, id 3 is refused while id 1 may go on up to mostEvents. A limit of
      // 0 is falsy and lets everything through.
      return count === undefined ? !mostGroups || counts.size < mostGroups : !mostEvents || count < mostEvents
    },
    count: (id: number) => void counts.set(id, (counts.get(id) ?? 0) + 1),
  }
}

/** Whatever takes events out wants a normalised answer: it could take out the one that carries a league in full. */
export class SportEventsResponseUtils {
  /** Afterwards every event carries its league, region and sport in full. */
  static normalizeDuplicatesResponse(answer: Answer): SportEventsResponse | null {
    return answer ? normalize(answer) : null
  }

  static sliceEvents(answer: SportEventsResponse, limits: SliceLimits): SportEventsResponse {
    const { resolved, errors } = resolveEvents(answer.events)
    if (errors.length > 0) logger.error(new SportEventsSliceError({ payload: { eventsErrors: errors, limits } }))

    // One quota for sports and one for regions, both fed by the same events.
    const sports = createQuota(limits.sports, limits.eventsInSport)
    const regions = createQuota(limits.regions, limits.eventsInRegion)
    const events: SportEventResponse[] = []
    for (const { sportEventResponse, sportResponse, regionResponse } of resolved) {
      // Both quotas are asked before either counts, so an event refused for its region uses up no
      // room in its sport. The loop goes on after a refusal, as a later event may belong to a
      // group that still has room.
      if (!sports.hasRoomFor(sportResponse.id) || !regions.hasRoomFor(regionResponse.id)) continue
      sports.count(sportResponse.id)
      regions.count(regionResponse.id)
      events.push(sportEventResponse)
    }
    return withEvents(answer, events)
  }

  static filterEventsResponseByTypes(
    answer: SportEventsResponse,
    types: readonly SportlineType[],
  ): SportEventsResponse {
    // An empty list of types keeps no events.
    const betlines = new Set(types.map((type) => betlineOfType[type]))
    return withEvents(
      answer,
      answer.events.filter(({ betline }) => betlines.has(betline)),
    )
  }

  static excludeResponses(answer: Answer, other: Answer): SportEventsResponse | null {
    // With nothing to exclude, the given answer itself is returned, not a copy.
    if (!answer || !other) return answer ?? null
    const excluded = new Set(other.events.map(({ id }) => id))
    return withEvents(
      answer,
      answer.events.filter(({ id }) => !excluded.has(id)),
    )
  }

  /**
   * Events are joined in the given order and duplicates stay. The result is enabled only if every
   * answer present is, and the last vtag that is not empty wins. The totals stated by the answers
   * are added, not the lengths of their lists.
   */
  static concatResponses(answers: readonly Answer[]): SportEventsResponse {
    let joined: SportEventsResponse = { enabled: true, vtag: '', events: [], totalCount: 0 }
    for (const answer of answers) {
      if (!answer) continue
      joined = {
        enabled: joined.enabled && answer.enabled,
        vtag: answer.vtag || joined.vtag,
        events: [...joined.events, ...answer.events],
        totalCount: joined.totalCount + answer.totalCount,
      }
    }
    return joined
  }

  static isSomeIdsInList(
    answer: Answer,
    { eventsIds, leaguesIds }: Partial<Record<'eventsIds' | 'leaguesIds', readonly string[] | null | undefined>>,
  ): boolean {
    // Ids arrive as strings and are numbers in the response, hence the conversion. A match in
    // either list is enough, and an absent list matches nothing.
    return (answer?.events ?? []).some(
      ({ id, league }) => eventsIds?.includes(String(id)) || leaguesIds?.includes(String(league.id)),
    )
  }
}

/** An answer as a store keeps it and hands it to the line cache: in the events form, normalised and frozen. */
export function toHeldResponse(answer: EventsOrChangesResponse): SportEventsResponse {
  // The normalised answer is a new object, so freezing it leaves the given one as it was.
  return Object.freeze(normalize(SportEventsResponseMerger.unknownResponseToSportEventsResponse(answer)))
}
