/*
 * Checks which segment is marked as its owner and the user change the choice, and when options
 * arrive after mounting.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VSwitcher from './VSwitcher.vue'

const options = [
  { id: 'a', label: 'A' },
  { id: 'b', label: 'B' },
  { id: 'c', label: 'C' },
]

it('marks a segment at once and then follows its owner', async () => {
  const switcher = mount(VSwitcher, { props: { options, activeId: 'nobody' } })
  const marked = () => switcher.get('[aria-pressed="true"]').text()
  // An id that no option has falls back to the first segment.
  expect(marked()).toBe('A')
  await switcher.findAll('button')[2]!.trigger('click')
  await switcher.findAll('button')[2]!.trigger('click')
  // A tap on the segment already marked is reported again.
  expect([marked(), switcher.emitted('change')]).toEqual(['C', [['c'], ['c']]])
  await switcher.setProps({ activeId: 'b' })
  // The owner's new value replaces the user's choice.
  expect(marked()).toBe('B')
})

it('finds its segment when the options come late, and shows none before', async () => {
  const switcher = mount(VSwitcher, { props: { activeId: 'b' } })
  expect(switcher.find('.switcher__selection').exists()).toBe(false)
  await switcher.setProps({ options })
  expect(switcher.get('[aria-pressed="true"]').text()).toBe('B')
})
