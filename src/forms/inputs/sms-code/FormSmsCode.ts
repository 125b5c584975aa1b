import { computed } from 'vue'
import { defineFormWidget } from '../../core/defineFormWidget'
import { getErrorProps, getHintLinkProps } from '../../core/inputBase'
import { pickOptions } from '../../core/pickOptions'
import SmsCodeInput from './SmsCodeInput.vue'

export default defineFormWidget('FormSmsCode', SmsCodeInput, (props) =>
  computed(() => {
    const { name, title, value, disabled, options = {}, error, hintMessage } = props
    return {
      'aria-label': title,
      name,
      value,
      disabled,
      ...pickOptions(options),
      ...getErrorProps(options, error as string),
      ...getHintLinkProps(options),
      hintRight: hintMessage,
    }
  }),
)
