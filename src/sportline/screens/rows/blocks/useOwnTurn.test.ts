/*
 * Checks when a changed sport element is shown: a long list one timer later, a short or fully
 * locked one at once. Fake timers hold the delayed step back, so each test can look at the state
 * in between.
 */
import { SportEventStatus, type SportElement } from '@/sportline/data'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { useOwnTurn } from './useOwnTurn'

function sport(total: number, status = SportEventStatus.Open) {
  const leagues = [{ sportEvents: [{ sportEvent: { status } }] }]
  return { key: 'soccer', counters: { total }, regions: [{ leagues }] } as unknown as SportElement
}

beforeEach(() => void vi.useFakeTimers())

it('never lets a long list that waited for its turn replace a later one', async () => {
  const [first, long, short] = [sport(200), sport(201), sport(3)]
  const element = shallowRef(first)
  const shown = useOwnTurn(() => element.value)

  // 201 events are a long list, so this one only sets a timer. The 3 that follow are shown at once
  // and must cancel it, or running the timers would bring the 201 back.
  element.value = long
  await nextTick()
  expect(shown.value).toBe(first)

  element.value = short
  await nextTick()
  vi.runAllTimers()
  expect(shown.value).toBe(short)
})

it('locks the prices of a long list at once', async () => {
  const element = shallowRef(sport(200))
  const shown = useOwnTurn(() => element.value)

  element.value = sport(200, SportEventStatus.Suspended)
  await nextTick()
  expect(shown.value).toBe(element.value)
})
