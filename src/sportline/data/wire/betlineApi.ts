/*
 * Sends the requests for events, changes, counters, sports, searches and headline matches to the
 * betting line's REST endpoints. Each call picks its parameters from a typed request and hands
 * them to `get`, which turns them into query values and passes the request to the REST client. The
 * calls for lists of events share one mapping of parameters. A single event, the counters and the
 * sports are checked here before they are given out. Nothing is kept between calls.
 */
import { getBaseRestClient, type RestRequestOptions } from '@/api/client'
import { isArray } from '@/core/guards'
import { reportCorruptedEvents, withoutCorruptedMarkets } from './corruptedEvents'
import { filterCorruptedSports, isSportsFrame } from './corruptedSports'
import type { BetlineEventsOrder, BetlineFlag, BetlineType } from './enums'
import { isCountersResponse, isSportEventResponse } from './guards'
import type { GetCountersResponse, GetSportsResponse, SportEventResponse } from './types'

type Id = string | number

/** Each member may also be given as `undefined`, and is then left out of the URL. */
type Optional<Members> = { [Name in keyof Members]?: Members[Name] | undefined }

/** `ctag` is the content tag of the root store. */
type Common = Optional<{ ctag: string; flags: readonly BetlineFlag[]; silent: boolean }>
/** Milliseconds since the epoch or, where the settings ask for relative time, minutes from now. */
type KickoffWindow = Optional<{ from: number; to: number }>
type ListOptions = Optional<{ curLang: string; hideClosed: boolean }>

export type GetEventRequest = Common & { betline: BetlineType; eventId: Id }
export type GetRelatedEventsRequest = GetEventRequest & Optional<{ vtag: string; hideClosed: boolean }>
export type GetEventsRequest = Common &
  KickoffWindow &
  ListOptions & { betlineType: BetlineType } & Optional<{
    regionId: Id
    leagueId: Id
    sportId: Id
    sportFamily: string
    limit: number
    favorite: boolean
    favoriteLeagues: boolean
    /** The customer's login, "-" and the time. */
    login: string
    zeroMarginMarkets: boolean
    order: BetlineEventsOrder
    readBody: RestRequestOptions<unknown>['readBody']
  }>
/**
 * `vtag` is required here, while a plain request for events has none.
 */
export type GetChangesRequest = GetEventsRequest & { vtag: string }
export type GetSportsRequest = Common & KickoffWindow & Optional<{ curLang: string; betlines: readonly BetlineType[] }>
/**
 * There is no `silent` to choose, because a search is always sent silently.
 */
export type SearchEventsRequest = { query: string } & Optional<{ curLang: string; flags: readonly BetlineFlag[] }>
export type HeadlineMatchesRequest = Common & ListOptions & Optional<{ merged: boolean }>
export type HeadlineMatchesChangesRequest = Common &
  ListOptions &
  Optional<{ inplayHeadlineVtag: string; prematchHeadlineVtag: string; allVtag: string }>

/** The REST client leaves out `undefined`, but would send null as a text. */
function toParameter(value: unknown): unknown {
  // Lists become one text with commas, `['a', 'b']` giving `a,b`. An empty list joins to an empty
  // text and is left out. Outside lists only null and `undefined` are dropped, so `false` and 0
  // are still sent.
  return isArray(value) ? value.join() || undefined : (value ?? undefined)
}

/**
 * Without a `guard` the answer is passed on unchecked, which is why `Answer` is `unknown` by
 * default. `cors` is put last, so no parameter can replace it.
 */
function get<Answer = unknown>(
  id: string,
  path: string,
  parameters: Record<string, unknown>,
  options: Pick<RestRequestOptions<Answer>, 'silent' | 'guard' | 'readBody'>,
): Promise<Answer> {
  const query = Object.fromEntries(Object.entries(parameters).map(([name, value]) => [name, toParameter(value)]))
  return getBaseRestClient().request({
    ...options,
    id: `sport/${id}`,
    endpoint: `/betline/${path}`,
    query: { ...query, cors: 1 },
  })
}

/**
 * Translates the names of the request into those of the query, such as `regionId` into
 * `region_id`. `vtag` is a separate argument, so only `getChanges` sends it. `betlineType`,
 * `silent` and `readBody` are left out because they steer the request and are no part of the
 * query. A new filter has to be added here, or it is silently not sent.
 */
function listParameters(request: GetEventsRequest, vtag?: string): Record<string, unknown> {
  return {
    ctag: request.ctag,
    vtag,
    curLang: request.curLang,
    from: request.from,
    to: request.to,
    region_id: request.regionId,
    league_id: request.leagueId,
    sport_id: request.sportId,
    family: request.sportFamily,
    limit: request.limit,
    hideClosed: request.hideClosed,
    flags: request.flags,
    favorite: request.favorite,
    favoriteLeagues: request.favoriteLeagues,
    login: request.login,
    zeroMarginMarkets: request.zeroMarginMarkets,
    order: request.order,
  }
}

/** The calls that give `unknown` leave the checks to their callers, so that one malformed event costs only itself. */
const betlineApi = {
  // Gives the event without its malformed markets. With one bad market out of three, the guard
  // accepts the remaining two, the caller gets a copy with those two, and the answer as received
  // is reported.
  async getEvent({ betline, ctag, eventId, flags, silent }: GetEventRequest): Promise<SportEventResponse> {
    // An event may have 1,600 prices: a sound one is looked through once.
    let isSound = false
    // Runs while the request is under way and leaves its finding in `isSound` for the lines after
    // the `await`. The trimmed event is looked at only when the strict check fails.
    const guard = (answer: unknown) => {
      isSound = isSportEventResponse(answer, true)
      return isSound || isSportEventResponse(withoutCorruptedMarkets(answer))
    }
    const answer = await get('get-event', `event/${betline}`, { ctag, eventId, flags }, { silent, guard })
    // The guard can only accept or refuse, not replace the answer, so the markets are filtered
    // once more here.
    const event = isSound ? answer : withoutCorruptedMarkets(answer)
    // `withoutCorruptedMarkets` gives back the same object when it removes nothing, so another
    // identity means that a market was lost.
    if (event !== answer) reportCorruptedEvents([answer])
    return event as SportEventResponse
  },

  // `readBody` lets the caller decide how the body is read; only this call and `getChanges` pass
  // it on.
  getEvents(request: GetEventsRequest): Promise<unknown> {
    const { betlineType, silent, readBody } = request
    return get('get-events', `events/${betlineType}`, listParameters(request), { silent, readBody })
  },

  getChanges(request: GetChangesRequest): Promise<unknown> {
    const { betlineType, vtag, silent, readBody } = request
    return get('get-changes', `changes/${betlineType}`, listParameters(request, vtag), { silent, readBody })
  },

  // Takes the same filters as `getEvents`, so a count can be asked for with the request of its
  // list.
  getCounters(request: GetEventsRequest): Promise<GetCountersResponse> {
    const { betlineType, silent } = request
    return get('get-counters', `count/${betlineType}`, listParameters(request), { silent, guard: isCountersResponse })
  },

  // Checked in two stages: the guard looks at the answer as a whole, then the filter goes through
  // the sports in it. `betlines` travels as one text with commas.
  async getSports({ ctag, curLang, from, to, flags, betlines, silent }: GetSportsRequest): Promise<GetSportsResponse> {
    const parameters = { ctag, curLang, from, to, flags, betlines }
    return filterCorruptedSports(
      await get<unknown[]>('get-sports', 'sports', parameters, { silent, guard: isSportsFrame }),
    )
  },

  // The event goes into the query here, and only the betline into the path.
  getRelatedEvents(request: GetRelatedEventsRequest): Promise<unknown> {
    const { betline, eventId, ctag, vtag, hideClosed, flags, silent } = request
    return get('get-related-events', `related/${betline}`, { eventId, ctag, vtag, hideClosed, flags }, { silent })
  },

  searchEvents({ query, curLang, flags }: SearchEventsRequest): Promise<unknown> {
    return get('search', 'search', { q: query, curLang, flags }, { silent: true })
  },

  headlineMatches({ ctag, hideClosed, curLang, flags, merged, silent }: HeadlineMatchesRequest): Promise<unknown> {
    return get('betline-headline-matches', 'headline-matches', { ctag, hideClosed, curLang, flags, merged }, { silent })
  },

  // Sends up to three tags side by side, where the other requests for changes have a single
  // `vtag`.
  headlineMatchesChanges(request: HeadlineMatchesChangesRequest): Promise<unknown> {
    const { ctag, inplayHeadlineVtag, prematchHeadlineVtag, allVtag, hideClosed, curLang, flags, silent } = request
    const parameters = { ctag, inplayHeadlineVtag, prematchHeadlineVtag, allVtag, hideClosed, curLang, flags }
    return get('betline-headline-matches-changes', 'headline-matches/changes', parameters, { silent })
  },
}

/**
 * Gives the same object each time; it holds no state, so callers may share it.
 */
export function getBetlineApi(): typeof betlineApi {
  return betlineApi
}
