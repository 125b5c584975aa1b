import { defineFormWidget } from '../../core/defineFormWidget'
import { InputType } from '../../core/values/field'
import { useFormInputProps } from '../../core/widgetProps'
import TextInput from './TextInput.vue'

export default defineFormWidget('FormEmail', TextInput, (props) => useFormInputProps(props, InputType.EMAIL))
