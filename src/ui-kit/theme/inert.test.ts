/*
 * Loads the global stylesheet into the test page and checks the computed `pointer-events` of a
 * block while its `inert` flag is switched on and off, with the native property removed.
 */
import { readFileSync } from 'node:fs'
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished } from 'vitest'
import { h } from 'vue'

const css = readFileSync('src/ui-kit/theme/global.css', 'utf8').replace(/@import.*/, '')

function takeInertAway() {
  const known = Object.getOwnPropertyDescriptor(HTMLElement.prototype, 'inert')!
  // Vue sets a property when the element has one and an attribute otherwise. Without it, false is
  // written as `inert="false"`, which a selector for the mere presence of the attribute would
  // still match.
  Reflect.deleteProperty(HTMLElement.prototype, 'inert')
  // Puts the property back even when the test fails, as the prototype is shared with later tests
  // in this file.
  onTestFinished(() => void Object.defineProperty(HTMLElement.prototype, 'inert', known))
}

it('keeps taps from what is inert, and from nothing else, where the engine does not know the word', async () => {
  takeInertAway()
  const style = document.createElement('style')
  style.textContent = css
  document.head.append(style)
  onTestFinished(() => style.remove())

  const Block = (props: { isInert: boolean }) => h('div', { inert: props.isInert })
  Block.props = ['isInert']
  const block = mount(Block, { props: { isInert: true }, attachTo: document.body })
  expect(getComputedStyle(block.element).pointerEvents).toBe('none')
  await block.setProps({ isInert: false })
  expect(getComputedStyle(block.element).pointerEvents).not.toBe('none')
})
