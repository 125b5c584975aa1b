/*
 * Checks that the store of chosen runners keeps their order, refuses duplicates and parses its ids
 * back into runners.
 */
import { expect, it } from 'vitest'
import { getSlipEntryId, useSlipSelectedEntriesStore } from '.'

it('holds the chosen runners in order, each once', () => {
  const selected = useSlipSelectedEntriesStore()
  const first = { event: 12, market: 34, runner: 56 }
  const second = { event: 1, market: 2, runner: 3 }
  // The repeated `first` neither adds an entry nor moves the old one.
  for (const runner of [first, second, first]) selected.addToSelectedEntriesIds(getSlipEntryId(runner))
  expect(selected.selectedEntriesIds).toEqual(['12**34**56', '1**2**3'])
  expect(selected.selectedEventsInfo).toEqual([first, second])

  selected.removeFromSelectedEntriesIds('12**34**56')
  expect(selected.selectedEventsInfo).toEqual([second])
})
