/*
 * Helpers for tests of the date and time filter: a fixed clock, and the mounted bar with short
 * ways to read and press it. What the bar reports goes into `filter`, and the bar is drawn again
 * from there, so a test sees the whole round trip.
 */
import { KickoffPeriod } from '@/api'
import { ServerTime } from '@/core/utils/date'
import { normalizeSportsListFilter, type DateTimeRange, type SportsListFilter } from '@/sportline/data'
import { onTestFinished, vi } from 'vitest'
import { h, shallowRef } from 'vue'
import DateTimeFilter from '../filters/DateTimeFilter.vue'
import { mountOnPage } from './mountOnPage'

export const time = (text: string) => new Date(text).getTime()

export function setClock(now: string) {
  // Only `Date` is faked; timers still run for real. The server time is set after it, because
  // `Date.now()` must already give the fixed moment.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) })
  ServerTime.setServerTime(Date.now())
  onTestFinished(() => void vi.useRealTimers())
}

/** The bar under an owner that takes over what it reports, as the page does. */
export function mountBar(start: SportsListFilter = { activeKickoffPeriod: KickoffPeriod.ALL }) {
  const filter = shallowRef(start)
  // A value that normalises to nothing brings back the filter the bar started with.
  const take = (value: SportsListFilter | DateTimeRange) => (filter.value = normalizeSportsListFilter(value) ?? start)
  const { page, texts } = mountOnPage(() =>
    h(DateTimeFilter, {
      activeKickoffPeriod: filter.value.activeKickoffPeriod,
      activeSportlineType: filter.value.sportlineType,
      selectedRangeFrom: filter.value.customDateFrom ?? undefined,
      selectedRangeTo: filter.value.customDateTo ?? undefined,
      onSelectFilter: take,
      onSelectRange: take,
    }),
  )
  // Looks the input up at each call, so it also finds one that was drawn later.
  const field = (name: 'from' | 'to') => page.get<HTMLInputElement>(`.date-picker--${name} input`)
  return {
    filter,
    field,
    range: () => ({ from: filter.value.customDateFrom, to: filter.value.customDateTo }),
    labels: () => texts('.date-picker__label'),
    activeTab: () => page.get('[aria-selected=true]').classes(),
    tap: (tab: string) => page.get(`.tab-${tab}`).trigger('click'),
    cancel: () => page.get('.custom-range-select__cancel').trigger('click'),
  }
}
