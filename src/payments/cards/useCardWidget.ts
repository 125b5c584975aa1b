import { useInputPayloadEmitters, type InputEmit, type InputPayload } from '@/forms/core/events'
import { useFocusable } from '@/forms/core/focusable'
import { useFormInputProps, type FormWidgetProps } from '@/forms/core/widgetProps'

/** Joins a card input, which the template calls `ref="focusable"`, to its field of the form. */
export function useCardWidget(props: Readonly<FormWidgetProps>, emit: InputEmit<InputPayload>) {
  return {
    inputProps: useFormInputProps(props),
    inputEvents: useInputPayloadEmitters(emit).listeners,
    focus: useFocusable().focus,
  }
}
