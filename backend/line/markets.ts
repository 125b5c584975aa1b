/*
 * Turns market templates into the markets and runners of one event, and works out a runner's
 * chance from a forecast. Ids are built by arithmetic, so the event is found from a market's or
 * runner's id by division alone. For exact scores and ranges the chance is read from the runner's
 * English name, so changing such a name changes the calculation too.
 */
import type { Text } from '../demo.ts'
import { fill, type Competitor, type MarketTemplate, type RunnerTemplate } from './catalogue.ts'
import type { Forecast } from './forecast.ts'

export interface Market {
  readonly id: number
  readonly template: MarketTemplate
  readonly name: Text
  /** The handicap or total that it is about. */
  readonly line: number | undefined
  readonly runners: readonly Runner[]
}

export interface Runner {
  readonly id: number
  readonly template: RunnerTemplate
  readonly name: Text
  readonly handicap: string | undefined
  /** Whom it stands for in an outright. */
  readonly competitor: Competitor | undefined
}

/** The id of an event with two more digits is a market's, and with another two a runner's. */
const idsBelow = 100

export function eventIdOfMarket(marketId: number): number {
  return Math.floor(marketId / idsBelow)
}

/**
 * Runner 120305 belongs to market 1203 and so to event 12.
 */
export function eventIdOfRunner(runnerId: number): number {
  return Math.floor(runnerId / idsBelow ** 2)
}

/**
 * Ids follow the order of the templates and their lines, so reordering either renumbers the
 * markets. A hundredth market of event 12 would get the id 1300, which reads back as event 13;
 * runners have the same limit within a market.
 */
export function createMarkets(
  eventId: number,
  templates: readonly MarketTemplate[],
  competitors: readonly Competitor[],
): Market[] {
  const sides = { host: competitors[0]?.name ?? '', guest: competitors[1]?.name ?? '' }
  const signed = (line: number) => (line > 0 ? `+${line}` : String(line))
  // A template without lines still makes one market, while an empty list of lines makes none.
  return templates
    .flatMap((template) => (template.lines ?? [undefined]).map((line) => ({ template, line })))
    .map(({ template, line }, index) => {
      const id = eventId * idsBelow + index + 1
      const words = {
        ...sides,
        ...(line !== undefined && { line: String(line), '+line': signed(line), '-line': signed(-line) }),
      }
      // In a market on the field the template's runner is repeated for each competitor, with `r`
      // as the competitor's position.
      const runners = template.runners
        .flatMap((runner): { runner: RunnerTemplate; competitor?: Competitor }[] =>
          template.of === 'field'
            ? competitors.map((competitor, r) => ({ runner: { ...runner, r }, competitor }))
            : [{ runner }],
        )
        .map(({ runner, competitor }, place) => ({
          id: id * idsBelow + place + 1,
          template: runner,
          name: fill(runner.name, { ...words, competitor: competitor?.name ?? '' }),
          handicap: runner.handicap && fill(runner.handicap, words).en,
          competitor,
        }))
      return { id, template, name: fill(template.name, words), line, runners }
    })
}

/** A market on the winner that offers no draw. Level scores give the stakes back. */
export function isTwoWay({ template }: Market): boolean {
  return template.of === 'winner' && template.runners.length === 2
}

/** The chance of a runner whose market is about the score. */
export function chanceOf(market: Market, { template: runner, name }: Runner, forecast: Forecast): number {
  const { line = 0, template } = market
  const [tag = ''] = runner.tags
  // Any other tag gets the remainder, so the two runners of a pair add up to 1.
  const either = (first: string, chance: number) => (tag === first ? chance : 1 - chance)
  switch (template.of) {
    case 'winner': {
      const host = forecast.leadAbove(0.5)
      const guest = 1 - forecast.leadAbove(-0.5)
      // A double chance has both its outcomes in its tag: "HOMEDRAW".
      const chance =
        (tag.includes('HOME') ? host : 0) +
        (tag.includes('AWAY') ? guest : 0) +
        (tag.includes('DRAW') ? 1 - host - guest : 0)
      // With 0.5 for the host and 0.3 for the guest, "HOMEDRAW" has 0.7. Without a draw on offer
      // the two are scaled to 0.625 and 0.375.
      return isTwoWay(market) && host + guest > 0 ? chance / (host + guest) : chance
    }
    case 'difference':
      // A line of -1.5 asks for a host's lead above 1.5.
      return either('HOME', forecast.leadAbove(-line))
    case 'hostTotal':
    case 'guestTotal':
      return either('OVER', forecast.sideAbove(template.of === 'hostTotal' ? 0 : 1, line))
    case 'bothScore':
      return either('YES', forecast.sideAbove(0, 0.5) * forecast.sideAbove(1, 0.5))
    case 'score': {
      const [host = 0, guest = 0] = name.en.split(':').map(Number)
      return forecast.exactly([host, guest])
    }
    default: {
      if (tag === 'EVEN' || tag === 'ODD') return either('EVEN', forecast.evenTotal)
      if (tag !== 'RANGE') return either('OVER', forecast.totalAbove(line))
      // "2" is the chance above 1.5 less that above 2.5; "3+" is all above 2.5.
      const total = Number.parseInt(name.en)
      return forecast.totalAbove(total - 0.5) - (name.en.endsWith('+') ? 0 : forecast.totalAbove(total + 0.5))
    }
  }
}
