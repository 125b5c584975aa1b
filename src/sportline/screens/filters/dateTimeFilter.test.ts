/*
 * Drives the mounted date bar by taps and field input, and reads the result from the filter it
 * shares with its owner. The clock is set by hand, since the ranges on offer depend on it.
 */
import { KickoffPeriod } from '@/api'
import { SportlineType } from '@/sportline/data'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { mountBar, setClock, time } from '../testing/dateTimeBar'

const { ALL, CUSTOM, SIXHOURS } = KickoffPeriod

it('returns from the calendar to the tab before, and offers the last range again until it has ended', async () => {
  setClock('2030-06-15T12:00')
  const { tap, cancel, field, filter, labels, range } = mountBar({ activeKickoffPeriod: SIXHOURS })
  await tap('DATE_RANGE')
  await field('to').setValue('2030-06-20')
  await cancel()
  expect(filter.value).toEqual({ activeKickoffPeriod: SIXHOURS })
  expect(labels()).toEqual([])

  await tap('DATE_RANGE')
  expect(labels()).toEqual(['15.06.2030', '20.06.2030'])
  await cancel()
  // The remembered range ended with 20 June, so the calendar falls back to the next 24 hours.
  setClock('2030-06-21T09:00')
  await tap('DATE_RANGE')
  expect(range()).toEqual({ from: time('2030-06-21T09:00'), to: time('2030-06-22T09:00') })
})

it('keeps the date of a field that is cleared', async () => {
  setClock('2030-06-15T12:00')
  const start = {
    activeKickoffPeriod: CUSTOM,
    customDateFrom: time('2030-06-17T00:00'),
    customDateTo: time('2030-06-18T10:00'),
  }
  const { field, filter } = mountBar(start)
  await field('from').setValue('')
  expect(field('from').element.value).toBe('2030-06-17')
  // Identity matters here: the same object means that clearing the field wrote no filter at all.
  expect(filter.value).toBe(start)
})

it('marks the live tab, whose kind is 0, and follows its owner away from it', async () => {
  const { tap, filter, activeTab } = mountBar()
  await tap('LIVE')
  expect(filter.value).toEqual({ activeKickoffPeriod: ALL, sportlineType: SportlineType.Live })
  expect(activeTab()).toContain('tab-LIVE')
  // The owner drops the kind without a tap, so the marked tab has to be derived from the filter.
  filter.value = { activeKickoffPeriod: ALL }
  await nextTick()
  expect(activeTab()).toContain('tab-ALL')
})
