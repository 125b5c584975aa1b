/*
 * Turns the flat list of an event's markets into what is drawn: the groups worth a tab, runs of
 * neighbouring markets of one name, and the rows of cells inside a market. Markets are taken in
 * the order they come, so one name can head several runs. No state is kept here; the closed names
 * are passed in.
 */
import type { Market, MarketGroup, Runner } from '@/sportline/data'
import { toSlipMarket, type SlipMarket } from '@/sportline/screens'

/** The tabs that are no market group. */
export enum MarketsTabId {
  All = 'tabAll',
  Statistic = 'tabStatistic',
}

/** A run of markets of one name. */
export interface MarketsListGroup {
  /** The name. Two runs of one name open and close together. */
  id: string
  /** Tells such runs apart. */
  key: string
  title: string
  markets: readonly Market[]
  isOpened: boolean
  hasZeroMargin: boolean
}

export interface MarketRow {
  key: string
  market: SlipMarket
  /** In the order of the columns; a place without a runner stays empty. */
  runners: readonly (Runner | undefined)[]
}

export function getOfferedMarketGroups(groups: readonly MarketGroup[], markets: readonly Market[]): MarketGroup[] {
  const offered = new Set(markets.map(({ type }) => type.id))
  return groups.filter(({ marketTypeIds }) => marketTypeIds.some((id) => offered.has(id)))
}

export function groupMarkets(markets: readonly Market[], closedNames: readonly string[]): MarketsListGroup[] {
  const runs: { name: string; markets: Market[] }[] = []
  for (const market of markets) {
    const run = runs.at(-1)
    if (run?.name === market.name) run.markets.push(market)
    else runs.push({ name: market.name, markets: [market] })
  }

  const counts = new Map<string, number>()
  return runs.map(({ name, markets: own }) => {
    // Counting per name keeps keys unique: A, A, B, A makes three runs with the keys 1_A, 1_B and
    // 2_A.
    const count = (counts.get(name) ?? 0) + 1
    counts.set(name, count)
    return {
      id: name,
      key: `${count}_${name}`,
      title: name,
      markets: own,
      isOpened: !closedNames.includes(name),
      hasZeroMargin: own.some(({ hasZeroMargin }) => hasZeroMargin),
    }
  })
}

export function getMarketRows(market: Market): MarketRow[] {
  const { columns } = market.type
  const rows = new Map<number, (Runner | undefined)[]>()
  for (const runner of market.runners) {
    const cells = rows.get(runner.row) ?? Array.from<Runner | undefined>({ length: columns })
    cells[runner.column] = runner
    rows.set(runner.row, cells)
  }
  // Rows come in the order of their first runner, hence the sort. Spreading the cells turns holes
  // into undefined: with one column, a runner in column 2 gives three cells, the first two empty.
  // Without a column count the empty places are dropped.
  return [...rows]
    .sort(([one], [other]) => one - other)
    .map(([row, cells]) => ({
      key: `${market.id}_${row}`,
      market: toSlipMarket(market),
      runners: columns ? [...cells] : cells.filter(Boolean),
    }))
}
