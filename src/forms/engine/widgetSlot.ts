import type { InputPayload } from '../core/events'
import type { FormWidgetProps } from '../core/widgetProps'

export type FormWidgetEvents = Record<'input' | 'change' | 'focus' | 'blur', (payload: InputPayload) => void> &
  Record<'icon-prefix-click' | 'icon-suffix-click', (name: string) => void> & { filled: () => void }

/** What a slot gets to draw a widget with: `<TheWidget v-bind="props" :ref="ref" v-on="events" />`. */
export interface FormWidgetSlotProps {
  props: FormWidgetProps
  events: FormWidgetEvents
  /** Lets the form focus the widget. */
  ref: (widget: unknown) => void
}
