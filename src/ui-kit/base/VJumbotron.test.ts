/*
 * Checks that a footer slot which yields only a false `v-if` leaves no empty footer beside the
 * heading.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VJumbotron from './VJumbotron.vue'

it('draws only the parts of a notice that have something to show', () => {
  const notice = mount(VJumbotron, { props: { heading: 'Пусто' }, slots: { footer: '<b v-if="false" />' } })
  expect([...notice.element.children].map(({ className }) => className)).toEqual(['jumbotron__heading'])
})
