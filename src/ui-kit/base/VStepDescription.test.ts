/*
 * Checks that a step given both a digit and an icon draws the digit and no `svg`.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VStepDescription from './VStepDescription.vue'

it('shows the digit of a step and not its icon', () => {
  const step = mount(VStepDescription, { props: { step: 2, iconName: 'check', label: 'Введите код' } })
  expect(step.get('.step-description__circle').text()).toBe('2')
  expect(step.find('svg').exists()).toBe(false)
})
