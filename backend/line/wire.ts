// The records of the line as they travel.
import { say, type Language } from '../demo.ts'
import type { Competitor, League, Region, Sport } from './catalogue.ts'
import type { LineEvent } from './event.ts'
import { betlineOf, type Line } from './line.ts'
import { liveStatusOf } from './liveStatus.ts'
import type { Market } from './markets.ts'

/**
 * The keys are what betlineOf and statusOf give inside the line, the values are the words that
 * travel. With "as const" the lookups keep their literal types, so a new betline or status without
 * a word here fails to compile where it is looked up.
 */
const betlines = { LIVE: 'inplay', PREMATCH: 'prematch', OUTRIGHT: 'outright', VSPORTS: 'virtual' } as const
const statuses = { open: 'OPEN', suspended: 'SUSPENDED', closed: 'CLOSED' } as const

export function wireBetlineOf(event: LineEvent): string {
  return betlines[betlineOf(event)]
}

/**
 * NFD splits an accented letter into its base and a mark, and the first replace then drops the
 * mark: "São Paulo - Foo" becomes "sao-paulo-foo". A letter that does not split, such as "ø",
 * disappears altogether. It works on the English name in every language, so the address of an
 * event stays the same when the language changes.
 */
export function urlNameOf({ name }: LineEvent): string {
  return name.en
    .normalize('NFD')
    .toLowerCase()
    .replace(/[^a-z\d\s-]/g, '')
    .replace(/[\s-]+/g, '-')
}

/**
 * Without a colour there is no logo. The first character of the colour, the "#" of "#d00000", is
 * cut off because it would begin a fragment in an address. The initial follows the language, so a
 * Cyrillic one has to be encoded: "С" travels as "%D0%A1".
 */
export function logoOf({ colour, name }: Competitor, language: Language): string | undefined {
  return colour && `/crests/${colour.slice(1)}/${encodeURIComponent(name[language].charAt(0))}`
}

/** Writes the records of one answer, in one language. */
export class Wire {
  constructor(
    private readonly line: Line,
    private readonly language: Language,
    private readonly flags: readonly string[],
  ) {}

  /** Events with their main markets. A league, region or sport comes in full once, after that by its id. */
  list(events: readonly LineEvent[]) {
    // The set holds the records themselves, not their ids, so a league and a sport with equal ids
    // are not mixed up. It lives for one call, since a client can resolve a bare id only within
    // the answer that also holds the full record.
    const sent = new Set<object>()
    const once = <Full>(record: { id: number }, inFull: () => Full) => {
      if (sent.has(record)) return { id: record.id }
      sent.add(record)
      return inFull()
    }
    // Sport and region are asked for only inside the league's own function. With events of leagues
    // A, A and B in one sport, the first carries A and the sport in full, the second only A's id,
    // the third B in full with the sport's id. Going through the events in order puts each full
    // record before the references to it.
    return events.map((event) => {
      const { sport, region } = event.league
      const league = once(event.league, () => ({
        ...this.league(event.league),
        sport: once(sport, () => this.sport(sport)),
        region: once(region, () => this.region(region)),
      }))
      return { ...this.event(event, false), league }
    })
  }

  /** An event that needs no other to be understood. */
  standalone(event: LineEvent, { withAllMarkets }: { withAllMarkets: boolean }) {
    const { league } = event
    return {
      ...this.event(event, withAllMarkets),
      league: { ...this.league(league), sport: this.sport(league.sport), region: this.region(league.region) },
    }
  }

  /** The sports, regions and leagues that these events belong to, with their numbers. */
  tree(events: readonly LineEvent[]) {
    // A Map keeps the order of insertion, so leagues, and the sports derived from them, appear in
    // the order of their first event.
    const counts = new Map<League, Record<string, number>>()
    for (const event of events) {
      // These three numbers are there even when they are zero. A virtual event has no zero to
      // start from, which is why the addition below falls back to 0.
      const count = counts.get(event.league) ?? { inplay: 0, prematch: 0, outright: 0 }
      const betline = wireBetlineOf(event)
      counts.set(event.league, { ...count, [betline]: (count[betline] ?? 0) + 1 })
    }
    const leagues = [...counts.keys()]
    // Regions keep the order of their sport, and those without a league among the events are
    // dropped. Leagues are matched to regions by identity, so a copied region object would find
    // none.
    return [...new Set(leagues.map(({ sport }) => sport))].map((sport) => ({
      ...this.sport(sport),
      regions: sport.regions
        .map((region) => ({
          ...this.region(region),
          leagues: leagues
            .filter((league) => league.region === region)
            .map((league) => ({ ...this.league(league), ...counts.get(league) })),
        }))
        .filter((region) => region.leagues.length > 0),
    }))
  }

  /**
   * Market groups travel only to callers with the "smg" flag; spreading false adds no key.
   */
  private sport({ id, name, weight, family, mainMarkets, marketGroups }: Sport) {
    const record = { id, name, weight, family, mainMarkets, ...(this.flags.includes('smg') && { marketGroups }) }
    return say<object>(record, this.language)
  }

  private region({ id, name, url, family }: Region) {
    return { id, name: name[this.language], nameDefault: name.en, url, family }
  }

  private league({ id, name, url, weight, top = false, topOrder, zeroMargin = false }: League) {
    const names = { name: name[this.language], nameDefault: name.en }
    return { id, ...names, url, weight, top, topOrder, hasZeroMarginEvents: zeroMargin }
  }

  /**
   * The last parameter chooses only which markets are sent. The counts and the zero margin mark
   * cover everything on offer, so a list entry with a few main markets still tells the full
   * numbers.
   */
  private event(event: LineEvent, withAllMarkets: boolean) {
    const { language } = this
    const { id, name, state, status, league, isOutright, mainMarkets } = event
    const offered = event.markets.filter((market) => event.statusOf(market) !== 'closed')
    // An ended match counts as begun and keeps its live status; an outright never gets one.
    const hasBegun = state !== 'coming' && !isOutright
    const { clock } = this.line
    // A client lets the match clock run on by itself, at the world's pace: a line with another tells the time anew.
    const second = clock.speed === 1 ? event.changedAt : event.second
    // Kick-off is in milliseconds and the script in seconds, hence the factor: a change at second
    // 600 lies 600,000 ms after the kick-off. The live status is worked out for the same second
    // and stamped with the same time, so the two must change together.
    const changedAt = { coming: clock.startedAt, live: event.kickoff + second * 1000, ended: event.endsAt }
    const lastUpdated = clock.toWorld(changedAt[state])
    return {
      id,
      name: name[language],
      nameDefault: name.en,
      url: urlNameOf(event),
      competitors: event.competitors.map((competitor, index) => ({
        id: competitor.id,
        name: competitor.name[language],
        homeAway: index === 1 && !isOutright ? 'AWAY' : 'HOME',
        logo: logoOf(competitor, language),
      })),
      kickoff: event.isSpoilt ? undefined : event.startsAt,
      lastUpdated,
      betline: wireBetlineOf(event),
      open: status === 'open',
      status: statuses[status],
      matchPhase: event.moment.stage.phase,
      marketsCount: offered.length,
      runnersCount: offered.reduce((sum, { runners }) => sum + runners.length, 0),
      hasMarketWithZeroMargin: offered.some((market) => event.hasZeroMargin(market)),
      ...(hasBegun && { liveStatus: { ...liveStatusOf(event, language, second), createAt: lastUpdated } }),
      ...(hasBegun && league.widgetType && { widgetId: String(id), widgetType: league.widgetType }),
      markets: (withAllMarkets ? offered : mainMarkets).map((market) =>
        this.market(event, market, mainMarkets.includes(market)),
      ),
    }
  }

  /**
   * A suspended market is sent too, with "open" false. The price goes out as a number and as text
   * with two decimals, 1.5 and "1.50".
   */
  private market(event: LineEvent, market: Market, primary: boolean) {
    const { marketTypeId, cols, selectionTypes } = market.template
    return {
      id: market.id,
      marketTypeId,
      name: market.name[this.language],
      open: event.statusOf(market) === 'open',
      primary,
      cols,
      selectionTypes,
      handicap: market.line?.toString(),
      hasZeroMargin: event.hasZeroMargin(market),
      runners: event.quotesOf(market).map(({ runner: { id, name, handicap, template }, price, status }) => ({
        id,
        name: name[this.language],
        open: status === 'open',
        r: template.r,
        c: template.c,
        tags: template.tags,
        price,
        priceStr: price.toFixed(2),
        handicap,
      })),
    }
  }
}
