import type { InputEmit, VInputInputEvent } from '../../core/events'
import { finishDecimalValue, getNextDecimalValue } from '../../core/values/decimal'
import { useRawInput, type RawInputProps } from '../raw/useRawInput'

export interface DecimalInputProps extends RawInputProps {
  maximumFractionDigits?: number | undefined
  /** Longer texts are refused. */
  maximumLength?: number | undefined
}

/** Writing the text throws the caret to the end, so it is put back before what stood behind it, if that was not cut off. */
function rewrite(field: HTMLInputElement, text: string) {
  const behindCaret = field.value.slice(field.selectionEnd ?? field.value.length)
  const caret = text.length - (text.endsWith(behindCaret) ? behindCaret.length : 0)
  field.value = text
  field.setSelectionRange(caret, caret)
}

/** The text of a field for an amount, for every kind of such field. Its owner hears the number that it means. */
export function useDecimalInput(props: Readonly<DecimalInputProps>, emit: InputEmit<VInputInputEvent>) {
  const finish = (text: string) => finishDecimalValue(text, props.maximumFractionDigits)
  const { rawValue, emitInput, commonInputEvents, ...core } = useRawInput(props, emit, accept, finish)

  function accept(input: string): string {
    const { maximumFractionDigits, maximumLength = Infinity } = props
    const text = getNextDecimalValue({ input, currentValue: rawValue.value, maximumFractionDigits })
    return text.length > maximumLength ? rawValue.value : text
  }

  const inputEvents = {
    ...commonInputEvents,
    input: ({ target }: Event) => {
      const field = target as HTMLInputElement
      const text = accept(field.value)
      if (text !== field.value) rewrite(field, text)
      // Told again when the field is empty: its owner may still hold the amount that made way for typing.
      if (text && text === rawValue.value) return
      rawValue.value = text
      emitInput()
    },
  }

  return { ...core, rawValue, inputEvents }
}
