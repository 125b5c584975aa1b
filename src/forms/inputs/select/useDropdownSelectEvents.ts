import { useInputEmitters, type InputEmit, type VInputInputEvent } from '../../core/events'
import type { SelectControlProps } from './selectProps'

/** Lets a list that we draw ourselves report as a native select does. */
export function useDropdownSelectEvents(
  props: Readonly<Pick<SelectControlProps, 'name' | 'selectedValue'>>,
  emit: InputEmit<VInputInputEvent>,
  closeDropdown: () => unknown,
  clearSearchQuery: () => void,
) {
  const { emitChange, emitFocus, emitBlur } = useInputEmitters(emit)
  const toEvent = (value = props.selectedValue ?? '') => ({ target: { name: props.name ?? '', value } })

  function onChange(value: string) {
    clearSearchQuery()
    closeDropdown()
    if (value !== props.selectedValue) emitChange(toEvent(value))
  }

  return { onChange, onFocus: () => emitFocus(toEvent()), onBlur: () => emitBlur(toEvent()) }
}
