/*
 * Serves the line of events over plain routes: lists, changes, single events, search, the headline
 * and the crests of teams. A request first selects events by its path or query; then a `Wire` made
 * for its language and flags turns them into what the client reads. Lists carry the line's current
 * tag, and the client sends a tag back when it asks for changes.
 */
import { Content, Refusal, type Area, type RouteCall } from '../area.ts'
import type { LineEvent } from '../line/event.ts'
import { listOf, searchEvents, selectEvents, selectHeadline } from '../line/lists.ts'
import { lineControls, lineSection } from '../line/panel.ts'
import { Wire, wireBetlineOf } from '../line/wire.ts'

const mostFound = 100

export default {
  routes: {
    'GET /api-2/betline/events/:line': (call) => eventsAnswer(call, requested(call)),
    'GET /api-2/betline/changes/:line': (call) => changesAnswer(call, requested(call), 'vtag'),

    'GET /api-2/betline/event/:line': (call) => {
      const event = eventOf(call)
      if (!event || event.isMissing) throw new Refusal('MISSING', { ru: 'Событие не найдено', en: 'No such event' })
      return wireFor(call).standalone(event, { withAllMarkets: true })
    },

    'GET /api-2/betline/related/:line': (call) => {
      // When the event is not found, the league is undefined and no event of the list matches it.
      const league = eventOf(call)?.league
      return eventsAnswer(
        call,
        requested(call).filter((event) => event.league === league),
      )
    },

    'GET /api-2/betline/sports': (call) => wireFor(call).tree(selectEvents(call, listOf(call.query, 'betlines'))),

    'GET /api-2/betline/count/:line': (call) => ({
      hideClosed: 0,
      zeroMarginMarkets: requested(call).filter((event) => event.hasZeroMargin()).length,
    }),

    'GET /api-2/betline/search': (call) =>
      searchEvents(call.world.line.events, call.query.get('q') ?? '')
        .slice(0, mostFound)
        .map((event) => wireFor(call).standalone(event, { withAllMarkets: false })),

    'GET /api-2/betline/headline-matches': (call) =>
      headlineAnswer(call, call.query.get('merged') === 'true', (events) => eventsAnswer(call, events)),
    'GET /api-2/betline/headline-matches/changes': (call) =>
      headlineAnswer(call, call.query.has('allVtag'), (events, tagName) => changesAnswer(call, events, tagName)),

    'GET /crests/:colour/:letter': ({ params }) => drawCrest(params['colour'] ?? '', params['letter'] ?? ''),

    ...lineControls,
  },
  sections: [lineSection],
} satisfies Area

function wireFor({ world, language, query }: RouteCall): Wire {
  return new Wire(world.line, language, listOf(query, 'flags'))
}

function eventOf({ world, query }: RouteCall): LineEvent | undefined {
  return world.line.find(Number(query.get('eventId')))
}

/**
 * Without a line in the path, the selection is "all".
 */
function requested(call: RouteCall): LineEvent[] {
  return selectEvents(call, [call.params['line'] ?? 'all'])
}

function eventsAnswer(call: RouteCall, events: readonly LineEvent[]) {
  // A limit that is absent, zero or not a number becomes undefined, and `slice` then takes the
  // whole list. `totalCount` is taken before the cut: 300 events with a limit of 50 give a count
  // of 300 and 50 events.
  const limit = Number(call.query.get('limit')) || undefined
  return {
    totalCount: events.length,
    vtag: call.world.line.tag,
    enabled: true,
    events: wireFor(call).list(events.slice(0, limit)),
  }
}

/** The changes are the whole list again. */
function changesAnswer(call: RouteCall, events: readonly LineEvent[], tagName: string) {
  // A tag the line does not know gets the tag "invalid" and no data in place of a list.
  if (!call.world.line.knowsTag(call.query.get(tagName) ?? '')) return { totalCount: 0, vtag: 'invalid', data: [] }
  // The same answer as for a list, with `events` renamed to `data`.
  const { events: data, ...frame } = eventsAnswer(call, events)
  return { ...frame, data }
}

/**
 * Builds the headline for both full lists and changes; `answer` decides which. It is told the name
 * of the query parameter that holds the tag, as the merged headline has one tag and the split
 * headline has one for each half. The totals count all live and prematch events, not just those
 * selected.
 */
function headlineAnswer(
  { world }: RouteCall,
  isMerged: boolean,
  answer: (events: readonly LineEvent[], tagName: string) => object,
) {
  const { events } = world.line
  const live = events.filter((event) => wireBetlineOf(event) === 'inplay')
  const prematch = events.filter((event) => wireBetlineOf(event) === 'prematch')
  if (isMerged) {
    // Live events come first.
    const merged = [...selectHeadline(live), ...selectHeadline(prematch)]
    return { total: live.length + prematch.length, events: answer(merged, 'allVtag') }
  }
  return {
    liveTotal: live.length,
    prematchTotal: prematch.length,
    live: answer(selectHeadline(live), 'inplayHeadlineVtag'),
    prematch: answer(selectHeadline(prematch), 'prematchHeadlineVtag'),
  }
}

function drawCrest(colour: string, letter: string): Content {
  // Both values come from the address and end up in the markup, so the colour must be exactly six
  // hex digits, or else the default is used: "abc" gives 374151. Of the second value only a
  // leading letter of any alphabet is drawn, and "7" leaves the crest blank.
  const fill = /^[\dA-F]{6}$/i.test(colour) ? colour : '374151'
  return new Content(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><path d="M24 2l19 6v16c0 11-8 18-19 22C13 42 5 35 5 24V8z" fill="#${fill}"/>
<text x="24" y="31" fill="#fff" font-family="Roboto, sans-serif" font-weight="bold" font-size="22" text-anchor="middle">${/^\p{L}/u.exec(letter)?.[0] ?? ''}</text></svg>`,
  )
}
