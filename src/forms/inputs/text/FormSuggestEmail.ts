import { defineFormWidget } from '../../core/defineFormWidget'
import { InputType } from '../../core/values/field'
import { useFormInputProps } from '../../core/widgetProps'
import SuggestEmailInput from './SuggestEmailInput.vue'

export default defineFormWidget('FormSuggestEmail', SuggestEmailInput, (props) =>
  useFormInputProps(props, InputType.EMAIL),
)
