// For tests: records and trees, made by the real builders from the answers of `responses.ts`.
import { buildMarkets } from '../records/buildMarkets'
import { SportEventStatus } from '../records/enums'
import type { ParseSportlineSettings } from '../records/options'
import type { Market, Runner, SportEvent, SportEventDetails } from '../records/types'
import { eventsOfLeague } from '../tree/counters'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import type { LeagueElement, RegionElement, SportElement } from '../tree/types'
import type { MarketResponse, RunnerResponse, SportEventResponse } from '../wire/types'
import { eventResponse, marketResponse, runnerResponse } from './responses'

type Events = readonly SportEventResponse[]

/**
 * The builders can leave out a record they do not accept. Throwing here names the cause, where an
 * undefined would make the test fail somewhere further on.
 */
function first<Item>([item]: readonly Item[]): Item {
  if (!item) throw new Error('The answer gave no record. Give the builder a sound event.')
  return item
}

/**
 * The one builder here that may give an empty result; those below insist on a first element.
 */
export function treeOf(events: Events, settings?: ParseSportlineSettings): SportElement[] {
  return new SportEventsListBuilder({ events }, settings).build()
}

/**
 * Only the first sport is returned, so events of a second sport are built and then ignored.
 */
export function sportElementOf(events: Events = [eventResponse()], settings?: ParseSportlineSettings): SportElement {
  return first(treeOf(events, settings))
}

/**
 * Undefined events are passed on as they are, which makes the default of `sportElementOf` apply.
 */
export function regionElementOf(events?: Events, settings?: ParseSportlineSettings): RegionElement {
  return first(sportElementOf(events, settings).regions)
}

function leagueElementOf(events?: Events, settings?: ParseSportlineSettings): LeagueElement {
  return first(regionElementOf(events, settings).leagues)
}

/**
 * The event goes through a whole tree, so it is subject to the same rules as in a real list.
 */
export function sportEventOf(event = eventResponse(), settings?: ParseSportlineSettings): SportEvent {
  return first(eventsOfLeague(leagueElementOf([event], settings))).sportEvent
}

export function sportEventDetailsOf(event = eventResponse(), settings?: ParseSportlineSettings): SportEventDetails {
  const { sport, regions } = sportElementOf([event], settings)
  const { region, leagues } = first(regions)
  // The tree is built twice from the same response, so the event here is not the same object as
  // the one inside `regions`.
  return { ...sportEventOf(event, settings), sport, region, league: first(leagues).league }
}

/** A market of the open event 100. */
export function marketOf(own?: Partial<MarketResponse>): Market {
  const event = { eventId: '100', eventStatus: SportEventStatus.Open }
  return first(buildMarkets([marketResponse(own)], event, { canUseZeroMargin: true }))
}

/**
 * The market gets this one runner and keeps its defaults otherwise.
 */
export function runnerOf(own?: Partial<RunnerResponse>): Runner {
  return first(marketOf({ runners: [runnerResponse(own)] }).runners)
}
