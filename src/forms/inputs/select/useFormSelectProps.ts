import { computed } from 'vue'
import { toBoolean } from '@/core/utils/form'
import { getInputHintProps } from '../../core/inputBase'
import { pickOptions } from '../../core/pickOptions'
import type { FormWidgetProps } from '../../core/widgetProps'
import type { SelectFieldProps } from './selectProps'

/** The properties of a select in a form. The field's title is its placeholder; only the options give it a label. */
export function useFormSelectProps(props: Readonly<FormWidgetProps>) {
  const choices = computed(() => {
    const { enum: values = [], labels } = props.extraProperties ?? {}
    return values.map(String).map((value) => ({ value, label: labels ? (labels[value] ?? '') : value }))
  })

  return computed((): SelectFieldProps => {
    const { name, value, title, disabled, options = {}, error, hintMessage } = props
    const selectedValue = String((value as string | number | undefined) ?? '')
    const hasNoAlternative = choices.value.length === 1 && choices.value[0]?.value === selectedValue
    return {
      options: choices.value,
      selectedValue,
      placeholder: title,
      disabled: disabled || hasNoAlternative,
      ...pickOptions(options),
      isCountrySelector: toBoolean(options['isCountrySelector']),
      ...getInputHintProps({ options, error: error as string, hintMessage }),
      name,
    }
  })
}
