import { KickoffPeriod } from '@/api'
import { isNil } from '@/core/guards'
import { differIn } from './comparisons'
import type { SportlineType } from './enums'
import { isKickoffPeriod, isSportlineType } from './guards'
import type { DateTimeRange, SportsListFilter } from './types'

/** All the ways in which a filter bar says what it wants. */
export type SportsListFilterValue = SportlineType | KickoffPeriod | DateTimeRange | SportsListFilter | null | undefined

export const defaultSportsListFilter: Readonly<SportsListFilter> = Object.freeze({
  activeKickoffPeriod: KickoffPeriod.ALL,
})

/** A kind of event and a kick-off period exclude each other; the kind wins. */
export function normalizeSportsListFilter(value?: SportsListFilterValue): SportsListFilter | null {
  if (isNil(value)) return null
  if (isSportlineType(value)) return { activeKickoffPeriod: KickoffPeriod.ALL, sportlineType: value }
  if (isKickoffPeriod(value)) return { activeKickoffPeriod: value }
  const { sportlineType, activeKickoffPeriod, from, to }: Partial<SportsListFilter> & DateTimeRange = value
  if (sportlineType !== undefined) return { activeKickoffPeriod: KickoffPeriod.ALL, sportlineType }
  if (activeKickoffPeriod) return value as SportsListFilter
  return { activeKickoffPeriod: KickoffPeriod.CUSTOM, customDateFrom: from, customDateTo: to }
}

/** Whether two values ask for different events; dates count only in a custom period. */
export function isSportsListFilterValueChanged(held: SportsListFilterValue, next: SportsListFilterValue): boolean {
  const a = normalizeSportsListFilter(held)
  const b = normalizeSportsListFilter(next)
  if (!a || !b) return a !== b
  if (differIn(a, b, ['activeKickoffPeriod', 'sportlineType'])) return true
  return a.activeKickoffPeriod === KickoffPeriod.CUSTOM && differIn(a, b, ['customDateFrom', 'customDateTo'])
}

export function isSportsListFilterChanged(held?: SportsListFilter | null, next?: SportsListFilter | null): boolean {
  if (!held || !next) return held !== next
  return differIn(held, next, ['activeKickoffPeriod', 'customDateFrom', 'customDateTo', 'sportlineType'])
}
