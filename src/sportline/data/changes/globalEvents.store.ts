import { loadChunkWithRetry } from '@/core/app/stores/root'
import { AppBusEvent, useEventsBus, type CatalogClick, type RunnerClick, type RunnerKey } from '@/core/bus'
import { getSlipEntryId, useSlipSelectedEntriesStore, type SlipEntryId, type SlipListItem } from '@/slip'
import { defineStore, storeToRefs } from 'pinia'
import { shallowRef } from 'vue'
import { isCatalogueClick, openCatalogue } from './catalogue'

async function loadSlip() {
  const useSlipStore = await loadChunkWithRetry(async () => ({
    default: (await import('@/slip/slip.store')).useSlipStore,
  }))
  return useSlipStore()
}

/** Hands taps on prices to the slip, and knows which runners are in it. */
export const useSportlineGlobalEventsStore = defineStore('sportline-global-events', () => {
  const broadcastEventInfoSubscriptions = shallowRef<readonly { key: RunnerKey }[]>([])
  let isInitialized = false
  const entries = useSlipSelectedEntriesStore()
  let slip: Awaited<ReturnType<typeof loadSlip>> | undefined
  let slipOnItsWay: Promise<void> | undefined
  const waitingTaps = new Map<SlipEntryId, SlipListItem>()

  /** Taps wait for the slip's code in their order; after a failed load the next tries again. */
  async function bringSlip(): Promise<void> {
    try {
      slip = await loadSlip()
      for (const item of waitingTaps.values()) slip.handleRunnerClick(item)
    } finally {
      waitingTaps.clear()
      entries.waitingEntriesIds = []
      slipOnItsWay = undefined
    }
  }

  /** The slip's code comes after the first screen. Until then a second tap takes back what the first has done, too. */
  async function handToSlip(item: SlipListItem): Promise<void> {
    if (slip) return slip.handleRunnerClick(item)
    const id = getSlipEntryId(item)
    if (!waitingTaps.delete(id)) waitingTaps.set(id, item)
    entries.waitingEntriesIds = [...waitingTaps.keys()]
    await (slipOnItsWay ??= bringSlip())
  }

  function onRunnerClick({ event, item }: RunnerClick): void {
    if (!item) return
    if (isCatalogueClick(event)) openCatalogue(event, { event: item.event, market: item.market })
    else void handToSlip(item)
  }

  function onCatalogClick({ event, payload: { eventId, leagueId, regionId, sportId } }: CatalogClick): void {
    if (isCatalogueClick(event))
      openCatalogue(event, { event: eventId, league: leagueId, region: regionId, sport: sportId })
  }

  function watchRunners(selected: readonly RunnerKey[]): void {
    broadcastEventInfoSubscriptions.value = selected.map((key) => ({ key }))
  }

  function initSportlineEvents(): void {
    if (isInitialized) return
    isInitialized = true
    const bus = useEventsBus()
    bus.on(AppBusEvent.RUNNER_CLICK, onRunnerClick)
    bus.on(AppBusEvent.CATALOG_CLICK, onCatalogClick)
    bus.on(AppBusEvent.SLIP_SELECTION_CHANGE, ({ selected }) => watchRunners(selected))
    // A restored slip may have announced its runners before the first line store existed.
    watchRunners(entries.selectedEventsInfo)
  }

  return { broadcastEventInfoSubscriptions, initSportlineEvents }
})

/** Every store that feeds a page with prices calls `onInit` in its set-up: a tap that nobody hears is lost. */
export function useSportlineGlobalEvents() {
  const store = useSportlineGlobalEventsStore()
  const { broadcastEventInfoSubscriptions } = storeToRefs(store)
  return { broadcastEventInfoSubscriptions, onInit: store.initSportlineEvents }
}
