import type { InputPayload } from '../../core/events'

interface Emitting {
  emitted: <Args>(event: string) => Args[] | undefined
}

/** What a widget has told its form with that event, in order. */
export const payloadsOf = (widget: Emitting, event: string) =>
  (widget.emitted<[InputPayload]>(event) ?? []).map(([payload]) => payload)

export const valuesOf = (widget: Emitting, event: string) => payloadsOf(widget, event).map(({ value }) => value)

export function paste(field: Element, text: string) {
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', text)
  field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
}
