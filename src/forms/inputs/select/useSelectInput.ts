import { computed, shallowRef, watch } from 'vue'
import { uniqueId } from '@/core/utils/text'
import { useInputEmitters, type InputEmit, type VInputInputEvent } from '../../core/events'
import { hintIdOf, useHintProperties } from '../../core/inputBase'
import type { SelectControlProps, SelectFieldProps } from './selectProps'

/** The state of a labelled select. It shows a choice at once, without waiting for its owner to hand the value back. */
export function useSelectInput(props: Readonly<SelectFieldProps>, emit: InputEmit<VInputInputEvent>) {
  const id = uniqueId(props.name || 'select')
  const { hintProperties, hasError } = useHintProperties(props)
  const { emitChange, emitFocus, emitBlur } = useInputEmitters(emit)

  const isFocus = shallowRef(false)
  const isHover = shallowRef(false)
  const selectSelectedValue = shallowRef(props.selectedValue ?? '')
  watch(
    () => props.selectedValue,
    (value) => (selectSelectedValue.value = value ?? ''),
  )

  const isEmpty = computed(() => !selectSelectedValue.value)
  const selectedLabel = computed(() =>
    isEmpty.value ? '' : (props.options?.find(({ value }) => value === selectSelectedValue.value)?.label ?? ''),
  )

  const borderWrapperProps = computed(() => ({
    isFocus: isFocus.value,
    isHover: isHover.value,
    isDisabled: props.disabled,
    hasError: hasError.value,
  }))
  const wrapperInputProps = computed(() => ({
    ...hintProperties.value,
    inputId: id,
    label: props.label,
    disabled: props.disabled,
    isFocus: isFocus.value,
    isEmpty: isEmpty.value,
  }))
  const selectProperties = computed((): SelectControlProps => ({
    id,
    name: props.name,
    options: props.options,
    placeholder: props.placeholder,
    disabled: props.disabled,
    dropdownMinWidth: props.dropdownMinWidth,
    isCountrySelector: props.isCountrySelector,
    hasError: hasError.value,
    isEmpty: isEmpty.value,
    selectedLabel: selectedLabel.value,
    selectedValue: selectSelectedValue.value,
    ariaLabel: props.label ? undefined : props.placeholder,
    ariaDescribedby: hintIdOf(id),
  }))

  const toEvent = (): VInputInputEvent => ({ target: { name: props.name ?? '', value: selectSelectedValue.value } })

  function onChange({ target }: VInputInputEvent | Event) {
    const { value } = target as VInputInputEvent['target']
    if (value === selectSelectedValue.value) return
    selectSelectedValue.value = value
    emitChange(toEvent())
  }

  function onFocus() {
    isFocus.value = true
    emitFocus(toEvent())
  }

  function onBlur() {
    isFocus.value = false
    emitBlur(toEvent())
  }

  const selectListeners = {
    change: onChange,
    focus: onFocus,
    blur: onBlur,
    mouseover: () => (isHover.value = true),
    mouseleave: () => (isHover.value = false),
  }

  return { borderWrapperProps, wrapperInputProps, selectProperties, selectListeners }
}
