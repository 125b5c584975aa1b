import type { BetLine } from '@/api'
import { Refusal } from '../answer.ts'
import type { Demo } from '../demo.ts'
import { createRandom } from '../random.ts'
import { readLeagues, type League } from './catalogue.ts'
import { LineClock } from './clock.ts'
import type { LineEvent, RunnerStatus } from './event.ts'
import { eventIdOfMarket, eventIdOfRunner, type Market, type Runner } from './markets.ts'
import { Programme, type Booking } from './programme.ts'
import type { Score } from './script.ts'

export interface LineOptions {
  /** How many events are in play, up to `mostLiveEvents`; 80 unless told otherwise. */
  live?: number
  /** How many seconds of the line pass in one of the world. */
  speed?: number
  /** Nothing moves but by `step` and the other controls. */
  frozen?: boolean
}

const mostLiveEvents = 1000

/** A runner with its market and event, as it can be bet on right now. */
export interface Offer {
  readonly event: LineEvent
  readonly market: Market
  readonly runner: Runner
  readonly price: number
  /** The worst of the event's, the market's and the runner's own. */
  readonly status: RunnerStatus
}

/** A runner as the slip names it. */
export interface Selection {
  event: number
  market: number
  runner: number
  odds: number
  betline: BetLine
}

const secondsOfTag = 600
const rememberedFor = 24 * 3_600_000

/** The sports line: the one table of events and prices that lists, slip and history read. */
export class Line {
  readonly leagues: readonly League[]
  readonly clock: LineClock
  private readonly known = new Map<number, LineEvent>()
  private readonly unfollowed = new Set<Booking>()

  constructor(demo: Demo, seed: number, now: () => number, { live = 80, speed = 1, frozen = false }: LineOptions) {
    this.leagues = readLeagues(demo)
    this.clock = new LineClock(now, speed, frozen)
    const programme = new Programme(this.leagues, this.clock, createRandom(seed))
    for (const booking of programme.open(Math.min(live, mostLiveEvents))) this.add(booking)
  }

  /** What is in play or to come, in the order of the lists. */
  get events(): LineEvent[] {
    this.catchUp()
    return [...this.known.values()]
      .filter(({ state }) => state !== 'ended')
      .sort((one, other) => one.league.place - other.league.place || one.kickoff - other.kickoff)
  }

  get liveEvents(): LineEvent[] {
    return this.events.filter(({ state }) => state === 'live')
  }

  /** What has ended within the last day. */
  get endedEvents(): LineEvent[] {
    this.catchUp()
    return [...this.known.values()].filter(({ state }) => state === 'ended')
  }

  /** Finds an event until a day after its end, also when it `isMissing`. */
  find(eventId: number): LineEvent | undefined {
    this.catchUp()
    return this.known.get(eventId)
  }

  offer(runnerId: number): Offer | undefined {
    const event = this.known.get(eventIdOfRunner(runnerId))
    const market = event?.markets.find(({ runners }) => runners.some(({ id }) => id === runnerId))
    if (!event || !market || event.isMissing) return undefined
    const quote = event.quotesOf(market).find(({ runner }) => runner.id === runnerId)
    if (!quote) return undefined
    const statuses = [event.status, event.statusOf(market), quote.status]
    const status = (['closed', 'suspended'] as const).find((bad) => statuses.includes(bad)) ?? 'open'
    return { ...quote, event, market, status }
  }

  /** The first price of each event that is open for bets, in the order of the lists; ready to be sent as a slip. */
  selections(betline: BetLine = 'PREMATCH'): Selection[] {
    return this.events
      .filter((event) => betlineOf(event) === betline)
      .flatMap((event) => {
        const offer = this.offer(event.mainMarkets[0]?.runners[0]?.id ?? 0)
        if (offer?.status !== 'open') return []
        return { event: event.id, market: offer.market.id, runner: offer.runner.id, odds: offer.price, betline }
      })
  }

  /** The version of the lists: the number of the line's second. */
  get tag(): string {
    return String(Math.floor((this.clock.now() - this.clock.startedAt) / 1000) + 1)
  }

  knowsTag(tag: string): boolean {
    const age = Number(this.tag) - Number(tag)
    return /^\d+$/.test(tag) && age >= 0 && age <= secondsOfTag
  }

  /** Hears of every control that may have decided a market. */
  onControl = (): void => {}

  freeze(isFrozen = true): void {
    this.clock.setFrozen(isFrozen)
  }

  /** Moves the line on, frozen or not. */
  step(seconds = 1): void {
    this.clock.skip(seconds * 1000)
    this.onControl()
  }

  /** Holds a runner at this price; without one it moves again. */
  setPrice(runnerId: number, price?: number): void {
    const { fixedPrices } = this.eventOf(runnerId)
    if (price === undefined) fixedPrices.delete(runnerId)
    else fixedPrices.set(runnerId, price)
  }

  /** Like `close` and `reopen`, it takes the id of an event, a market or a runner. */
  suspend(id: number): void {
    this.eventOf(id).barred.set(id, 'suspended')
  }

  /** Takes no more bets on it, and settles none. */
  close(id: number): void {
    this.eventOf(id).barred.set(id, 'closed')
  }

  reopen(id: number): void {
    this.eventOf(id).barred.delete(id)
  }

  begin(eventId: number): void {
    const event = this.eventOf(eventId)
    event.kickoff = Math.min(event.kickoff, this.clock.now())
    this.onControl()
  }

  /** Ends an event now, with this score or as it would have ended. It answers as closed for ten more minutes. */
  end(eventId: number, score?: Score): void {
    this.eventOf(eventId).endNow({ score })
    this.onControl()
  }

  /** Ends an event, which is "MISSING" at once. */
  remove(eventId: number): void {
    this.eventOf(eventId).endNow({ isRemoved: true })
    this.onControl()
  }

  /** Makes an event go out malformed. */
  spoil(eventId: number, isSpoilt = true): void {
    this.eventOf(eventId).isSpoilt = isSpoilt
  }

  private eventOf(id: number): LineEvent {
    const event = this.find(id) ?? this.find(eventIdOfMarket(id)) ?? this.find(eventIdOfRunner(id))
    if (!event) throw new Refusal('MISSING', `The line has no event, market or runner ${id}.`)
    return event
  }

  private add(booking: Booking): void {
    this.known.set(booking.event.id, booking.event)
    this.unfollowed.add(booking)
  }

  private catchUp(): void {
    const now = this.clock.now()
    // A follower that is already due is met later in this same loop.
    for (const booking of this.unfollowed) {
      if (booking.event.kickoff > now) continue
      this.unfollowed.delete(booking)
      this.add(booking.follow())
    }
    for (const event of this.known.values()) {
      if (event.kickoff < now - rememberedFor && event.endsAt < now - rememberedFor) this.known.delete(event.id)
    }
  }
}

export function betlineOf({ isOutright, state }: LineEvent): BetLine {
  if (isOutright) return 'OUTRIGHT'
  return state === 'coming' ? 'PREMATCH' : 'LIVE'
}
