/*
 * Checks that a tap on a heading with an address is kept from the browser and emitted once,
 * without arguments.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VSubHeader from './VSubHeader.vue'

it('leaves it to the owner where a heading leads', () => {
  const heading = mount(VSubHeader, { props: { text: 'Все акции', href: '#/promos' } })
  const tap = new MouseEvent('click', { cancelable: true })
  heading.element.dispatchEvent(tap)
  expect(tap.defaultPrevented).toBe(true)
  expect(heading.emitted('click')).toEqual([[]])
})
