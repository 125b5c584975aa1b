// The heights of the style sheets, for the empty boxes that stand in for groups and rows far from the screen.
import type { Market } from '@/sportline/data'
import type { MarketRow, MarketsListGroup } from './marketGroups'

const header = 44
const button = 44
const gap = 4
const bodyInset = 4 + 8

/** A row of more than three cells has no grid: its buttons stand one below the other. */
function getRowPixels(cells: number): number {
  return (cells > 3 ? cells : 1) * (button + gap)
}

/** It is worked out for every far group with every answer, so it only counts. */
function getMarketPixels({ runners, columns }: Market): number {
  return Math.ceil(runners.length / (columns || 1)) * getRowPixels(columns)
}

export function getRowHeight({ runners }: MarketRow): string {
  return `${getRowPixels(runners.length)}px`
}

export function getGroupHeight({ markets, isOpened }: MarketsListGroup): string {
  if (!isOpened) return `${header}px`
  return `${markets.reduce((sum, market) => sum + getMarketPixels(market), header + bodyInset)}px`
}
