/** The keyboard that a field asks for. */
export const InputMode = Object.freeze({
  NONE: 'none',
  TEXT: 'text',
  DECIMAL: 'decimal',
  NUMERIC: 'numeric',
  TEL: 'tel',
  SEARCH: 'search',
  EMAIL: 'email',
  URL: 'url',
})
export type InputMode = (typeof InputMode)[keyof typeof InputMode]

/** What a text input is for. */
export const InputType = Object.freeze({
  TEXT: 'text',
  NUMBER: 'number',
  TEL: 'tel',
  HIDDEN: 'hidden',
  EMAIL: 'email',
})
export type InputType = (typeof InputType)[keyof typeof InputType]

/** The text of the field; an editable block has it as its content. */
export function getInputEventValue({ target }: Event): string {
  return target instanceof HTMLDivElement ? (target.textContent ?? '') : (target as HTMLInputElement).value
}

export const isClearIconButtonHiddenDefault = (isEmpty: boolean, isFocus: boolean) => isEmpty || !isFocus
export const isMaskedPlaceholderHiddenDefault = (isEmpty: boolean, isFocus: boolean) => isEmpty && !isFocus

export function moveCaretToEnd(field: HTMLInputElement): void {
  const end = field.value.length
  if (end > 0) field.setSelectionRange(end, end)
}

/** For "mousedown": wherever the field is tapped, typing goes on behind its text. */
export function focusWithCaretAtEnd(event: MouseEvent, isFocused: boolean): void {
  event.preventDefault()
  const field = event.target as HTMLInputElement
  if (!isFocused) field.focus()
  moveCaretToEnd(field)
}

export const getInputElementById = (id: string) => document.getElementById(id) as HTMLInputElement | null

/** Whole pixels of a CSS property such as "line-height"; 0 for a value like "normal". */
export const getComputedStyleNumber = (style: CSSStyleDeclaration, property: string) =>
  Number.parseInt(style.getPropertyValue(property), 10) || 0

/** A `max` of 0 sets no upper bound. */
export function clampToRange(value: number, max: number, min: number): number {
  const enough = Math.max(value, min)
  return max === 0 ? enough : Math.min(enough, max)
}
