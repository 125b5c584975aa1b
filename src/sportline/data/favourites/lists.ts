import type { SportEventsResponse } from '../wire/types'

export interface ItemState {
  id: string
  /** True puts the id into the list, false takes it out. */
  state: boolean
}

export interface LeagueIds {
  sportId: string
  leagueId: string
}

/** An unchanged list stays the same object, so that its readers do not run again. */
export function setListItemState({ id, state, currentList }: ItemState & { currentList: readonly string[] }): {
  isChanged: boolean
  list: readonly string[]
} {
  if (currentList.includes(id) === state) return { isChanged: false, list: currentList }
  return { isChanged: true, list: state ? [...currentList, id] : currentList.filter((other) => other !== id) }
}

export function isSameLeague(one: LeagueIds, other: LeagueIds): boolean {
  return one.leagueId === other.leagueId && one.sportId === other.sportId
}

/** The order counts; a list that was never loaded is an empty one. */
export function isSameIdsList(held: readonly string[] | null, ids: readonly string[]): boolean {
  return (held?.length ?? 0) === ids.length && ids.every((id, index) => id === held?.[index])
}

export function toSortedIds(ids: readonly number[] | null | undefined): string[] {
  return (ids ?? []).map(String).sort()
}

/** The favourite events outside the favourite leagues, then the events of those leagues. Wants normalised answers. */
export function joinFavorites(
  events: SportEventsResponse,
  eventsIds: readonly string[],
  leaguesEvents: SportEventsResponse,
): SportEventsResponse {
  const leaguesIds = new Set(leaguesEvents.events.map(({ league }) => league.id))
  const others = events.events.filter(({ id, league }) => !leaguesIds.has(league.id) && eventsIds.includes(String(id)))
  return { ...leaguesEvents, events: [...others, ...leaguesEvents.events] }
}
