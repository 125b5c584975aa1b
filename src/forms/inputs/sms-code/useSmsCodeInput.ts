import { shallowReadonly, shallowRef, watch } from 'vue'
import { useTimeout } from '@/core/utils/dom'
import type { InputEmit, VInputInputEvent } from '../../core/events'
import { padSmsCodeCells } from '../../core/values/code'
import { focusWithCaretAtEnd, getInputElementById, moveCaretToEnd } from '../../core/values/field'
import { digitsOf } from '../../core/values/mask'

interface SmsCode {
  name: string
  value?: string | undefined
  size: number
}

const noCell = -1

export const cellIdOf = (fieldId: string, index: number) => `${fieldId}-${index}`

/** Makes a row of native fields behave as one: it has one value, and takes and loses the focus once. */
export function useSmsCodeInput(props: Readonly<SmsCode>, emit: InputEmit<VInputInputEvent>, fieldId: string) {
  const cells = shallowRef<readonly string[]>([])
  watch([() => props.value, () => props.size], ([value, size]) => (cells.value = padSmsCodeCells(value ?? '', size)), {
    immediate: true,
  })

  /** The cell that is drawn as focused. */
  const focusIndex = shallowRef(noCell)
  let isFocusWithin = false
  const pendingBlur = useTimeout(() => {
    isFocusWithin = false
    emit('blur', toEvent())
  })

  /** An empty cell stands as a space, so that the text gives the same cells when it comes back. */
  const toEvent = (): VInputInputEvent => ({
    target: { name: props.name, value: cells.value.map((cell) => cell || ' ').join('') },
  })

  /** Several digits spread over the cells that follow. */
  function write(index: number, digits: string) {
    cells.value = cells.value.map((cell, place) => digits[place - index] ?? cell)
  }

  function focusCell(index: number) {
    const field = getInputElementById(cellIdOf(fieldId, index))
    if (!field) return
    field.focus()
    moveCaretToEnd(field)
    if (field === document.activeElement) focusIndex.value = index
  }

  function goOnAt(index: number) {
    focusCell(index)
    if (cells.value.includes('')) return
    emit('change', toEvent())
    emit('blur', toEvent())
    focusIndex.value = noCell
  }

  function deleteBackwards(index: number) {
    const emptied = cells.value[index] ? index : index - 1
    if (emptied < 0) return
    cells.value = cells.value.map((cell, place) => (place === emptied ? '' : cell))
    emit('input', toEvent())
    focusCell(emptied)
  }

  function onInputHandler(event: Event, index: number) {
    // Phone keyboards delete without naming the key.
    if ((event as InputEvent).inputType === 'deleteContentBackward') return deleteBackwards(index)

    const field = event.target as HTMLInputElement
    const isWholeCode = (text: string) => digitsOf(text).length === props.size
    // A typed digit stands beside the old one, whereas a code that the keyboard suggests may have replaced it.
    const hasOldDigit = field.value.length > 1 && !isWholeCode(field.value)
    const digits = digitsOf(hasOldDigit ? field.value.replace(cells.value[index] ?? '', '') : field.value)
    write(isWholeCode(digits) ? 0 : index, digits)

    field.value = cells.value[index] ?? ''
    emit('input', toEvent())
    if (field.value) goOnAt(index + 1)
  }

  /** Reported once, at the end: on the way over an old code the cells hold codes that nobody meant. */
  function onPaste(event: ClipboardEvent, index: number) {
    event.preventDefault()
    const characters = (event.clipboardData?.getData('text') ?? '')
      .replace(/\s/g, '')
      .split('')
      .slice(0, props.size - index)
    if (characters.length === 0) return
    characters.forEach((character, offset) => write(index + offset, digitsOf(character)))
    emit('input', toEvent())

    const behindLastFilled =
      cells.value
        .slice(0, index + characters.length)
        .map(Boolean)
        .lastIndexOf(true) + 1
    if (behindLastFilled > index) goOnAt(Math.min(behindLastFilled, props.size - 1))
  }

  function onKeyDown(event: KeyboardEvent, index: number) {
    if (event.key === 'Backspace') deleteBackwards(index)
    else if (event.key === 'ArrowLeft') focusCell(index - 1)
    else if (event.key === 'ArrowRight') focusCell(index + 1)
    else return
    event.preventDefault()
  }

  function onMouseDown(event: MouseEvent, index: number) {
    focusWithCaretAtEnd(event, focusIndex.value === index)
    // The last cell of a finished code still has the focus, and so gets no event that would light it again.
    if (event.target === document.activeElement) focusIndex.value = index
  }

  function onFocus(index: number) {
    const isEntering = !isFocusWithin
    isFocusWithin = true
    pendingBlur.stop()
    focusIndex.value = index
    if (!isEntering) return
    emit('focus', toEvent())
    if (!cells.value.some(Boolean)) focusCell(0)
  }

  /** Whether the focus has left, or only goes to another cell, is known a moment later. */
  function onBlur() {
    focusIndex.value = noCell
    pendingBlur.start(0)
  }

  return {
    inputValue: shallowReadonly(cells),
    focusIndex: shallowReadonly(focusIndex),
    onInputHandler,
    onPaste,
    onKeyDown,
    onMouseDown,
    onFocus,
    onBlur,
    focusOnFirstSubfield: () => focusCell(0),
  }
}
