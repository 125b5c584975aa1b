import { useInputPayloadEmitters, type InputEmit, type InputPayload } from '@/forms/core/events'
import { useFocusable } from '@/forms/core/focusable'
import { useFormInputProps, type FormWidgetProps } from '@/forms/core/widgetProps'

/** Joins a card input, which the template calls `ref="focusable"`, to its field of the form. */
export function useCardWidget(props: Readonly<FormWidgetProps>, emit: InputEmit<InputPayload>) {
  const { emitInput, emitChange, emitFocus, emitBlur } = useInputPayloadEmitters(emit)
  return {
    inputProps: useFormInputProps(props),
    inputEvents: { input: emitInput, change: emitChange, focus: emitFocus, blur: emitBlur },
    focus: useFocusable().focus,
  }
}
