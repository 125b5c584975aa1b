import { keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { Line } from './line.ts'

const eventsByCustomer = keptFor((_customer: Customer): { ids?: Set<number> } => ({}))

export const favouriteLeaguesOf = keptFor((customer: Customer) => new Set(customer.favouriteLeagues))

/** The ids of a customer's favourite events. One that has left the line leaves them too. */
export function favouriteEventsOf(customer: Customer, line: Line): Set<number> {
  const kept = eventsByCustomer(customer)
  kept.ids ??= new Set(firstFavourites(customer, line))
  for (const id of kept.ids) if (line.find(id)?.isMissing ?? true) kept.ids.delete(id)
  return kept.ids
}

/** The earliest match of each favourite league, then the second of each, until there are as many as the recipe says. */
function firstFavourites({ favouriteLeagues, favouriteEvents }: Customer, { events }: Line): number[] {
  return favouriteLeagues
    .flatMap((leagueId) =>
      events
        .filter(({ league, isOutright }) => league.id === leagueId && !isOutright)
        .map(({ id }, turn) => ({ id, turn })),
    )
    .sort((one, other) => one.turn - other.turn)
    .slice(0, favouriteEvents)
    .map(({ id }) => id)
}
