import { Parser } from 'htmlparser2'
import { parseActions, type MarkupAction } from './actions'
import { judgeElement, voidElements } from './allowed'
import { loadPlaceable, toPlaceableName } from './placeables'
import { parseText, parseValue, type MarkupValue } from './values'

export type MarkupNode = MarkupText | MarkupElement

export interface MarkupText {
  text: readonly (string | MarkupValue)[]
}

export interface MarkupElement {
  /** Either a component, by its name in the table, or an element. */
  component?: string
  element?: string
  attributes: readonly (readonly [name: string, value: MarkupValue])[]
  listeners: readonly (readonly [event: string, actions: readonly MarkupAction[]])[]
  children: MarkupNode[]
  /** For a component: what stands in its `<template #name>` parts. */
  slots: Record<string, MarkupNode[]>
}

interface OpenTag {
  element?: MarkupElement
  /** Where its content goes: into the element, past a refused one into its parent, or nowhere. */
  children: MarkupNode[]
}

/** Deeper texts are no texts; the browser would run out of stack while drawing them. */
const maximalDepth = 100

function readAttributes(written: Readonly<Record<string, string>>) {
  const attributes: [string, MarkupValue][] = []
  const listeners: [string, MarkupAction[]][] = []
  for (const [name, source] of Object.entries(written)) {
    if (name.startsWith('@')) {
      // Events of the drawing itself would act without a tap.
      const actions = /^@(?!vnode)[a-z][\w-]*$/i.test(name) && parseActions(source)
      if (actions) listeners.push([name.slice(1), actions])
      continue
    }
    const isBound = name.startsWith(':')
    const value = isBound ? parseValue(source) : { literal: source }
    if (value) attributes.push([isBound ? name.slice(1) : name, value])
  }
  return { attributes: attributes.filter(([name]) => !/^on/i.test(name)), listeners }
}

const slotName = (attributes: Readonly<Record<string, string>>) =>
  Object.keys(attributes)
    .map((name) => /^(?:#|v-slot:)([\w-]+)$/.exec(name)?.[1])
    .find(Boolean)

/** Reads a text into what may be drawn of it. Names keep their case: `Button` is the kit's, `button` the browser's. */
export function parseMarkup(markup: string): MarkupNode[] {
  const nodes: MarkupNode[] = []
  const open: OpenTag[] = [{ children: nodes }]
  const parent = () => open.at(-1)!
  let text = ''

  function endText() {
    if (text) parent().children.push({ text: parseText(text) })
    text = ''
  }

  function openTag(name: string, written: Readonly<Record<string, string>>): OpenTag {
    const { element: owner, children } = parent()
    const slot = name === 'template' && owner?.component && slotName(written)
    if (slot) return { children: (owner.slots[slot] = []) }

    const component = toPlaceableName(name)
    const drawn = component ? { component } : judgeElement(name)
    if (drawn === 'nothing') return { children: [] }
    if (drawn === 'content' || open.length > maximalDepth) return { children }

    if (component) loadPlaceable(component)
    const element: MarkupElement = { ...drawn, ...readAttributes(written), children: [], slots: {} }
    children.push(element)
    return voidElements.has(name.toLowerCase()) ? { children } : { element, children: element.children }
  }

  const parser = new Parser(
    {
      ontext: (data) => void (text += data),
      onopentag(name, written) {
        endText()
        open.push(openTag(name, written))
      },
      onclosetag() {
        endText()
        open.pop()
      },
    },
    { lowerCaseTags: false, lowerCaseAttributeNames: false, recognizeSelfClosing: true },
  )
  parser.end(markup)
  endText()
  return nodes
}
