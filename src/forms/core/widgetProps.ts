import { computed } from 'vue'
import { toBoolean } from '@/core/utils/form'
import { getInputHintProps, type HintProps, type InputBaseProps } from './inputBase'
import { pickOptions } from './pickOptions'
import type { InputType } from './values/field'

/** What a form hands to the widget of each of its fields. */
export interface FormWidgetProps {
  title?: string | undefined
  hintMessage?: string | undefined
  disabled?: boolean | undefined
  name: string
  extraProperties?: FormWidgetExtraProperties | undefined
  value?: unknown
  /** Properties for the input, as the form's description words them. */
  options?: Record<string, unknown> | undefined
  /** A text; fields of several values have a record or a list of texts. */
  error?: unknown
}

/** What the form's schema says of the value. */
export interface FormWidgetExtraProperties {
  enum?: readonly unknown[] | undefined
  maxLength?: number | undefined
  /** By allowed value. */
  labels?: Readonly<Record<string, string>> | undefined
}

/** The properties of a text input: options may replace all but the line under the field. */
export function useFormInputProps(props: Readonly<FormWidgetProps>, type?: InputType) {
  return computed(() => {
    const { name, value, title, disabled, options, error, hintMessage } = props
    return {
      name,
      value,
      label: title,
      disabled,
      ...(type && { type }),
      ...pickOptions(options),
      ...getInputHintProps({ options, error: error as string, hintMessage }),
    } as InputBaseProps & HintProps
  })
}

/** The properties of a check box: options may replace all but its state. The server's default may be "false". */
export function useFormCheckboxProps(props: Readonly<FormWidgetProps>, label?: string) {
  return computed(() => {
    const { name, error, options, value, disabled } = props
    return { name, error: error as string, label, ...pickOptions(options), checked: toBoolean(value), disabled }
  })
}
