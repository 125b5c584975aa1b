import { BusEvent, useEventBusSubscription } from '@/core/bus'
import { shallowReadonly, shallowRef, watch, type Ref } from 'vue'

const GAP_ABOVE = 12

interface MinHeightOptions {
  /** The sheet stands still, at the height of its content. */
  isMeasurable: () => boolean
  contentTab: () => string
}

/** Keeps the sheet from jumping under the finger when another tab has less to show. */
export function useSheetMinHeight(
  sheet: Readonly<Ref<HTMLElement | null>>,
  { isMeasurable, contentTab }: MinHeightOptions,
) {
  const minHeight = shallowRef(0)
  const release = () => void (minHeight.value = 0)

  function hold() {
    if (sheet.value && isMeasurable())
      minHeight.value = Math.min(sheet.value.offsetHeight, window.innerHeight - GAP_ABOVE)
  }

  function grow() {
    if (sheet.value && sheet.value.offsetHeight > minHeight.value) hold()
  }

  // Before the change as well: the old tab may have grown since it was measured.
  watch(contentTab, grow)
  watch(contentTab, grow, { flush: 'post' })
  useEventBusSubscription(BusEvent.WINDOW_RESIZE, hold)
  useEventBusSubscription(BusEvent.SLIP_ENTRY_DELETE_CLICK, release)

  return { minHeight: shallowReadonly(minHeight), hold, release }
}
