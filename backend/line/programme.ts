// Who plays when. Every event has a follower, so the line never runs dry.
import { shuffle } from '../random.ts'
import type { Competitor, League, MarketTemplate } from './catalogue.ts'
import type { LineClock } from './clock.ts'
import { LineEvent } from './event.ts'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

export interface Booking {
  readonly event: LineEvent
  /** Books the event that takes its place. */
  readonly follow: () => Booking
}

export class Programme {
  private lastId = 100_000
  private readonly waiting = new Map<League, Competitor[]>()

  constructor(
    private readonly leagues: readonly League[],
    private readonly clock: LineClock,
    private readonly random: () => number,
  ) {}

  /** So many matches in play, the fixtures of the next three days, and the outrights. */
  open(live: number): Booking[] {
    const withMatches = this.leagues.filter(({ sport }) => sport.markets.length > 0)
    return [
      ...chooseLiveLeagues(this.leagues, live).map((league) => this.bookRunningMatch(league)),
      ...withMatches.flatMap((league) => Array.from({ length: league.top ? 5 : 2 }, () => this.bookFixture(league))),
      ...this.leagues.flatMap((league) =>
        (league.outrights ?? []).map((types) =>
          this.bookOutright(
            league,
            league.sport.outrightMarkets.filter(({ marketTypeId }) => types.includes(marketTypeId)),
          ),
        ),
      ),
    ]
  }

  private bookRunningMatch(league: League): Booking {
    const booking = this.bookInTurn(league, this.clock.now())
    const length = booking.event.script.final.at
    // Whoever starts the line has ten minutes before the first of these ends, but for the shortest fights.
    booking.event.kickoff -= 1000 * Math.floor(this.random() * Math.max(0, length - 600))
    return booking
  }

  /** One match after the other, which keeps the number of live events level. */
  private bookInTurn(league: League, kickoff: number): Booking {
    const event = this.create(league, kickoff)
    // After a jump of the clock by weeks, nobody needs the matches in between.
    const follow = () => this.bookInTurn(league, roundUp(Math.max(event.endsAt, this.clock.now() - 4 * hour), minute))
    return { event, follow }
  }

  private bookFixture(league: League): Booking {
    const kickoff = roundUp(this.clock.now() + hour + this.random() ** 2 * 3 * day, 15 * minute)
    return { event: this.create(league, kickoff), follow: () => this.bookFixture(league) }
  }

  private bookOutright(league: League, markets: readonly MarketTemplate[]): Booking {
    const kickoff = roundUp(this.clock.now() + (2 + this.random() * 28) * day, hour)
    return { event: this.create(league, kickoff, markets), follow: () => this.bookOutright(league, markets) }
  }

  private create(league: League, kickoff: number, outright?: readonly MarketTemplate[]): LineEvent {
    const competitors = outright
      ? [...league.competitors].sort((one, other) => other.strength - one.strength)
      : this.nextPair(league)
    const seed = Math.floor(this.random() * 2 ** 31)
    return new LineEvent({ id: ++this.lastId, seed, league, competitors, outright, kickoff }, this.clock)
  }

  /** Everybody has played once before anybody plays again. */
  private nextPair(league: League): Competitor[] {
    let waiting = this.waiting.get(league) ?? []
    if (waiting.length < 2) waiting = shuffle(league.competitors, this.random)
    this.waiting.set(league, waiting.slice(2))
    return waiting.slice(0, 2)
  }
}

function roundUp(time: number, unit: number): number {
  return Math.ceil(time / unit) * unit
}

/** A league for each live match: the top leagues twice, then all sports evenly, round after round. */
function chooseLiveLeagues(all: readonly League[], count: number): League[] {
  const leagues = all.filter(({ sport }) => sport.live)
  const top = leagues.filter((league) => league.top)
  const others = leagues.filter((league) => !league.top)
  const depthOf = (league: League) => {
    const ofSport = others.filter(({ sport }) => sport === league.sport)
    return ofSport.indexOf(league) / ofSport.length
  }
  const evenly = [...others].sort((one, other) => depthOf(one) - depthOf(other))
  const chosen = [...top, ...top, ...evenly]
  for (let round = 1; round < 10; round++) {
    const hasFreePair = (league: League) => 2 * (round + (league.top ? 2 : 1)) <= league.competitors.length
    chosen.push(...[...top, ...evenly].filter(hasFreePair))
  }
  return chosen.slice(0, count)
}
