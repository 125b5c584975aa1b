/*
 * Shows the line as a section of the control panel and carries out the controls shown there. The
 * view reads events afresh from the world's line and makes a row of each, with controls that name
 * a path and the values to send. The last word of that path picks an entry in `actions`, which
 * passes the values on to a method of the line. Nothing is remembered here: the next view shows
 * what the line has become.
 */
import { Refusal, type Route } from '../area.ts'
import { numberIn, readJson, type Control, type Row, type Section } from '../sections.ts'
import type { LineEvent } from './event.ts'
import type { Line } from './line.ts'
import { searchEvents } from './lists.ts'
import { liveStatusOf } from './liveStatus.ts'
import type { Score } from './script.ts'

const mostShown = 12

export const lineSection: Section = {
  id: 'line',
  title: 'Line',
  order: 30,
  search: 'Find an event by name, league or id',
  // A search that is blank after trimming counts as none and shows the events in play. Otherwise
  // the event with exactly that id comes first, so that the cut to `mostShown` cannot drop it.
  view: ({ world: { line }, query }) => {
    const { events, liveEvents, clock } = line
    const text = query.get('search')?.trim()
    const found = text ? [...events.filter(({ id }) => String(id) === text), ...searchEvents(events, text)] : liveEvents
    return {
      note: `${liveEvents.length} events are in play and ${events.length - liveEvents.length} to come. The line ${clock.isFrozen ? 'is frozen' : 'moves'}.`,
      controls: [
        control(clock.isFrozen ? 'Let it move' : 'Freeze', 'freeze', { isFrozen: !clock.isFrozen }),
        control('A minute on', 'step', { seconds: 60 }),
        control('An hour on', 'step', { seconds: 3600 }),
      ],
      rows: found.slice(0, mostShown).map(rowOf),
    }
  },
}

/**
 * The action has to be a key of `actions`, or no route made below answers the control.
 */
function control(label: string, action: string, values: Record<string, unknown>): Control {
  return { label, call: `POST /backend/line/${action}`, values }
}

function rowOf(event: LineEvent): Row {
  const { id, name, league, state, mainMarkets, isSpoilt } = event
  // The status is worked out for coming events too, but only shown for live ones. `progress` is
  // absent where the sport has neither a running clock nor a game score, hence the default.
  const { stage, score, progress = '' } = liveStatusOf(event, 'en')
  const prices = mainMarkets.map((market) => event.quotesOf(market).map(({ price }) => price.toFixed(2)))
  const choices = mainMarkets.flatMap((market) =>
    market.runners.map((runner) => ({ value: runner.id, label: `${market.name.en}: ${runner.name.en}` })),
  )
  const priceFields = [
    { name: 'id', label: 'Outcome', isNumber: true, choices },
    { name: 'price', label: 'Price', isNumber: true, placeholder: 'let it move' },
  ]
  // Suspend or Reopen depends on a bar on the event itself; one on a market or runner shows only
  // in that one's own status. "Set" sends no fixed id, because its id is the outcome chosen in the
  // field.
  return {
    id,
    title: `${name.en} (${name.ru})`,
    lines: [
      `${id}, ${league.sport.name.en}, ${league.name.en}`,
      state === 'live'
        ? `${stage}, ${score} ${progress}`
        : `Begins ${new Date(event.startsAt).toLocaleString('en-GB')}`,
      `${event.status}: ${prices.map((ofMarket) => ofMarket.join(' ')).join(' | ')}`,
    ],
    controls: [
      ...(state === 'coming' && league.sport.live && !event.isOutright ? [control('Begin', 'begin', { id })] : []),
      event.barred.has(id) ? control('Reopen', 'reopen', { id }) : control('Suspend', 'suspend', { id }),
      control(isSpoilt ? 'Mend' : 'Spoil', 'spoil', { id, isSpoilt: !isSpoilt }),
      control('Remove', 'remove', { id }),
      { ...control('End', 'end', { id }), fields: [{ name: 'score', label: 'Score', placeholder: 'as it would' }] },
      ...(choices.length > 0 ? [{ ...control('Set', 'price', {}), fields: priceFields }] : []),
    ],
  }
}

/**
 * No score means that the event ends as it would have. "2:1" becomes [2, 1], while "2-1" or a bare
 * number is refused before the line is touched.
 */
function scoreIn({ score }: Readonly<Record<string, unknown>>): Score | undefined {
  if (score === undefined) return undefined
  const [, host, guest] = (typeof score === 'string' && /^(\d+):(\d+)$/.exec(score)) || []
  if (host === undefined) throw new Refusal('WRONG_VALUE', 'Write the score like 2:1.')
  return [Number(host), Number(guest)]
}

/**
 * For `freeze` and `spoil` only an explicit false turns the thing off, so a missing value turns it
 * on. For `price` a missing price releases the runner to move again.
 */
const actions: Record<string, (line: Line, told: Readonly<Record<string, unknown>>) => void> = {
  freeze: (line, told) => line.freeze(told['isFrozen'] !== false),
  step: (line, told) => line.step(numberIn(told, 'seconds', 0)),
  price: (line, told) =>
    line.setPrice(numberIn(told, 'id'), 'price' in told ? numberIn(told, 'price', 1.01) : undefined),
  suspend: (line, told) => line.suspend(numberIn(told, 'id')),
  close: (line, told) => line.close(numberIn(told, 'id')),
  reopen: (line, told) => line.reopen(numberIn(told, 'id')),
  begin: (line, told) => line.begin(numberIn(told, 'id')),
  end: (line, told) => line.end(numberIn(told, 'id'), scoreIn(told)),
  remove: (line, told) => line.remove(numberIn(told, 'id')),
  spoil: (line, told) => line.spoil(numberIn(told, 'id'), told['isSpoilt'] !== false),
}

/**
 * The action runs once the JSON has been read; a `Refusal` thrown by it rejects the route's
 * promise.
 */
export const lineControls = Object.fromEntries(
  Object.entries(actions).map(([name, act]): [string, Route] => [
    `POST /backend/line/${name}`,
    async (call) => act(call.world.line, await readJson(call)),
  ]),
)
