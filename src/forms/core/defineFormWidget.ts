import { defineComponent, h, toHandlers, type Component, type ComputedRef } from 'vue'
import { useFilledEmitter, useInputPayloadEmitters } from './events'
import { useFocusable } from './focusable'
import { useFormInputProps, type FormWidgetProps } from './widgetProps'

/**
 * Joins an input to its field of a form: the field's description becomes the input's properties, and what the input
 * reports goes to the form. A widget that does more than that is a component of its own, such as `FormPhoneInput`.
 */
export function defineFormWidget(
  name: string,
  input: Component,
  useInputProps: (props: Readonly<FormWidgetProps>) => ComputedRef<object> = (props) => useFormInputProps(props),
) {
  return defineComponent(
    (props: FormWidgetProps, { emit, expose }) => {
      const inputProps = useInputProps(props)
      const { emitFilled } = useFilledEmitter(emit)
      const handlers = toHandlers({ ...useInputPayloadEmitters(emit).listeners, filled: emitFilled })
      expose({ focus: useFocusable().focus })
      return () => h(input, { ref: 'focusable', ...inputProps.value, ...handlers })
    },
    {
      name,
      inheritAttrs: false,
      props: {
        title: null,
        hintMessage: null,
        // Written alone in a template, it means true.
        disabled: Boolean,
        name: null,
        extraProperties: null,
        value: null,
        options: null,
        error: null,
      },
      emits: ['input', 'change', 'focus', 'blur', 'filled'],
    },
  )
}
