import { AppBusEvent, useEventsBus, type SlipWarning } from '@/core/bus'
import { computed, onScopeDispose, shallowRef } from 'vue'
import type { SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'

/** The panel answers with a dialog. */
export function warn(warning: SlipWarning): void {
  useEventsBus().emit(AppBusEvent.SHOW_SLIP_MODAL_WARNING, warning)
}

/** Warnings wait here for the panel: its code may still be on its way, and a page without the tab bar has none. */
export function useWaitingWarnings() {
  const bus = useEventsBus()
  const waiting = shallowRef<readonly SlipWarning[]>([])
  const keep = (warning: SlipWarning) => void (waiting.value = [...waiting.value, warning])
  bus.on(AppBusEvent.SHOW_SLIP_MODAL_WARNING, keep)
  onScopeDispose(() => bus.off(AppBusEvent.SHOW_SLIP_MODAL_WARNING, keep))

  function takeWarnings(): readonly SlipWarning[] {
    const taken = waiting.value
    if (taken.length > 0) waiting.value = []
    return taken
  }

  return { waitingWarnings: computed(() => waiting.value), takeWarnings }
}

/** The one way to change the selection: the line must hear which runners to watch. */
export function setSelection({ selected }: SlipContext, ids: readonly SlipEntryId[]): void {
  selected.setSelectedEntriesIds(ids)
  useEventsBus().emit(AppBusEvent.SLIP_SELECTION_CHANGE, { selected: selected.selectedEventsInfo })
}
