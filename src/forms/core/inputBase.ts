import { computed, type ObjectDirective } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { isNil, isObject, isOptionalString, isString } from '@/core/guards'
import { setDataTestAttributes } from '@/core/utils/dom'
import { uniqueId } from '@/core/utils/text'
import { useFocusable } from './focusable'

export interface InputBaseProps {
  name: string
  value?: string | undefined
  placeholder?: string | undefined
  label?: string | undefined
  disabled?: boolean | undefined
  /** Takes no room in the form. */
  hidden?: boolean | undefined
  autocomplete?: string | undefined
}

/** A link in the line under a field: to an address, or to a page of the application. */
export interface HintLink {
  href: string | Exclude<RouteLocationRaw, string>
  target?: string | undefined
  text: string
}

/** The line under a field. An error takes the place of the hint and of the link on its side. */
export interface HintProps {
  error?: string | undefined
  errorRight?: string | undefined
  hint?: string | undefined
  hintRight?: string | undefined
  hintLink?: HintLink | null | undefined
  hintLinkRight?: HintLink | null | undefined
}

/** The part of a field's options that speaks of that line. */
export interface InputHintOptions extends HintProps {
  /** The field's own error and hint stand on the right. */
  isHintRight?: boolean | undefined
}

/** The id ties the native field to its label; it stays when the name changes. */
export function useInputContainer({ name }: Readonly<InputBaseProps>) {
  return { uniqueId: uniqueId(name), ...useFocusable() }
}

export function useHintProperties(props: Readonly<HintProps>) {
  return {
    hintProperties: computed((): HintProps => {
      const { error, errorRight, hint, hintRight, hintLink, hintLinkRight } = props
      return { error, errorRight, hint, hintRight, hintLink, hintLinkRight }
    }),
    hasError: computed(() => Boolean(props.error || props.errorRight)),
  }
}

/** The id of the line under the field with that id. */
export const hintIdOf = (inputId: string) => `${inputId}-hint`

// On the left a text of the options stands fast; on the right it only fills in for the field's own.
function placeText(isRight: boolean | undefined, text?: string, left?: string, right?: string) {
  return isRight ? { left: undefined, right: text || right } : { left: left || text, right }
}

export function getErrorProps({ isHintRight, ...options }: InputHintOptions, fieldError?: string) {
  const { left, right } = placeText(isHintRight, fieldError, options.error, options.errorRight)
  return { error: left, errorRight: right }
}

export function getHintProps({ isHintRight, ...options }: InputHintOptions, hintMessage?: string) {
  const { left, right } = placeText(isHintRight, hintMessage, options.hint, options.hintRight)
  return { hint: left, hintRight: right }
}

export function getHintLinkProps({ hintLink, hintLinkRight }: InputHintOptions = {}) {
  return { hintLink, hintLinkRight }
}

export function getInputHintProps({
  options,
  error,
  hintMessage,
}: {
  options?: InputHintOptions | undefined
  error?: string | undefined
  hintMessage?: string | undefined
}): HintProps {
  if (!options) return {}
  return { ...getErrorProps(options, error), ...getHintProps(options, hintMessage), ...getHintLinkProps(options) }
}

export function isHintLink(value: unknown): value is HintLink | null | undefined {
  if (isNil(value)) return true
  if (!isObject(value) || !isString(value['text']) || !isOptionalString(value['target'])) return false
  const { href } = value
  return isString(href) || (isObject(href) && (isString(href['path']) || isString(href['name'])))
}

export function isInputHintOptions(value: unknown): value is InputHintOptions {
  return (
    isObject(value) &&
    ['error', 'errorRight', 'hint', 'hintRight'].every((name) => isOptionalString(value[name])) &&
    isHintLink(value['hintLink']) &&
    isHintLink(value['hintLinkRight'])
  )
}

const createMark = (el: string): ObjectDirective<Element, undefined> => ({
  beforeMount: (element) => setDataTestAttributes(element, { el }),
})

// Marks for browser tests.
export const dataTestLabel = createMark('control-label')
export const dataTestHint = createMark('control-hint')
export const dataTestHintRight = createMark('control-hint-right')
export const dataTestHintLink = createMark('control-hint-link')
