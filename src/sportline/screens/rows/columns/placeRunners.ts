import { logger } from '@/core/logging'
import { defaultMarketColumnsBySport, type Market, type MarketType, type Runner, type Sport } from '@/sportline/data'

export interface MarketColumnsOptions {
  /** A market with fewer columns than its sport usually has is spread over that many slots. */
  preferSportCount: boolean
}

export const defaultMarketColumnsOptions: Readonly<MarketColumnsOptions> = { preferSportCount: false }

/** The slot of each column, by the number of columns and of slots. */
const layouts: Readonly<Record<number, Readonly<Record<number, readonly number[]>>>> = {
  2: { 2: [0, 1], 3: [0, 2] },
  3: { 2: [0, 1, 2], 3: [0, 1, 2] },
}

/** A row is laid out again with every price; the server needs to hear of each fault once. */
const reported = new Set<string>()

function isNews(fault: string): boolean {
  return !reported.has(fault) && Boolean(reported.add(fault))
}

function getLayout(columns: number, slotCount: number, eventId: string | undefined) {
  const layout = layouts[columns]?.[slotCount]
  if (layout) return { layout, slotCount }

  const counts = `${columns}:${slotCount}`
  if (isNews(counts)) logger.warn(`Cant find map size ${layouts[columns] ? counts : `${columns} for event ${eventId}`}`)
  return { layout: Array.from({ length: columns }, (_, column) => column), slotCount: columns }
}

/** The price slots of one row, from left to right; a slot without a runner stays empty. */
export function placeRunnersInColumns(
  {
    market,
    marketType,
    sport,
  }: { market?: Market | null | undefined; marketType?: MarketType | null | undefined; sport?: Sport | undefined },
  { preferSportCount }: MarketColumnsOptions,
): (Runner | undefined)[] {
  const columns = (market?.type ?? marketType)?.columns ?? 0
  const sportFamily = sport?.representation.family ?? ''
  const sportCount = defaultMarketColumnsBySport[sportFamily]?.size
  const wantedCount =
    preferSportCount && sportCount
      ? Math.max(sportCount, columns)
      : columns || (market ? market.runners.length : 3) || sportCount || 3

  const { layout, slotCount } = getLayout(columns || wantedCount, wantedCount, market?.eventId)
  const slots = Array.from<Runner | undefined>({ length: slotCount })

  for (const runner of market?.runners ?? []) {
    const place = layout[runner.column]
    if (place === undefined) continue
    if (slots[place] && isNews(`${runner.eventId}_${runner.marketId}`)) {
      const details = { sportFamily, eventId: runner.eventId, market, runner, place }
      logger.error(new Error('Create events list columns collision. Runners has same column value.'), details)
    }
    slots[place] = runner
  }
  return slots
}
