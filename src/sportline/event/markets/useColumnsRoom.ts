/*
 * Measures the page, the holder and the drawn columns, and keeps the verdict of the layout rule in
 * a read-only ref. Mounting, activation, a resize or a call from outside starts a measurement;
 * until the first one the answer is no.
 */
import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { LifecycleHook, onLifecycle } from '@/core/utils/dom'
import debounce from 'lodash-es/debounce'
import { nextTick, onBeforeUnmount, shallowReadonly, shallowRef, type Ref } from 'vue'
import { hasRoomForTwoColumns } from './layout'

/** Whether two columns fit into the holder. It measures when asked and after a resize, never for a changed price. */
export function useColumnsRoom(
  holder: Readonly<Ref<Element | null>>,
  columns: Readonly<Ref<readonly Element[] | null>>,
) {
  const hasRoom = shallowRef(false)

  async function recalculateColumnsLayout(): Promise<void> {
    // Waits for pending changes to reach the page; otherwise the widths would be those of the
    // drawing before.
    await nextTick()
    hasRoom.value = hasRoomForTwoColumns({
      documentWidth: document.documentElement.clientWidth,
      isPortrait: window.matchMedia('(orientation: portrait)').matches,
      holderWidth: holder.value?.clientWidth ?? 0,
      columnsWidth: (columns.value ?? []).reduce((sum, { clientWidth }) => sum + clientWidth, 0),
    })
  }

  // A burst of resize events leads to one measurement, 100 milliseconds after the last.
  const afterResize = debounce(() => void recalculateColumnsLayout(), 100)
  useEventBusSubscription(AppBusEvent.WINDOW_RESIZE, afterResize)
  onLifecycle([LifecycleHook.mounted, LifecycleHook.activated], recalculateColumnsLayout)
  // Drops a measurement still waiting when the component goes.
  onBeforeUnmount(afterResize.cancel)

  return { hasRoom: shallowReadonly(hasRoom), recalculateColumnsLayout }
}
