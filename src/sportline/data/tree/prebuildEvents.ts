import type { ParseSportlineSettings } from '../records/options'
import { eventsPerTask, giveWay } from '../refresh/giveWay'
import type { SportEventsResponse } from '../wire/types'
import { eventsOfLeague } from './counters'
import { prebuiltEvents } from './prebuiltEvents'
import { share } from './share'
import { SportEventsListBuilder } from './SportEventsListBuilder'

/**
 * Builds the events of a normalised answer a few at a time, so that taps and scrolling get their turn, and keeps the
 * parts that equal those of the held answer. Every tree of the answer then only picks them up.
 */
export async function prebuildEvents(
  answer: SportEventsResponse,
  held: SportEventsResponse | null,
  settings: ParseSportlineSettings,
): Promise<void> {
  await giveWay(answer.events)
  const before = new Map(held?.events.map((event) => [String(event.id), prebuiltEvents.get(event)?.sportEvent]))

  for (let start = 0; start < answer.events.length; start += eventsPerTask) {
    const events = answer.events.slice(start, start + eventsPerTask)
    const responses = new Map(events.map((event) => [String(event.id), event]))
    const sports = new SportEventsListBuilder({ events }, settings).build()
    const leagues = sports.flatMap(({ regions }) => regions).flatMap((region) => region.leagues)

    for (const { sportEvent } of leagues.flatMap(eventsOfLeague)) {
      const response = responses.get(sportEvent.id)
      if (response) prebuiltEvents.set(response, { settings, sportEvent: share(before.get(sportEvent.id), sportEvent) })
    }
    await giveWay(answer.events)
  }
}
