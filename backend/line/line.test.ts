/*
 * Checks a seeded betting line from two sides: first through its own objects, then through the
 * JSON that a visitor gets from a listening backend. Both sides share `now` and `backend`, which
 * `startLine` sets anew. Events work out their state, moment and prices from the clock when they
 * are read, so a test only assigns `now` or steps the line and then looks again at the same event.
 * Expected values come from the line itself or from a score that the test sets, and the answers
 * over HTTP are held against them.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { doFavoriteSportEventsAdd, doToggleCustomerLeague } from '@/api'
import { Backend } from '../server.ts'
import { Visitor } from '../testVisitor.ts'
import type { LineEvent } from './event.ts'
import type { Line, LineOptions } from './line.ts'
import { liveStatusOf } from './liveStatus.ts'
import type { Wire } from './wire.ts'

type SentEvent = ReturnType<Wire['standalone']>
/**
 * Lists answer under `events` and changes under `data`. The type claims both, so a test has to
 * read the one that its path fills.
 */
interface List {
  totalCount: number
  vtag: string
  events: SentEvent[]
  data: SentEvent[]
}

/**
 * A fixed instant keeps results independent of the day on which the tests run. Months count from 0
 * in `Date.UTC`, so 4 is May.
 */
const start = Date.UTC(2030, 4, 1, 12)
const hour = 3_600_000
let now = start
let backend: Backend

function startLine(line: LineOptions = {}, seed = 1): Line {
  // Earlier tests leave `now` hours or days ahead. It has to go back before the backend is made,
  // or paths built from `start` would ask for the wrong span.
  now = start
  backend = new Backend({ seed, now: () => now, line })
  return backend.line
}

async function visit(options?: LineOptions) {
  const line = startLine(options)
  // The line has to be started first, because `listen` is called on the backend that `startLine`
  // has just put in place.
  const visitor = new Visitor(await backend.listen())
  // The type is a promise by the caller, not a check. Nor is the HTTP status looked at, so
  // refusals come back as plain objects whose `errorCode` a test can compare.
  const get = async <Answer = List>(path: string) =>
    JSON.parse((await visitor.send('GET', `/api-2/betline/${path}`)).text) as Answer
  return { line, visitor, get }
}

/**
 * Throws on an empty list, so a choice that finds nothing fails here and not later with a puzzling
 * comparison.
 */
function first<Item>(items: readonly Item[]): Item {
  if (items[0] === undefined) throw new Error('There is none.')
  return items[0]
}

interface MatchClock {
  time: { minutes: number; seconds: number }
  additionalTime: MatchClock['time']
  timeDirection: 'DIRECT' | 'REVERSE'
}

/** What a running match clock shows. */
function readClock(status?: { fullProgress?: object }) {
  // A status may lack progress altogether, or have one without a clock; then the answer is
  // undefined. Additional time goes before the ordinary time when both are sent. 2 minutes and 5
  // seconds become 125.
  const { time, additionalTime, timeDirection }: Partial<MatchClock> = status?.fullProgress ?? {}
  const shown = additionalTime ?? time
  return shown && timeDirection && { seconds: 60 * shown.minutes + shown.seconds, timeDirection }
}

const quotesOf = (event: LineEvent) => event.markets.flatMap((market) => event.quotesOf(market))
/**
 * The order of events, markets and runners is kept, so two calls can be compared index by index as
 * long as the line holds the same events.
 */
const pricesOf = (line: Line) => line.events.flatMap(quotesOf).map(({ price }) => price)

afterEach(() => backend.close())

// These look at every price of the line.
describe('the line', { timeout: 60_000 }, () => {
  it('is the same for the same seed', () => {
    const prices = pricesOf(startLine())
    expect(pricesOf(startLine())).toEqual(prices)
    expect(pricesOf(startLine({}, 2))).not.toEqual(prices)
  })

  it.each([5, 80, 1000])('keeps about %i events in play, however far the clock jumps', (live) => {
    const line = startLine({ live })
    expect(line.liveEvents).toHaveLength(live)
    // The jumps add up, and the last one is 400 days long, so the events in play at the start are
    // long over by then.
    for (const hours of [1, 5, 24 * 400]) {
      now += hours * hour
      // The bounds are loose because matches end and begin at their own times. For 80 events they
      // allow 71 to 139, for 5 events 3 to 64.
      expect(line.liveEvents.length).toBeGreaterThanOrEqual(Math.floor(live * 0.9) - 1)
      expect(line.liveEvents.length).toBeLessThan(live + 60)
      expect(line.selections('OUTRIGHT').length).toBeGreaterThan(10)
    }
  })

  it('moves about one price in twenty each second, and none while it is frozen', () => {
    const line = startLine()
    const before = pricesOf(line)
    now += 1000
    const moved = pricesOf(line)
    const share = moved.filter((price, index) => price !== before[index]).length / before.length
    // A market's sway takes a new step once in 20 seconds, at an offset that depends on its id.
    // One second therefore moves about 5 per cent of the prices; the limits leave room for
    // rounding and for uneven offsets.
    expect(share).toBeGreaterThan(0.03)
    expect(share).toBeLessThan(0.07)

    line.freeze()
    now += hour
    expect(pricesOf(line)).toEqual(moved)
    // Thawing goes on from the moment of the freeze. If the hour in between were counted, the
    // prices would differ here.
    line.freeze(false)
    expect(pricesOf(line)).toEqual(moved)
  })

  it('runs as fast as it is told, and tells kick-offs by the real clock', () => {
    const event = first(startLine({ speed: 60 }).events.filter(({ state }) => state === 'coming'))
    // From 1 ms before the kick-off to 1000 ms after it by the real clock. At speed 60 that second
    // is 60 seconds of the match.
    now = event.startsAt - 1
    expect(event.state).toBe('coming')
    now += 1001
    expect(event.second).toBe(60)
  })

  it('suspends an event for five seconds after a goal', () => {
    const line = startLine({ frozen: true })
    // The script already holds the whole match, so a goal can be found before the event has begun.
    // The line is frozen, so only the steps below move its time, and by exact seconds.
    const event = first(line.events.filter(({ state, script }) => state === 'coming' && script.final.score[0] > 0))
    const goal = first(event.script.incidents.filter(({ kind }) => kind === 'goal'))
    line.begin(event.id)
    line.step(goal.at - 1)
    expect(event).toMatchObject({ status: 'open', moment: { score: [0, 0] } })
    line.step()
    expect(event).toMatchObject({ status: 'suspended', moment: { score: goal.score } })
    expect(event.incidents).toContain(goal)
    // The halt lasts while the second is less than the goal's plus five. A goal at 600 suspends
    // the event from 600 to 604, and at 605 it is open again.
    line.step(5)
    expect(event.status).toBe('open')
  })

  it('prices every market of every sport soundly from kick-off to the end, and then decides it', () => {
    const line = startLine({ frozen: true, live: 200 })
    const events = line.events.filter(
      ({ state, isOutright, league }) => state === 'live' || isOutright || !league.sport.live,
    )
    // Faults are gathered and compared once at the end, so a failure names all the events and
    // markets concerned, each a single time.
    const faults = new Set<string>()
    for (let turn = 0; turn < 20; turn++) {
      // The state is read again on each turn, since events end on the way: 20 turns of 600 seconds
      // make 3 hours and 20 minutes.
      for (const event of events.filter(({ state }) => state !== 'ended')) {
        // These are the limits to which `quotesOf` clamps. Asking that the price lies within them
        // also catches NaN, which fails both comparisons.
        if (!quotesOf(event).every(({ price }) => price >= 1.01 && price <= 101)) faults.add(event.name.en)
      }
      line.step(600)
    }
    for (const event of events) {
      // With no score given, the event keeps its script and is settled by how that would have
      // ended. Being ended is what makes all its markets decided.
      line.end(event.id)
      for (const market of event.markets) {
        const { of, places = 1, selectionTypes, marketTypeId } = market.template
        const results = market.runners.map((runner) => event.resultOf(market, runner))
        const winners = results.filter((result) => result === 'WIN').length
        // A market with a HOMEDRAW runner has overlapping selections, two of which win. Others
        // have one winner, or as many as there are places. A return goes to all runners of a
        // market alike, so looking at the first is enough.
        const expected = selectionTypes.includes('HOMEDRAW') ? 2 : places
        // Not every score is offered.
        const isSound = winners === expected || results[0] === 'RETURN' || (of === 'score' && winners === 0)
        if (!isSound) faults.add(`${marketTypeId}: ${results.join()}`)
      }
    }
    expect([...faults]).toEqual([])
  })

  it('settles the markets of a football match by its score', () => {
    const line = startLine()
    const event = first(line.liveEvents)
    line.end(event.id, [2, 1])
    // Real names give way to `host` and `guest`, so the expectations do not hang on who plays. The
    // second replacement takes any name before a bracket that does not start with h, which leaves
    // the host alone; `over 0.5` has no bracket and stays as it is.
    const winnersOf = (type: number) =>
      event.markets
        .filter(({ template }) => template.marketTypeId === type)
        .flatMap((market) => market.runners.filter((runner) => event.resultOf(market, runner) === 'WIN'))
        .map(({ name }) =>
          name.en.replace(event.competitors[0]?.name.en ?? '', 'host').replace(/^[^h].* \(/, 'guest ('),
        )
    expect(winnersOf(101)).toEqual(['host'])
    // The host leads by one. With -0.5 it still has 1.5 against 1 and wins, while the guest needs
    // at least +1.5, which makes 2.5 against 2.
    expect(winnersOf(103)).toEqual([
      'guest (+2.5)',
      'guest (+1.5)',
      'host (-0.5)',
      'host (+0.5)',
      'host (+1.5)',
      'host (+2.5)',
    ])
    // Three goals in all are over each line up to 2.5 and under those from 3.5 on.
    expect(winnersOf(104)).toEqual(['over 0.5', 'over 1.5', 'over 2.5', 'under 3.5', 'under 4.5'])
    expect([105, 111, 112, 113].flatMap(winnersOf)).toEqual(['Yes', '2:1', '3', 'Odd'])
  })
})

describe('the paths of the line', { timeout: 60_000 }, () => {
  it('show every kind of live event from the start', async () => {
    const { line, get } = await visit()
    const { events } = await get('events/inplay')
    const statuses = JSON.stringify(events.map(({ liveStatus }) => liveStatus))
    // The signs are sought in the text of all statuses together, so one live event that shows a
    // sign is enough.
    for (const sign of ['"DIRECT"', '"REVERSE"', '*', '"progress":"40:']) expect(statuses).toContain(sign)
    expect(events.some(({ markets }) => markets.length === 0)).toBe(true)
    expect(events.some(({ hasMarketWithZeroMargin }) => hasMarketWithZeroMargin)).toBe(true)
    const esports = line.liveEvents.filter(({ league }) => league.sport.family === 'ESport')
    expect(new Set(esports.map(({ league }) => league.region)).size).toBeGreaterThanOrEqual(3)
  })

  it.each([1, 30])('tell match clocks that a client can let run on by itself, at the speed %i', async (speed) => {
    const { line, get } = await visit({ speed })
    const directions = new Set<string>()
    for (let look = 0; look < 10; look++) {
      now += 7000
      for (const { id, liveStatus } of (await get('events/inplay')).events) {
        const sent = readClock(liveStatus)
        const event = line.find(id)
        if (!liveStatus || !sent || !event) continue
        const current = liveStatusOf(event, 'ru')
        // Does what a client would do: lets the sent clock run on from `createAt`. If 125 seconds
        // were sent 7 seconds ago, a direct clock shows 132 and a reverse one 118, stopping at 0.
        // That must equal a status worked out afresh.
        const passed = Math.floor((now - liveStatus.createAt) / 1000)
        const seconds = sent.timeDirection === 'DIRECT' ? sent.seconds + passed : Math.max(0, sent.seconds - passed)
        expect({ ...sent, seconds }).toEqual(readClock(current))
        expect(liveStatus.progress).toBe(current.progress)
        directions.add(sent.timeDirection)
      }
    }
    // Events without a clock are skipped above, so this makes sure that clocks of both directions
    // were really compared.
    expect(directions.size).toBe(2)
  })

  it('send most events unchanged from one second to the next', async () => {
    const { get } = await visit()
    const before = (await get('events/inplay')).events.map((event) => JSON.stringify(event))
    now += 1000
    const { events } = await get('events/inplay')
    const same = events.filter((event) => before.includes(JSON.stringify(event)))
    expect(same.length).toBeGreaterThan(events.length / 2)
    // Were all events the same, nothing would have moved and the check above would prove little.
    expect(same.length).toBeLessThan(events.length)
  })

  it('send a league in full once, and of an outright one market only', async () => {
    const { get } = await visit()
    const { events } = await get('events/all?league_id=1001')
    expect(events[0]?.league).toMatchObject({ id: 1001, sport: { family: 'Soccer' }, region: { url: 'russia' } })
    expect(events[1]?.league).toEqual({ id: 1001 })
    const outrights = events.filter(({ betline }) => betline === 'outright')
    // Lists take only the last offered market of an outright. The path for a single event, asked
    // below, sends them all.
    expect(outrights.map(({ markets }) => markets.length)).toEqual([1, 1])
    const whole = await Promise.all(outrights.map(({ id }) => get<SentEvent>(`event/all?eventId=${id}`)))
    expect(new Set(whole.map(({ markets }) => markets.length))).toEqual(new Set([1, 2]))
  })

  // Each row pairs a query with the same choice made on the line's own events. `prematch` counts
  // its span in minutes, so 180 is three hours, while `all` takes timestamps in milliseconds.
  it.each<[string, (event: LineEvent) => boolean]>([
    ['prematch?from=0&to=180', (event) => event.state === 'coming' && event.startsAt <= start + 3 * hour],
    [`all?from=${start + 24 * hour}`, ({ startsAt }) => startsAt >= start + 24 * hour],
    [`all?from=${start}&to=${start + 1}`, ({ state }) => state === 'live'],
    ['inplay?family=esport', ({ state, league }) => state === 'live' && league.sport.id === 5],
    ['all?sport_id=1&region_id=101', ({ league }) => league.region.id === 101],
    ['all?zeroMarginMarkets=true', ({ league, isOutright }) => league.zeroMargin === true && !isOutright],
  ])('select events/%s', async (path, isMeant) => {
    const { line, get } = await visit()
    const meant = line.events.filter(isMeant).map(({ id }) => id)
    // Without this, a filter that matches nothing would agree with an empty answer. The next
    // comparison also demands the line's own order.
    expect(meant).not.toEqual([])
    expect((await get(`events/${path}`)).events.map(({ id }) => id)).toEqual(meant)
  })

  it('answer changes with the whole list, until the tag is ten minutes old', async () => {
    const { line, get } = await visit()
    const { vtag, totalCount } = await get('events/inplay')
    const { event, runner } = first(line.selections('LIVE'))
    line.setPrice(runner, 7.5)
    const { data } = await get(`changes/inplay?vtag=${vtag}`)
    // A single price was changed, yet the answer holds as many events as the full list did.
    expect(data).toHaveLength(totalCount)
    expect(data.find(({ id }) => id === event)?.markets[0]?.runners[0]).toMatchObject({ id: runner, priceStr: '7.50' })

    now += 601_000
    expect(await get(`changes/inplay?vtag=${vtag}`)).toEqual({ totalCount: 0, vtag: 'invalid', data: [] })
    expect(await get(`headline-matches/changes?allVtag=${vtag}`)).toMatchObject({ events: { vtag: 'invalid' } })
  })

  it('show an ended event as closed for ten minutes, and then miss it', async () => {
    const { line, get } = await visit()
    const { id } = first(line.liveEvents)
    line.end(id)
    expect((await get('events/all')).events.map((event) => event.id)).not.toContain(id)
    expect(await get(`event/all?eventId=${id}`)).toMatchObject({ open: false, status: 'CLOSED', markets: [] })
    // Exactly ten minutes are enough, because the limit itself already counts as missing. The line
    // can still find the event by id, with its history up to the final moment.
    now += 600_000
    expect(await get(`event/all?eventId=${id}`)).toMatchObject({ errorCode: 'MISSING' })
    expect(line.find(id)?.history.at(-1)?.stage.phase).toBe('POST_GAME')
  })

  it('count in the tree of sports what the lists hold, and find it by name', async () => {
    const { get } = await visit()
    const sports = await get<ReturnType<Wire['tree']>>('sports?betlines=inplay')
    const leagues = sports.flatMap(({ regions }) => regions.flatMap((region) => region.leagues))
    const { events } = await get('events/inplay?league_id=1001')
    expect(leagues[0]).toMatchObject({ id: 1001, inplay: events.length, prematch: 0 })
    const { id, name } = first(events)
    // Upper case shows that the search ignores case.
    const found = await get<SentEvent[]>(`search?q=${encodeURIComponent(name.toUpperCase())}`)
    expect(found.find((event) => event.id === id)?.league).toHaveProperty('sport.name', 'Футбол')
  })

  it('take the favourites from the session, never from the address', async () => {
    const { line, visitor, get } = await visit()
    // Nobody is logged in yet, so the login in the address must not open anything. Further down
    // the same address is sent by another customer, who gets their own favourites.
    expect(await get('events/all?favorite=true&login=1000001-1')).toMatchObject({ errorCode: 'ACCESS_DENIED' })
    await visitor.logIn('1000008')
    const { id } = first(line.liveEvents)
    const add = (eventIds: number[]) =>
      doFavoriteSportEventsAdd(visitor, ({ mutations }) => mutations.customer.matches.addMatches, {
        options: { eventIds },
      })
    await add([id])
    await expect(add(line.events.map((event) => event.id))).rejects.toMatchObject({ errorCode: 'LIMIT_EXCEEDED' })
    // Also shows that the refused request added none of its events: only the first one is there.
    expect((await get('events/all?favorite=true&login=1000001-1')).events).toMatchObject([{ id }])

    // The same call adds the league the first time and removes it the second, so the order of the
    // two values matters.
    for (const isFavourite of [true, false]) {
      await doToggleCustomerLeague(visitor, ({ mutations }) => mutations.customer.leagues.toggleLeague, {
        options: { leagueKey: '1_1001' },
      })
      expect((await get('events/all?favoriteLeagues=true')).totalCount > 0).toBe(isFavourite)
    }
  })

  it('can be told to spoil an event, or to answer anything', async () => {
    const { line, get } = await visit()
    line.spoil(first(line.liveEvents).id)
    expect((await get('events/inplay')).events[0]).not.toHaveProperty('kickoff')
    // The answer is deliberately of the wrong shape, a number in place of a list, and has to
    // arrive just as it was given.
    backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/events/inplay', answer: { events: 3 } })
    expect(await get('events/inplay')).toEqual({ events: 3 })
  })
})
