import { AppBusEvent, useEventsBus, type CatalogClick } from '@/core/bus'

/** Developers open the line catalogue with Ctrl and a click on a name. The line's handler decides, and stops the click. */
export function emitCatalogClick(
  event: MouseEvent,
  subject: keyof CatalogClick['payload'],
  id: string | undefined,
): void {
  if (id) useEventsBus().emit(AppBusEvent.CATALOG_CLICK, { event, payload: { [subject]: Number(id) } })
}
