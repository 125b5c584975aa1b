import { computed } from 'vue'
import { useFormContext } from '../../core/formContext'
import {
  hintIdOf,
  useHintProperties,
  useInputContainer,
  type HintProps,
  type InputBaseProps,
} from '../../core/inputBase'

type FramedInputProps = Pick<InputBaseProps, 'name' | 'label' | 'hidden' | 'disabled'> & HintProps

/**
 * The bindings of the three layers of a labelled input:
 *
 *     <RawWrapperInput v-bind="frameProps({ isFocus, isEmpty })">         the label and the line under the field
 *       <InputBorderWrapper v-bind="borderProps({ isFocus, isHover })">
 *         <TextFlatInput ref="focusable" v-bind="fieldProps" />
 */
export function useInputFrame(props: Readonly<FramedInputProps>) {
  const { uniqueId, focus } = useInputContainer(props)
  const { hintProperties, hasError } = useHintProperties(props)
  const { isFromModal } = useFormContext()

  function frameProps(state: { isFocus: boolean; isEmpty: boolean }) {
    const { label, hidden, disabled } = props
    return { ...hintProperties.value, ...state, inputId: uniqueId, label, hidden, disabled }
  }

  function borderProps(state: { isFocus: boolean; isHover: boolean }) {
    return { ...state, isDisabled: props.disabled, hasError: hasError.value, isFromModal }
  }

  const fieldProps = computed(() => ({
    name: props.name,
    inputId: uniqueId,
    isDisabled: props.disabled,
    hasError: hasError.value,
    'aria-invalid': hasError.value || undefined,
    'aria-describedby': hintIdOf(uniqueId),
  }))

  return { uniqueId, focus, hasError, isFromModal, frameProps, borderProps, fieldProps }
}
