import { computed } from 'vue'
import { getInputHintProps } from '../../core/inputBase'
import { pickOptions } from '../../core/pickOptions'
import type { FormWidgetProps } from '../../core/widgetProps'
import type { PasswordInputProps } from './PasswordInputProps'

/** The properties of a password field in a form. The right of its hint line is kept for the strength or a link. */
export function useFormPasswordProps(props: Readonly<FormWidgetProps>) {
  return computed((): PasswordInputProps => {
    const { name, value, title, disabled, options, hintMessage } = props
    const { error, hint, hintLink } = getInputHintProps({ options, error: props.error as string, hintMessage })
    return { value: value as string, label: title, disabled, ...pickOptions(options), name, error, hint, hintLink }
  })
}
