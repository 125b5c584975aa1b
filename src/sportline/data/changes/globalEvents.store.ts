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
  let slip: ReturnType<typeof loadSlip> | undefined
  const waitingTaps = new Set<SlipEntryId>()

  /** The slip's code comes after the first screen. Taps wait for it in their order; after a failed load the next tries again. */
  async function handToSlip(item: SlipListItem): Promise<void> {
    // A price that waits does not look chosen yet, so a second tap on it means the same as the first.
    const id = getSlipEntryId(item)
    if (waitingTaps.has(id)) return
    waitingTaps.add(id)
    slip ??= loadSlip().catch((error: unknown) => {
      slip = undefined
      throw error
    })
    const store = await slip.finally(() => waitingTaps.delete(id))
    store.handleRunnerClick(item)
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
    watchRunners(useSlipSelectedEntriesStore().selectedEventsInfo)
  }

  return { broadcastEventInfoSubscriptions, initSportlineEvents }
})

/** Every store that feeds a page with prices calls `onInit` in its set-up: a tap that nobody hears is lost. */
export function useSportlineGlobalEvents() {
  const store = useSportlineGlobalEventsStore()
  const { broadcastEventInfoSubscriptions } = storeToRefs(store)
  return { broadcastEventInfoSubscriptions, onInit: store.initSportlineEvents }
}
