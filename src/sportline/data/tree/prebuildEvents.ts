import { giveWay, inSteps } from '@/core/async'
import type { ParseSportlineSettings } from '../records/options'
import type { SportEventResponse, SportEventsResponse } from '../wire/types'
import { eventsOfLeague } from './counters'
import { prebuiltEvents } from './prebuiltEvents'
import { share } from './share'
import { SportEventsListBuilder } from './SportEventsListBuilder'

type EventsById = ReadonlyMap<number, SportEventResponse>

const byId = (events: readonly SportEventResponse[]): EventsById => new Map(events.map((event) => [event.id, event]))

function buildRecords(events: readonly SportEventResponse[], held: EventsById, settings: ParseSportlineSettings): void {
  const responses = byId(events)
  const sports = new SportEventsListBuilder({ events }, settings).build()
  const leagues = sports.flatMap(({ regions }) => regions).flatMap((region) => region.leagues)

  for (const { sportEvent } of leagues.flatMap(eventsOfLeague)) {
    const id = Number(sportEvent.id)
    const [response, before] = [responses.get(id), held.get(id)]
    const record = before && prebuiltEvents.get(before)?.sportEvent
    if (response) prebuiltEvents.set(response, { settings, sportEvent: share(record, sportEvent) })
  }
}

/**
 * Builds the events of a normalised answer a few at a time, so that taps and scrolling get their turn. Every tree of the
 * answer then only picks them up. An event that the held answer has just so stays the same object with the same record.
 */
export async function prebuildEvents(
  answer: SportEventsResponse,
  heldAnswer: SportEventsResponse | null,
  settings: ParseSportlineSettings,
): Promise<SportEventsResponse> {
  await giveWay()
  const held = byId(heldAnswer?.events ?? [])
  const events: SportEventResponse[] = []
  const isNew = (event: SportEventResponse) => prebuiltEvents.get(event)?.settings !== settings

  await inSteps(answer.events, (part) => {
    const shared = part.map((event) => share(held.get(event.id), event))
    buildRecords(shared.filter(isNew), held, settings)
    events.push(...shared)
  })
  // Whoever takes the answer now draws it.
  await giveWay()
  return Object.freeze({ ...answer, events })
}
