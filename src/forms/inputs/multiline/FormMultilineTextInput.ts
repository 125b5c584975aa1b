/*
 * Makes the multiline text input a form widget whose length limit can come from the schema.
 */
import { computed } from 'vue'
import { defineFormWidget } from '../../core/defineFormWidget'
import { useFormInputProps } from '../../core/widgetProps'
import MultilineTextInput from './MultilineTextInput.vue'

export default defineFormWidget('FormMultilineTextInput', MultilineTextInput, (props) => {
  const inputProps = useFormInputProps(props)
  // The input's own properties are spread last, so their `maxLength` wins.
  return computed(() => ({ maxLength: props.extraProperties?.maxLength, ...inputProps.value }))
})
