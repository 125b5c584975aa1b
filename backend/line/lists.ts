// Which events a request for a list means.
import type { RouteCall } from '../area.ts'
import type { LineEvent } from './event.ts'
import { favouriteEventsOf, favouriteLeaguesOf } from './favourites.ts'
import { wireBetlineOf } from './wire.ts'

/** A smaller number is no time stamp, but minutes from now. */
const leastTimeStamp = 10_000_000
const headlineLength = 10

export function listOf(query: URLSearchParams, name: string): string[] {
  return query.get(name)?.split(',').filter(Boolean) ?? []
}

export function selectEvents(call: RouteCall, betlines: readonly string[]): LineEvent[] {
  const { query, world } = call
  const { line } = world
  const now = world.now()
  const timeOf = (name: string) => {
    const value = query.get(name) ? Number(query.get(name)) : undefined
    return value !== undefined && value < leastTimeStamp ? now + value * 60_000 : value
  }
  const from = timeOf('from') ?? -Infinity
  const to = timeOf('to') ?? Infinity
  const among = (wanted: readonly string[], ...values: (string | number)[]) =>
    wanted.length === 0 || values.some((value) => wanted.includes(String(value).toLowerCase()))
  const [sports = [], regions = [], leagues = [], families = []] = ['sport_id', 'region_id', 'league_id', 'family'].map(
    (name) => listOf(query, name).map((value) => value.toLowerCase()),
  )
  const isOn = (name: string) => query.get(name) === 'true'
  const favouriteEvents = isOn('favorite') ? favouriteEventsOf(call.customer, line) : undefined
  const favouriteLeagues = isOn('favoriteLeagues') ? favouriteLeaguesOf(call.customer) : undefined
  const needsZeroMargin = isOn('zeroMarginMarkets')

  const events = line.events.filter((event) => {
    const { league } = event
    // What is in play takes place now; the minute's grace is for a client whose clock is a little ahead.
    const time = Math.max(event.startsAt, now)
    return (
      among(betlines, 'all', wireBetlineOf(event)) &&
      time + (time === now ? 60_000 : 0) >= from &&
      time <= to &&
      among(sports, league.sport.id) &&
      among(regions, league.region.id) &&
      among(leagues, league.id) &&
      among(families, league.sport.family, league.sport.urlName) &&
      (favouriteEvents?.has(event.id) ?? true) &&
      (favouriteLeagues?.has(league.id) ?? true) &&
      (!needsZeroMargin || event.hasZeroMargin())
    )
  })
  const isByKickoff = ['SPORT_THEN_KICKOFF', 'sport-kickoff'].includes(query.get('order') ?? '')
  return isByKickoff
    ? events.sort((one, other) => other.league.sport.weight - one.league.sport.weight || one.kickoff - other.kickoff)
    : events
}

/** What the home page shows of these: the first matches of the top leagues, two of each at most. */
export function selectHeadline(events: readonly LineEvent[]): LineEvent[] {
  const matches = events.filter(({ league, isOutright }) => league.top && !isOutright)
  return matches
    .filter((event, index) => matches[index - 2]?.league !== event.league)
    .sort((one, other) => (one.league.topOrder ?? 0) - (other.league.topOrder ?? 0))
    .slice(0, headlineLength)
}

/** Events in whose name, or their league's, every word of the text occurs, in either language. */
export function searchEvents(events: readonly LineEvent[], text: string): LineEvent[] {
  const plain = (words: string) => words.toLowerCase().replaceAll('ё', 'е')
  const words = plain(text).split(/\s+/).filter(Boolean)
  if (words.length === 0) return []
  return events.filter(({ name, league }) => {
    const names = plain([name, league.name, league.sport.name].flatMap(({ ru, en }) => [ru, en]).join(' '))
    return words.every((word) => names.includes(word))
  })
}
