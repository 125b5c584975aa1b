/*
 * Turns the parsed nodes of a text into Vue nodes, calling itself for children and slots. The same
 * scene goes down the whole tree: it reads bound values and passes events on to the screen. For
 * each node the listeners are collected first and the attributes laid over them, every value
 * passing the check for its name. No state is kept between drawings.
 */
import { camelize, createCommentVNode, h, toHandlerKey, type Component, type VNode, type VNodeArrayChildren } from 'vue'
import { Tag } from '../../enums'
import type { RelayEvent } from './actions'
import { checkNamedValue, toCommonAttribute, toElementAttribute } from './allowed'
import type { MarkupElement, MarkupNode } from './parseMarkup'
import { findPlaceable } from './placeables'
import { drawText, type ReadValue } from './useMarkupValues'
import { isWritable } from './values'

export interface MarkupScene {
  read: ReadValue
  relay: (event: RelayEvent, payload: unknown) => void
  isCmsContent: boolean
}

type DrawnAttributes = Record<string, unknown>

const takesKeys = new Set(['a', 'button', 'label', 'summary'])
const tags: ReadonlySet<unknown> = new Set(Object.values(Tag).filter((tag) => tag !== Tag.ROUTER_LINK))

/**
 * Classes add up, while a later style replaces an earlier one. The "^" makes Vue set an attribute
 * instead of a DOM property. False drops "hidden" but is written out as "false" for
 * "aria-expanded".
 */
function addAttribute(drawn: DrawnAttributes, name: string, value: unknown): void {
  const checked = checkNamedValue(name, value)
  if (!isWritable(checked)) return
  if (name === 'class') drawn['class'] = [drawn['class'], String(checked)]
  else if (name === 'style') drawn['style'] = String(checked)
  else if (typeof checked !== 'boolean' || /^(?:aria|data)-/.test(name)) drawn[`^${name}`] = String(checked)
  else if (checked) drawn[`^${name}`] = ''
}

function drawListeners({ listeners, element }: MarkupElement, { relay }: MarkupScene): DrawnAttributes {
  const drawn: DrawnAttributes = {}
  for (const [event, actions] of listeners) {
    drawn[toHandlerKey(camelize(event))] = (payload: unknown) => actions.forEach((act) => act(relay, payload))
  }
  // Texts make links of plain words; these must also answer to a keyboard and a screen reader.
  if (drawn['onClick'] && element && !takesKeys.has(element)) {
    // What the text brings wins: its own keydown listener replaces this one through the spread,
    // and its role or tabindex is laid over later.
    return { '^role': 'button', '^tabindex': 0, onKeydown: pressByKey, ...drawn }
  }
  return drawn
}

function pressByKey(event: KeyboardEvent): void {
  // A key pressed on something inside, such as a nested button, must not press this element as
  // well.
  if ((event.key !== 'Enter' && event.key !== ' ') || event.target !== event.currentTarget) return
  // Keeps the space bar from scrolling the page.
  event.preventDefault()
  ;(event.target as HTMLElement).click()
}

function drawElement(node: MarkupElement, element: string, scene: MarkupScene): VNode {
  // A button without a type would send the form around the text.
  const drawn = drawListeners(node, scene)
  if (element === 'button') drawn['^type'] = 'button'
  for (const [name, value] of node.attributes) {
    const attribute = toElementAttribute(name)
    if (attribute) addAttribute(drawn, attribute, scene.read(value))
  }
  // Has to follow the loop, because it judges the finished address; a frame without one is dropped
  // too.
  if (element === 'iframe' && !/^https:/i.test(String(drawn['^src']))) return createCommentVNode()
  return h(element, drawn, drawMarkup(node.children, scene))
}

/** The component's own name of a property; undefined when it declares none such. */
function findProperty(component: Component, written: string): string | undefined {
  const { props = {} } = component as { props?: object }
  const name = camelize(written)
  // Inherited names such as "constructor" are no properties.
  return Object.hasOwn(props, name) ? name : undefined
}

/** From the tag a component makes an element of that name, and would make a script as well. */
const isFit = (property: string, value: unknown) => (property === 'tag' ? tags.has(value) : value !== undefined)

const isBlank = (node: MarkupNode) =>
  'text' in node && node.text.every((part) => typeof part === 'string' && part.trim() === '')

function drawComponent(node: MarkupElement, component: Component, scene: MarkupScene): VNode {
  const isLink = node.component === 'VDynamicContentLink'
  const drawn = drawListeners(node, scene)
  if (isLink && scene.isCmsContent) drawn['isCmsContent'] = true
  for (const [name, source] of node.attributes) {
    const value = scene.read(source)
    const property = findProperty(component, name)
    const attribute = isLink ? toElementAttribute(name) : toCommonAttribute(name)
    // A declared property whose value is refused is left out, so the component's default applies;
    // it is not tried as an attribute.
    if (property) {
      const checked = checkNamedValue(property, value)
      if (isFit(property, checked)) drawn[property] = checked
    } else if (attribute) {
      addAttribute(drawn, attribute, value)
    }
  }
  const slots = Object.entries(node.slots)
  // The last entry of a name wins, so loose content replaces a "default" template. Mere white
  // space between templates must not do that, and without any content the component can show its
  // own fallback.
  if (!node.children.every(isBlank)) slots.push(['default', node.children])
  return h(component, drawn, Object.fromEntries(slots.map(([name, nodes]) => [name, () => drawMarkup(nodes, scene)])))
}

export function drawMarkup(nodes: readonly MarkupNode[], scene: MarkupScene): VNodeArrayChildren {
  return nodes.map((node) => {
    if ('text' in node) return drawText(node.text, scene.read)
    if (node.element) return drawElement(node, node.element, scene)
    const component = findPlaceable(node.component ?? '')
    // The empty comment holds the place, so neighbours do not shift when the component arrives.
    return component ? drawComponent(node, component, scene) : createCommentVNode()
  })
}
