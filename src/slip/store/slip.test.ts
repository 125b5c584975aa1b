/*
 * Checks that the selection store and the slip module's count agree as runners are added and
 * removed. Stores and event bus are reset after each test, so no selection leaks into the next.
 */
import { resetEventsBus } from '@/core/bus'
import { resetRootStore } from '@/core/app/stores/modules'
import { afterEach, expect, it } from 'vitest'
import { getSlipEntryId, useSlipModule, useSlipSelectedEntriesStore } from '..'

afterEach(() => {
  resetRootStore()
  resetEventsBus()
})

it('counts the chosen runners, each once', () => {
  const { getters } = useSlipModule()
  const selected = useSlipSelectedEntriesStore()
  const first = { event: 12, market: 34, runner: 56 }
  const second = { event: 1, market: 2, runner: 3 }
  // The first runner is added twice, yet two ids are expected, in the order of their first adding.
  for (const runner of [first, second, first]) selected.addToSelectedEntriesIds(getSlipEntryId(runner))
  expect(selected.selectedEntriesIds).toEqual(['12**34**56', '1**2**3'])
  expect([selected.selectedEventsInfo, getters.slipEventsCount]).toEqual([[first, second], 2])

  selected.removeFromSelectedEntriesIds('12**34**56')
  expect([selected.selectedEventsInfo, getters.slipEventsCount]).toEqual([[second], 1])
})
