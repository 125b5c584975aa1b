/*
 * Mounts a step and a linked heading to check which of two competing results wins: the digit over
 * the icon, and the heading's own `click` event over the browser's navigation.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VStepDescription from './VStepDescription.vue'
import VSubHeader from './VSubHeader.vue'

it('shows the digit of a step and not its icon', () => {
  const step = mount(VStepDescription, { props: { step: 2, iconName: 'check', label: 'Введите код' } })
  expect(step.get('.step-description__circle').text()).toBe('2')
  expect(step.find('svg').exists()).toBe(false)
})

it('leaves it to the owner where a heading leads', () => {
  const heading = mount(VSubHeader, { props: { text: 'Все акции', href: '#/promos' } })
  // Without `cancelable`, `preventDefault()` would have no effect and `defaultPrevented` would
  // stay false.
  const tap = new MouseEvent('click', { cancelable: true })
  heading.element.dispatchEvent(tap)
  expect(tap.defaultPrevented).toBe(true)
  expect(heading.emitted('click')).toEqual([[]])
})
