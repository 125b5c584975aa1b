/*
 * Converts the markets of an event, with their runners, and the market groups of a sport into
 * records. Numeric ids become strings on the way. The status is passed down from event to market
 * to runner, so each level is built with the result of the one above. The kind of a market is
 * recognised by the sequence of its selection tags.
 */
import { RunnerTag } from '../wire/enums'
import type { MarketGroupResponse, MarketResponse, RunnerResponse } from '../wire/types'
import { MarketTypeSign, SportEventStatus } from './enums'
import type { BuildSportOptions } from './options'
import type { Market, MarketGroup, Runner } from './types'

/** The order of the tags counts. */
const signsByTags = new Map([
  [[RunnerTag.HOME, RunnerTag.DRAW, RunnerTag.AWAY].join(), MarketTypeSign.HomeDrawAway],
  [[RunnerTag.HOME, RunnerTag.AWAY].join(), MarketTypeSign.HomeAway],
  [[RunnerTag.YES, RunnerTag.NO].join(), MarketTypeSign.YesNo],
  [[RunnerTag.UNDER, RunnerTag.OVER].join(), MarketTypeSign.UnderOver],
  [[RunnerTag.ODD, RunnerTag.EVEN].join(), MarketTypeSign.OddEven],
])

/** Nothing is open inside something that is not, whatever its own flag says. */
function statusWithin(parent: SportEventStatus, open: boolean): SportEventStatus {
  // In a suspended event a market flagged open is suspended, and so are its open runners in turn.
  return parent === SportEventStatus.Open && open ? SportEventStatus.Open : SportEventStatus.Suspended
}

function buildRunner(
  runner: RunnerResponse,
  eventId: string,
  marketId: string,
  marketStatus: SportEventStatus,
): Runner {
  // The server's own price text is preferred; without it, a price of 1.5 is shown as "1.50".
  return {
    eventId,
    marketId,
    id: String(runner.id),
    name: runner.name,
    value: runner.priceStr || runner.price.toFixed(2),
    price: runner.price,
    status: statusWithin(marketStatus, runner.open),
    column: runner.c,
    row: runner.r,
    handicap: runner.handicap,
  }
}

/** Only the first three columns ever get a label. Of two runners in one column a list shows the later one. */
function getColumnTags({ runners }: MarketResponse): (RunnerTag | undefined)[] {
  // Only the first tag of a runner counts. A column without a runner gives `undefined`, so the
  // result has three places whatever the market holds.
  const tags = new Map(runners.map(({ c, tags: [tag] }) => [c, tag]))
  return [0, 1, 2].map((column) => tags.get(column))
}

export function buildMarkets(
  markets: readonly MarketResponse[] | undefined,
  { eventId, eventStatus }: { eventId: string; eventStatus: SportEventStatus },
  { canUseZeroMargin }: Pick<BuildSportOptions, 'canUseZeroMargin'>,
): Market[] {
  return (markets ?? []).map((market) => {
    const { name, cols: columns, selectionTypes = [], hasZeroMargin = false } = market
    const id = String(market.id)
    const status = statusWithin(eventStatus, market.open)
    // The tags are joined into text because a Map compares arrays by identity, not by content. Yes
    // before No is found, but No before Yes falls to `Default`, as do missing tags.
    const sign = signsByTags.get(selectionTypes.join()) ?? MarketTypeSign.Default
    // `hasZeroMargin` needs both the option and the server's flag.
    return {
      eventId,
      id,
      name,
      type: { id: String(market.marketTypeId), name, columns, sign, columnTags: getColumnTags(market) },
      isPrimary: market.primary,
      status,
      runners: market.runners.map((runner) => buildRunner(runner, eventId, id, status)),
      columns,
      handicap: market.handicap,
      hasZeroMargin: canUseZeroMargin && hasZeroMargin,
    }
  })
}

/**
 * The type ids become strings like `type.id` of a market, so that the two can be compared
 * directly.
 */
export function buildMarketGroups(groups: readonly MarketGroupResponse[] = []): MarketGroup[] {
  return groups.map(({ id, name, marketTypeIds }) => ({
    id: String(id),
    name,
    marketTypeIds: marketTypeIds.map(String),
  }))
}
