import { computed } from 'vue'
import {
  hintIdOf,
  useHintProperties,
  useInputContainer,
  type HintProps,
  type InputBaseProps,
} from '../../core/inputBase'

type FramedInputProps = Pick<InputBaseProps, 'name' | 'label' | 'hidden' | 'disabled'> & HintProps

/**
 * The bindings of a labelled input:
 *
 *     <RawWrapperInput v-bind="frameProps({ isFocus, isEmpty, isHover })">
 *       <TextFlatInput ref="focusable" v-bind="fieldProps" />
 *
 * A field that draws its borders itself gives `borderProps` to the one around the native field.
 */
export function useInputFrame(props: Readonly<FramedInputProps>) {
  const { uniqueId, focus } = useInputContainer(props)
  const { hintProperties, hasError } = useHintProperties(props)

  function frameProps(state: { isFocus: boolean; isEmpty: boolean; isHover?: boolean }) {
    const { label, hidden, disabled } = props
    return { ...hintProperties.value, ...state, inputId: uniqueId, label, hidden, disabled }
  }

  function borderProps(state: { isFocus: boolean; isHover: boolean }) {
    return { ...state, isDisabled: props.disabled, hasError: hasError.value }
  }

  const fieldProps = computed(() => ({
    name: props.name,
    inputId: uniqueId,
    isDisabled: props.disabled,
    hasError: hasError.value,
    'aria-invalid': hasError.value || undefined,
    'aria-describedby': hintIdOf(uniqueId),
  }))

  return { uniqueId, focus, hasError, frameProps, borderProps, fieldProps }
}
