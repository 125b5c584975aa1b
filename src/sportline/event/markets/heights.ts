// The heights of the style sheets, for the empty boxes that stand in for groups and rows far from the screen.
import { getMarketRows, type MarketRow, type MarketsListGroup } from './marketGroups'

const header = 44
const button = 44
const gap = 4
const bodyInset = 8

/** A row of more than three cells has no grid: its buttons stand one below the other. */
function getRowPixels({ runners }: MarketRow): number {
  return (runners.length > 3 ? runners.length : 1) * (button + gap)
}

export function getRowHeight(row: MarketRow): string {
  return `${getRowPixels(row)}px`
}

export function getGroupHeight({ markets, isOpened }: MarketsListGroup): string {
  if (!isOpened) return `${header}px`
  return `${markets.flatMap(getMarketRows).reduce((sum, row) => sum + getRowPixels(row), header + bodyInset)}px`
}
