/*
 * Joins a runner, its market and its event into one offer, from which the slip item and the
 * selected state are derived. A tap sends the item over the bus and changes no state here; the
 * button follows the slip's store.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { getSlipEntryId, useSlipSelectedEntriesStore, type SlipCaption } from '@/slip'
import { SportEventStatus, type Runner, type SportlineType } from '@/sportline/data'
import { computed, type Ref } from 'vue'
import { buildSlipListItem, getRunnerKey, type Offer, type SlipMarket } from './slipItem'

/**
 * Not a number on purpose of comparison: `usePriceMove` gets NaN from it and marks no move when a
 * place fills or empties.
 */
const nothing = '--'

export interface RunnerSource {
  runner: Readonly<Ref<Runner | null | undefined>>
  market: Readonly<Ref<SlipMarket | null | undefined>>
  sportEventId: Readonly<Ref<string>>
  sportlineType: Readonly<Ref<SportlineType | null | undefined>>
  slipCaption: Readonly<Ref<SlipCaption>>
}

/** What one price button shows, and its tap. */
export function useRunner({ runner, market, sportEventId, sportlineType, slipCaption }: RunnerSource) {
  const bus = useEventsBus()
  const entries = useSlipSelectedEntriesStore()

  const offer = computed<Offer | undefined>(() => {
    if (!runner.value || !market.value) return undefined
    return {
      runner: runner.value,
      market: market.value,
      sportEventId: sportEventId.value,
      sportlineType: sportlineType.value,
      slipCaption: slipCaption.value,
    }
  })
  // Computed at the first read after the offer has changed; later taps on the same offer send the
  // same frozen item, `ts` included.
  const item = computed(() => offer.value && buildSlipListItem(offer.value, Date.now()))
  // A missing runner has no status, so an empty place is locked too.
  const isLocked = computed(() => runner.value?.status !== SportEventStatus.Open)
  // Goes by ids alone, so a new price keeps the selection.
  const isSelected = computed(
    () => offer.value !== undefined && entries.selectedIdsSet.has(getSlipEntryId(getRunnerKey(offer.value))),
  )

  function addToSlip({ event }: { event: MouseEvent }): void {
    // A selection that was suspended meanwhile can still be taken out of the slip.
    if (isLocked.value && !isSelected.value) return
    if (item.value) bus.emit(AppBusEvent.RUNNER_CLICK, { event, item: item.value })
  }

  return {
    id: computed(() => runner.value?.id),
    value: computed(() => runner.value?.value || nothing),
    name: computed(() => runner.value?.name || nothing),
    handicap: computed(() => runner.value?.handicap),
    isEmpty: computed(() => !runner.value),
    isLocked,
    isSelected,
    addToSlip,
  }
}
