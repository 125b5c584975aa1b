import { computed, shallowRef, watch } from 'vue'
import { afterTap } from '../../core/afterTap'
import type { InputEmit, VInputInputEvent } from '../../core/events'

export interface RawInputProps {
  value?: string | undefined
  name: string
}

/** What a raw input hands to the input that dresses it. */
export interface RawInputSlotProps {
  isEmpty: boolean
  inputValue: string
  /** What the native field shows; a mask adds its fixed characters. */
  fieldText: string
  isFocus: boolean
  isHover: boolean
  /** Empties the field, for a button. */
  clear: () => void
  /** To be bound to the native field, all of them. */
  inputEvents: Record<string, (event: never) => void>
}

/**
 * The text being edited. `finish` says what it means once nothing more is typed, which is what the owner hears. The
 * owner's next value replaces it, read by `parse`, unless the text means that already.
 */
export function useRawInput(
  props: Readonly<RawInputProps>,
  emit: InputEmit<VInputInputEvent>,
  parse = (value: string) => value,
  finish = (text: string) => text,
) {
  const rawValue = shallowRef(props.value ?? '')
  const isFocus = shallowRef(false)
  const isHover = shallowRef(false)
  const isEmpty = computed(() => !rawValue.value)
  watch(
    () => props.value,
    (value = '') => {
      if (value !== finish(rawValue.value)) rawValue.value = parse(value)
    },
  )

  const event = (): VInputInputEvent => ({ target: { value: finish(rawValue.value), name: props.name } })
  const emitInput = () => emit('input', event())
  const emitChange = () => emit('change', event())

  function clear() {
    rawValue.value = ''
    emitChange()
  }

  let hasFocus = false

  const commonInputEvents = {
    change: emitChange,
    focus: () => {
      hasFocus = true
      isFocus.value = true
      emit('focus', event())
    },
    blur: () => {
      hasFocus = false
      rawValue.value = finish(rawValue.value)
      // At once: some owners save now, and the tap may be about to close them.
      emit('blur', event())
      // A tap on the field's own label gives the focus back.
      afterTap(() => (isFocus.value = hasFocus))
    },
    mouseover: () => (isHover.value = true),
    mouseleave: () => (isHover.value = false),
  }

  const coreSlotProps = computed(() => ({
    isEmpty: isEmpty.value,
    inputValue: rawValue.value,
    isFocus: isFocus.value,
    isHover: isHover.value,
    clear,
  }))

  return { rawValue, isFocus, isHover, isEmpty, clear, emitInput, commonInputEvents, coreSlotProps }
}
