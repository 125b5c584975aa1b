import { AppBusEvent, useEventsBus, type SlipWarning } from '@/core/bus'
import type { SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'

/** The panel answers with a dialog. */
export function warn(warning: SlipWarning): void {
  useEventsBus().emit(AppBusEvent.SHOW_SLIP_MODAL_WARNING, warning)
}

/** The one way to change the selection: the line must hear which runners to watch. */
export function setSelection({ selected }: SlipContext, ids: readonly SlipEntryId[]): void {
  selected.setSelectedEntriesIds(ids)
  useEventsBus().emit(AppBusEvent.SLIP_SELECTION_CHANGE, { selected: selected.selectedEventsInfo })
}
