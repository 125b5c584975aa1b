/*
 * Runs price taps and refreshed line answers through the real stores, bus and slip against a test
 * backend. A tap goes out as a bus event, which the global events store hands to the slip, and a
 * refresh passes a live list to the same storage action that the line's stores use. The first case
 * covers the time before the slip's code is loaded, the second the way back from a new answer to
 * the slip's entries.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { getSlipEntryId, useSlipSelectedEntriesStore, type SlipListItem } from '@/slip'
import { useSlipStore } from '@/slip/slip.store'
import { beforeEach, expect, it, vi } from 'vitest'
import { getSportlineApiService } from '../service/SportlineApiService'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import { useSportEventsStorage } from './eventsStorage.module'
import { useSportlineGlobalEvents } from './globalEvents.store'

const connected = useBackendInTests({ line: { frozen: true, live: 10 } })

function itemAt(index: number): SlipListItem {
  const selection = connected.server.backend.line.selections('LIVE')[index]
  if (!selection) throw new Error('The line has too few open events')
  return { ...selection, competitors: ['North', 'South'], oddsType: 'Winner', betChoice: '1', zeroMargin: false, ts: 1 }
}

const tap = (item: SlipListItem) =>
  useEventsBus().emit(AppBusEvent.RUNNER_CLICK, { event: new MouseEvent('click'), item })

async function refreshLiveList(): Promise<void> {
  const response = toHeldResponse(await getSportlineApiService().loadLiveEvents())
  await useSportEventsStorage().actions.updateDataInStorageByResponse({ response })
}

beforeEach(async () => {
  // The slip logs every change of its selection.
  vi.spyOn(logger, 'sendLog').mockImplementation(() => {})
  await useSiteConfigStore().updateSiteConfigSettings()
  // As two stores of the line would.
  useSportlineGlobalEvents().onInit()
  // The second call must register nothing: with two listeners one tap would be handled twice, and
  // the second handling would take back the first.
  useSportlineGlobalEvents().onInit()
})

it("shows a tapped price as chosen before the slip's code has come, and hands what stays chosen over in order", async () => {
  const [first, second, third] = [itemAt(0), itemAt(1), itemAt(2)]
  const entries = useSlipSelectedEntriesStore()
  const shown = () => [...entries.selectedIdsSet]
  // The second tap on `first` removes it from the waiting map, so only `second` and `third`
  // remain, in the order of their taps.
  for (const item of [first, second, first, third]) tap(item)
  expect(shown()).toEqual([second, third].map(getSlipEntryId))
  await vi.dynamicImportSettled()
  expect(entries.selectedEntriesIds).toEqual([second, third].map(getSlipEntryId))

  // The slip is loaded by now, so this tap reaches it directly and takes `second` out again.
  tap(second)
  await vi.dynamicImportSettled()
  expect(shown()).toEqual([third].map(getSlipEntryId))
})

it('brings a new price and a suspension from a refreshed list into the slip', async () => {
  const { line } = connected.server.backend
  const item = itemAt(0)
  // The cache must hold the runner before the price moves: a change is found only by comparing a
  // cached runner with the new answer.
  await refreshLiveList()
  tap(item)
  await vi.dynamicImportSettled()
  await expect.poll(() => useSlipStore().slipEntries, { timeout: 10_000 }).toMatchObject([{ odds: item.odds }])

  line.setPrice(item.runner, 7.77)
  await refreshLiveList()
  expect(useSlipStore().slipEntries).toMatchObject([{ odds: 7.77 }])
  line.suspend(item.event)
  await refreshLiveList()
  expect(useSlipStore().slipEntries).toMatchObject([{ marketStatus: 'SUSPENDED' }])
})
